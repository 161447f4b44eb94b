/*
 * Defines stackable goods in the catalog and the counts held of them.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Domain.Model.StackableItems;

/// <summary>A catalog item of which players hold a count instead of single pieces.</summary>
public sealed class StackableItem(StackableItemId id, string name, IReadOnlyList<Tag>? tags, IReadonlyBundle attributes, Prices prices)
{
    public StackableItemId Id { get; } = Ensure.NotNull(id, nameof(id));

    public string Name { get; } = Ensure.NotBlank(name, nameof(name));

    /// <summary>
    /// Null is read as having no tags.
    /// </summary>
    public IReadOnlyList<Tag> Tags { get; } = tags ?? [];

    public IReadonlyBundle Attributes { get; } = Ensure.NotNull(attributes, nameof(attributes));

    public Prices Prices { get; } = Ensure.NotNull(prices, nameof(prices));

    public bool HasTag(Tag tag) => Tags.Contains(tag);
}

/// <summary>A count of one stackable item.</summary>
public sealed record StackableItemAmount
{
    /// <summary>
    /// Zero is allowed, since the inventory builds the new amount before it drops an empty entry. A
    /// negative amount is refused, and as the properties have no setters, a count can't turn
    /// negative later.
    /// </summary>
    public StackableItemAmount(StackableItemId id, int amount)
    {
        Id = Ensure.NotNull(id, nameof(id));
        Ensure.That(amount >= 0, nameof(amount));
        Amount = amount;
    }

    public StackableItemId Id { get; }

    public int Amount { get; }

    public override string ToString() => $"Id={Id},Amount={Amount}";
}
