using Nexarch.Domain.Model.LootBoxes.OpenedThing;

namespace Nexarch.Domain.Model.LootBoxes;

/// <summary>What was drawn from a loot box, sorted by kind; the inventory grants it.</summary>
public sealed class LootBoxOpeningResultBlank(
    IEnumerable<OpenedItemThing> items,
    IEnumerable<OpenedStackableItemThing> stackableItems,
    IEnumerable<OpenedMoneyThing> money,
    IEnumerable<OpenedCustomThing> customs)
{
    public static readonly LootBoxOpeningResultBlank Empty = new([], [], [], []);

    public IReadOnlyCollection<OpenedItemThing> Items { get; } = items.ToList();

    public IReadOnlyCollection<OpenedStackableItemThing> StackableItems { get; } = stackableItems.ToList();

    public IReadOnlyCollection<OpenedMoneyThing> Money { get; } = money.ToList();

    public IReadOnlyCollection<OpenedCustomThing> Customs { get; } = customs.ToList();

    public static LootBoxOpeningResultBlank Decompose(IEnumerable<OpenedThing.OpenedThing> things)
    {
        var all = things.ToList();
        return new LootBoxOpeningResultBlank(
            all.OfType<OpenedItemThing>(),
            all.OfType<OpenedStackableItemThing>(),
            all.OfType<OpenedMoneyThing>(),
            all.OfType<OpenedCustomThing>());
    }

    /// <summary>For strategies that open a box piece by piece: this one's things, then the other's.</summary>
    public LootBoxOpeningResultBlank Concat(LootBoxOpeningResultBlank other) => new(
        Items.Concat(other.Items),
        StackableItems.Concat(other.StackableItems),
        Money.Concat(other.Money),
        Customs.Concat(other.Customs));

    /// <summary>A number of things that only the game can grant.</summary>
    public sealed class Custom(string name, int quantity)
    {
        public readonly string Name = name;
        public readonly int Quantity = quantity;
    }
}
