namespace Tharn.Meta;

/// <summary>The details of a catalog for weapons, or those for armours.</summary>
public sealed class DetailsCollection<T>(IEnumerable<T> details)
    : DescriptionIndex<ItemBlueprintId, T>(details, detail => detail.BlueprintId, "detail")
    where T : IDetailBlueprint
{
    public static readonly DetailsCollection<T> Empty = new([]);

    public IReadOnlyCollection<T> Collection => this;

    protected override string NotFound(ItemBlueprintId id) => $"Detail blueprint not found: ItemBlueprintId={id}";
}
