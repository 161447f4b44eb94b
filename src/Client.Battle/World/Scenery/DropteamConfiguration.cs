using Engine;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>Holds the creatures of the catalog for a scene that lets somebody put a team together.</summary>
public sealed class DropteamConfiguration : Component
{
    public List<TharnBlueprint> TharnCatalogItems { get; } = [];

    public void FillCollections(TharnCatalog catalog)
    {
        TharnCatalogItems.Clear();
        TharnCatalogItems.AddRange(catalog.Tharns);
    }
}
