using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Domain.Model.LootBoxes.OpenedThing;

/// <summary>A thing that was drawn and is not granted yet, with the catalog entry that it came from.</summary>
public abstract class OpenedThing
{
    public abstract T Accept<T>(IOpenedThingVisitor<T> visitor);
}

/// <summary>Handles every kind of drawn thing.</summary>
public interface IOpenedThingVisitor<out T>
{
    T Visit(OpenedItemThing thing);

    T Visit(OpenedStackableItemThing thing);

    T Visit(OpenedMoneyThing thing);

    T Visit(OpenedCustomThing thing);
}

/// <summary>One item to grant.</summary>
public sealed class OpenedItemThing(ItemBlueprintId thing, LootBoxThingItem source) : OpenedThing
{
    public readonly ItemBlueprintId Thing = thing;
    public readonly LootBoxThingItem Source = source;

    public override T Accept<T>(IOpenedThingVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Stackable items to grant.</summary>
public sealed class OpenedStackableItemThing(StackableItemAmount thing, LootBoxThingStackableItem source) : OpenedThing
{
    public readonly StackableItemAmount Thing = thing;
    public readonly LootBoxThingStackableItem Source = source;

    public override T Accept<T>(IOpenedThingVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Money to grant.</summary>
public sealed class OpenedMoneyThing(Money thing, LootBoxThingCurrency source) : OpenedThing
{
    public readonly Money Thing = thing;
    public readonly LootBoxThingCurrency Source = source;

    public override T Accept<T>(IOpenedThingVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Something that the game has to grant.</summary>
public sealed class OpenedCustomThing(LootBoxOpeningResultBlank.Custom thing, LootBoxThingCustom source) : OpenedThing
{
    public readonly LootBoxOpeningResultBlank.Custom Thing = thing;
    public readonly LootBoxThingCustom Source = source;

    public override T Accept<T>(IOpenedThingVisitor<T> visitor) => visitor.Visit(this);
}
