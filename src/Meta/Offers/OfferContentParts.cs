namespace Tharn.Meta;

/// <summary>Where and how the store's card shows one reward.</summary>
public interface IOfferContentPart
{
    int UiSlotId { get; }

    Option<int> RenderSlotId { get; }

    bool IsFree { get; }

    bool IsBonus { get; }
}

/// <summary>As <see cref="IOfferContentPart"/>, read from the reward's catalog item.</summary>
public sealed class OfferContentPlace
{
    public readonly int UiSlotId = Attributes.Int("IconSlotId");
    public readonly Option<int> RenderSlotId = Attributes.IntOpt("RenderSlotId");
    public readonly bool IsFree = Attributes.Bool("Free", false);
    public readonly bool IsBonus = Attributes.Bool("Bonus", false);
}

/// <summary>A reward of an offer.</summary>
public abstract record OfferContentPartBase(OfferContentPlace Place) : IOfferContentPart
{
    public int UiSlotId => Place.UiSlotId;

    public Option<int> RenderSlotId => Place.RenderSlotId;

    public bool IsFree => Place.IsFree;

    public bool IsBonus => Place.IsBonus;
}

public sealed record OfferTharnContentPart(OfferContentPlace Place, TharnBlueprint Tharn, int Level)
    : OfferContentPartBase(Place), ITharnContentPart;

public sealed record OfferMoneyContentPart(OfferContentPlace Place, Money Money) : OfferContentPartBase(Place), IMoneyContentPart;

public sealed record OfferWeaponDetailContentPart(OfferContentPlace Place, TharnBlueprint Tharn, WeaponDetailBlueprint Detail)
    : OfferContentPartBase(Place), IWeaponDetailContentPart;

public sealed record OfferArmorDetailContentPart(OfferContentPlace Place, TharnBlueprint Tharn, ArmorDetailBlueprint Detail)
    : OfferContentPartBase(Place), IArmorDetailContentPart;

public sealed record OfferAbilityContentPart(
    OfferContentPlace Place, TharnBlueprint Tharn, AbilityDescription Ability, Option<int> SlotNumber)
    : OfferContentPartBase(Place), IAbilityContentPart;

public sealed record OfferPremiumContentPart(OfferContentPlace Place, ProductId ProductId)
    : OfferContentPartBase(Place), IPremiumContentPart;

public sealed record OfferBattlepassPremiumContentPart(OfferContentPlace Place)
    : OfferContentPartBase(Place), IBattlepassPremiumContentPart;

public sealed record OfferBattlepassPointsContentPart(OfferContentPlace Place, int Amount)
    : OfferContentPartBase(Place), IBattlepassPointsContentPart;
