namespace Tharn.Meta;

/// <summary>A module for a creature's weapon.</summary>
[Tags(Tag)]
public sealed class WeaponDetailBlueprint : DetailBlueprint
{
    public const string Tag = "weapon_detail";

    public static Validated<IReadOnlyCollection<WeaponDetailBlueprint>> Collect(ICatalog catalog) =>
        catalog.Collect<WeaponDetailBlueprint>();
}
