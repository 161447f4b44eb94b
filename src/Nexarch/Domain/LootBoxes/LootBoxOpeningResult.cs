using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Domain.Model.LootBoxes;

/// <summary>What a player got out of a loot box; the things are what the game made of the contents of its own.</summary>
public sealed class LootBoxOpeningResult(
    IEnumerable<IItem> items, IEnumerable<StackableItemAmount> stackableItems, IEnumerable<Money> money, IEnumerable<object> things)
{
    public static readonly LootBoxOpeningResult Empty = new([], [], [], []);

    public IReadOnlyCollection<IItem> Items { get; } = items.ToList();

    public IReadOnlyCollection<StackableItemAmount> StackableItems { get; } = stackableItems.ToList();

    public IReadOnlyCollection<Money> Money { get; } = money.ToList();

    public IReadOnlyCollection<object> Things { get; } = things.ToList();

    /// <summary>Both results together, with one sum for each currency.</summary>
    public LootBoxOpeningResult Concat(LootBoxOpeningResult other) => new(
        Items.Concat(other.Items),
        StackableItems.Concat(other.StackableItems),
        Money.Concat(other.Money)
            .GroupBy(money => money.Currency)
            .Select(group => new Money(group.Key, group.Sum(money => money.Amount))),
        Things.Concat(other.Things));
}

/// <summary>As <see cref="LootBoxOpeningResult"/>, with the items as unions.</summary>
public sealed class LootBoxUnionOpeningResult(
    IEnumerable<ItemUnion> items, IEnumerable<StackableItemAmount> stackableItems, IEnumerable<Money> money, IEnumerable<object> things)
{
    public static readonly LootBoxUnionOpeningResult Empty = new([], [], [], []);

    public IReadOnlyCollection<ItemUnion> Items { get; } = items.ToList();

    public IReadOnlyCollection<StackableItemAmount> StackableItems { get; } = stackableItems.ToList();

    public IReadOnlyCollection<Money> Money { get; } = money.ToList();

    public IReadOnlyCollection<object> Things { get; } = things.ToList();
}

/// <summary>Pairs something granted with the content of the loot box that it came from.</summary>
public abstract record GrantedThing;

/// <summary>See <see cref="GrantedThing"/>.</summary>
public sealed record GrantedItem(IItem Item, LootBoxThingItem Source) : GrantedThing;

/// <summary>See <see cref="GrantedThing"/>.</summary>
public sealed record GrantedStackableItem(StackableItemAmount Item, LootBoxThingStackableItem Source) : GrantedThing;

/// <summary>See <see cref="GrantedThing"/>.</summary>
public sealed record GrantedMoney(Money Money, LootBoxThingCurrency Source) : GrantedThing;

/// <summary>See <see cref="GrantedThing"/>.</summary>
public sealed record GrantedCustomThing(object Thing, LootBoxThingCustom Source) : GrantedThing;
