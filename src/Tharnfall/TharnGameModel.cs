using Backend;
using Engine;
using Nexarch.Domain.Model.Catalogs;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Meta.Setup;

namespace Tharnfall;

/// <summary>The game as a backend runs it: its rules, and the catalog of the content files.</summary>
public static class TharnGameModel
{
    public static GameModel Create(ContentLibrary content)
    {
        var catalog = content.Load<AuthoredCatalog>("catalog.asset").Compile();
        return catalog.Problems.Count > 0 ? throw new ContentException(catalog.Problems) : Create(catalog.Parts);
    }

    public static GameModel Create(IReadOnlyDictionary<CatalogPartId, ICatalogData> catalog) => new()
    {
        AddTo = engine => engine.AddTharnModel(),
        Catalog = catalog,
        Matchmaker = new TharnMatchmaker(),
        Squads = new CatalogSquadSettingsProvider(),
    };
}
