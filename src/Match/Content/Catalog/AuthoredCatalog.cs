using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;

namespace Tharn.Content;

/// <summary>The game's design data as content files: what the program plays with where no backend delivers a catalog.</summary>
public sealed class AuthoredCatalog : Asset
{
    public int Version = 1;
    public AuthoredCatalogPart[] Parts = [];

    public ICatalog ToCatalog()
    {
        var version = CatalogVersion.ValueOf(Version);
        return Catalog.FromParts(Parts.Select(part =>
            new CatalogPart(CatalogPartId.ValueOf(Path.GetFileNameWithoutExtension(part.Name)), version, part.ToCatalogData(), false)));
    }
}

/// <summary>One subject of the catalog, such as all creatures.</summary>
public sealed class AuthoredCatalogPart : Asset
{
    /// <summary>The settings of all matches.</summary>
    public AuthoredAttributes Settings = new();

    /// <summary>By id.</summary>
    public Dictionary<string, AuthoredBlueprint> Items = [];

    /// <summary>Things with levels, by name.</summary>
    public Dictionary<string, AuthoredProgression> Progressions = [];

    /// <summary>What all progressions of this file share; their own attributes come before it.</summary>
    public AuthoredAttributes Common = new();

    public ICatalogData ToCatalogData()
    {
        var blueprints = new Dictionary<ItemBlueprintId, ItemBlueprint>();
        var common = Common.ToBundle();
        foreach (var (id, item) in Items) Add(id, item.DisplayName, item.Tags, item.Attributes.ToBundle());
        foreach (var (name, line) in Progressions)
        {
            var displayName = line.DisplayName.Length > 0 ? line.DisplayName : name;
            Add(name + CatalogProgressionsFactory.BaseBlueprintSuffix, displayName, line.Tags, Merge(common, line.Attributes.ToBundle()));
            for (var level = 0; level < line.Levels.Length; level++)
                Add($"{name}_{level + 1}", displayName, line.Tags, line.Levels[level].ToBundle());
        }

        return new CatalogData(
            Settings.ToBundle(), [], [], blueprints, [], [], [], CatalogData.Empty.PushNotificationMessages, [],
            CatalogProgressionsFactory.CreateFrom(blueprints));

        void Add(string id, string name, string[] tags, IReadonlyBundle attributes)
        {
            var blueprintId = ItemBlueprintId.ValueOf(id);
            blueprints.Add(
                blueprintId,
                new ItemBlueprint(blueprintId, name.Length > 0 ? name : id, [.. tags.Select(tag => (Tag)tag)], attributes, Prices.Empty));
        }

        static ReadonlyBundle Merge(IReadonlyBundle common, IReadonlyBundle own) =>
            new(new MergedAttributes(common, own).ToDictionary(), copyOnWrite: false);
    }
}

public sealed class AuthoredBlueprint
{
    /// <summary>Without one the id serves.</summary>
    public string DisplayName = "";
    public string[] Tags = [];
    public AuthoredAttributes Attributes = new();
}

public sealed class AuthoredProgression
{
    public string DisplayName = "";
    public string[] Tags = [];

    /// <summary>Those of all levels.</summary>
    public AuthoredAttributes Attributes = new();

    /// <summary>What each level changes, from level 1 on.</summary>
    public AuthoredAttributes[] Levels = [];
}
