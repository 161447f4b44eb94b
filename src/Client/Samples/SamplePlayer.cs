using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Sandbox;
using Tharn.Meta;

namespace Client.Samples;

/// <summary>A made-up player for screens that read the player's own data.</summary>
public static class SamplePlayer
{
    /// <param name="attributes">Of his profile, by their paths.</param>
    public static TharnPlayerSnapshot Create(ITharnCatalog catalog, Dictionary<BundlePath, BundleValue> attributes)
    {
        var now = DateTime.UtcNow;
        var profile = new ProfileSnapshot(
            "Kestrel", default, Option.Some(now), new DateTimeOffset(now), CatalogVersion.Initial,
            new ReadonlyBundle(attributes, copyOnWrite: true));
        return new TharnPlayerSnapshot(
            EphemeralPlayer.Create(catalog.Raw, profile, InventorySnapshot.Empty).CreateSnapshot(), PlayerDataVersion.Initial, catalog);
    }
}
