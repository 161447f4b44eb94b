using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Sandbox;
using Tharn.Meta;

namespace Client.Samples;

/// <summary>A made-up player for screens that read the player's own data.</summary>
public static class SamplePlayer
{
    /// <summary>His own first, then others': as long as players may choose them.</summary>
    public static readonly string[] Names =
    [
        "MagnusDerUnbezwingbar", "Wolkenwanderin Marlen", "KommandantHammerschlg", "GroßmeisterUndHamster", "WanderndeWüstenwolken",
        "SchattenwolfMcGregory", "Prinzessin Morgentau!", "DonnernderDrachentöte", "MitternachtsMagdalena", "<b>Alexandrowitsch</b",
    ];

    /// <param name="attributes">Of his profile, by their paths.</param>
    /// <param name="team">Names of creatures, each in a slot of its own.</param>
    public static TharnPlayerSnapshot Create(
        ITharnCatalog catalog, Dictionary<BundlePath, BundleValue> attributes, params ReadOnlySpan<string> team)
    {
        var now = DateTime.UtcNow;
        var profile = new ProfileSnapshot(
            Names[0], default, Option.Some(now), new DateTimeOffset(now), CatalogVersion.Initial,
            new ReadonlyBundle(attributes, copyOnWrite: true));
        var items = new List<ItemSnapshot>();
        foreach (var name in team)
        {
            var id = items.Count + 1;
            Add(name + "_showcase", new() { ["balance"] = name, ["level"] = 10 });
            Add($"slot_{(id / 2) + 1}", new() { ["tharn_id"] = id, ["unlocked"] = true });
        }

        return new TharnPlayerSnapshot(
            EphemeralPlayer.Create(catalog.Raw, profile, new InventorySnapshot(new ItemId(items.Count), items, [])).CreateSnapshot(),
            PlayerDataVersion.Initial, catalog);

        void Add(string blueprint, Dictionary<BundlePath, BundleValue> about) => items.Add(new ItemSnapshot(
            new ItemId(items.Count + 1), ItemBlueprintId.ValueOf(blueprint), now, new ReadonlyBundle(about, copyOnWrite: true)));
    }
}
