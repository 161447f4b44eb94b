namespace Tharn.Meta;

/// <summary>A module for a creature's armour.</summary>
[Tags(Tag)]
public sealed class ArmorDetailBlueprint : DetailBlueprint
{
    public const string Tag = "armor_detail";

    public static Validated<IReadOnlyCollection<ArmorDetailBlueprint>> Collect(ICatalog catalog) => catalog.Collect<ArmorDetailBlueprint>();
}
