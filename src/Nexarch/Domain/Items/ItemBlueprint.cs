/*
 * Describes an item type with its tags, attributes and prices, and refuses a blank name or missing
 * attributes or prices when it is built.
 */
using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Domain.Model.Items;

/// <summary>An item type of the catalog; validation errors name it as their place.</summary>
public sealed class ItemBlueprint(
    ItemBlueprintId id, string name, IReadOnlyList<Tag>? tags, IReadonlyBundle attributes, Prices prices) : IErrorLocation
{
    public ItemBlueprintId Id { get; } = id;

    public string Name { get; } = Ensure.NotBlank(name, nameof(name));

    /// <summary>
    /// Missing tags become an empty list, so HasTag needs no null check.
    /// </summary>
    public IReadOnlyList<Tag> Tags { get; } = tags ?? [];

    public IReadonlyBundle Attributes { get; } = Ensure.NotNull(attributes, nameof(attributes));

    public Prices Prices { get; } = Ensure.NotNull(prices, nameof(prices));

    public bool HasTag(Tag tag) => Tags.Contains(tag);

    /// <summary>
    /// Empty when there is no price in that currency; nothing is converted.
    /// </summary>
    public Option<Price> FindPriceIn(Currency currency) => Prices.FindPriceIn(currency);

    public override string ToString() => $"Blueprint(id={Id})";
}
