using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Domain.Model.LootBoxes;

/// <summary>What a loot box may hold. The attributes are for the game, such as hints for its display.</summary>
public interface ILootBoxThing
{
    IReadonlyBundle Attributes { get; }

    T Accept<T>(ILootBoxThingVisitor<T> visitor);
}

/// <summary>Handles every kind of contents.</summary>
public interface ILootBoxThingVisitor<out T>
{
    T Visit(LootBoxThingNothing thing);

    T Visit(LootBoxThingCurrency thing);

    T Visit(LootBoxThingItem thing);

    T Visit(LootBoxThingStackableItem thing);

    T Visit(LootBoxThingCustom thing);
}

public sealed class LootBoxThingNothing : ILootBoxThing
{
    public static readonly LootBoxThingNothing Instance = new();

    private LootBoxThingNothing()
    {
    }

    public IReadonlyBundle Attributes => ReadonlyBundle.Empty;

    public T Accept<T>(ILootBoxThingVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Some money.</summary>
public sealed record LootBoxThingCurrency(Currency Currency, int MinAmount, int MaxAmount, int Step, IReadonlyBundle Attributes)
    : ILootBoxThing
{
    public T Accept<T>(ILootBoxThingVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>One or several items of a type.</summary>
public sealed record LootBoxThingItem(ItemBlueprintId ItemId, int MinQuantity, int MaxQuantity, int Step, IReadonlyBundle Attributes)
    : ILootBoxThing
{
    public T Accept<T>(ILootBoxThingVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>A number of stackable items.</summary>
public sealed record LootBoxThingStackableItem(
    StackableItemId ItemId, int MinQuantity, int MaxQuantity, int Step, IReadonlyBundle Attributes) : ILootBoxThing
{
    public T Accept<T>(ILootBoxThingVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Something that only the game understands.</summary>
public sealed record LootBoxThingCustom(string Name, int MinQuantity, int MaxQuantity, int Step, IReadonlyBundle Attributes)
    : ILootBoxThing
{
    public T Accept<T>(ILootBoxThingVisitor<T> visitor) => visitor.Visit(this);
}
