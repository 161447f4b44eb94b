using Tharn.Meta;

namespace Tharn.Server.Meta;

/// <summary>Lists for tools what a catalog sells of a creature.</summary>
public static class CatalogHelper
{
    private const string Separator = ",\n";

    /// <summary>Several blueprints may be of one creature. Each armour is named once.</summary>
    public static void ExtractMetaData(ITharnCatalog? catalog, int id, out string names, out string ids, out string armors)
    {
        var tharns = catalog?.Tharns.Where(tharn => tharn.TharnDbId == id).ToList() ?? [];
        names = string.Join(Separator, tharns.Select(static tharn => tharn.Name));
        ids = string.Join(Separator, tharns.Select(static tharn => tharn.Id));
        armors = string.Join(Separator, tharns.SelectMany(static tharn => tharn.Armors).Select(static armor => armor.Id).Distinct());
    }
}
