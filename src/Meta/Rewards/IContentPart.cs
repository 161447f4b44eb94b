namespace Tharn.Meta;

/// <summary>One thing that a reward gives. What comes of it is up to the visitor: granting, checking, showing.</summary>
public interface IContentPart
{
    T Accept<T>(IContentPartVisitor<T> visitor);
}

/// <summary>Handles every kind of reward.</summary>
public interface IContentPartVisitor<out T>
{
    T Visit(ITharnContentPart part);

    T Visit(IMoneyContentPart part);

    T Visit(IWeaponDetailContentPart part);

    T Visit(IArmorDetailContentPart part);

    T Visit(IAbilityContentPart part);

    T Visit(IPremiumContentPart part);

    T Visit(IBattlepassPremiumContentPart part);

    T Visit(IBattlepassPointsContentPart part);
}

/// <summary>What equips a creature of one kind.</summary>
public interface ITharnEquipContentPart : IContentPart
{
    TharnBlueprint Tharn { get; }
}

/// <summary>A creature at some level.</summary>
public interface ITharnContentPart : IContentPart
{
    TharnBlueprint Tharn { get; }

    int Level { get; }

    T IContentPart.Accept<T>(IContentPartVisitor<T> visitor) => visitor.Visit(this);
}

public interface IMoneyContentPart : IContentPart
{
    Money Money { get; }

    T IContentPart.Accept<T>(IContentPartVisitor<T> visitor) => visitor.Visit(this);
}

public interface IWeaponDetailContentPart : ITharnEquipContentPart
{
    WeaponDetailBlueprint Detail { get; }

    T IContentPart.Accept<T>(IContentPartVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>A part of an armour.</summary>
public interface IArmorDetailContentPart : ITharnEquipContentPart
{
    ArmorDetailBlueprint Detail { get; }

    T IContentPart.Accept<T>(IContentPartVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>An ability, and the slot that it is put into if one is named.</summary>
public interface IAbilityContentPart : ITharnEquipContentPart
{
    AbilityDescription Ability { get; }

    Option<int> SlotNumber { get; }

    T IContentPart.Accept<T>(IContentPartVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Premium for the time that its product stands for.</summary>
public interface IPremiumContentPart : IContentPart
{
    ProductId ProductId { get; }

    T IContentPart.Accept<T>(IContentPartVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The premium line of the season.</summary>
public interface IBattlepassPremiumContentPart : IContentPart
{
    T IContentPart.Accept<T>(IContentPartVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Points of the season.</summary>
public interface IBattlepassPointsContentPart : IContentPart
{
    int Amount { get; }

    T IContentPart.Accept<T>(IContentPartVisitor<T> visitor) => visitor.Visit(this);
}
