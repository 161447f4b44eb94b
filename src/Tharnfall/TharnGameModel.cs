using Backend;
using Engine;
using Nexarch.Domain.Model.Catalogs;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Meta.Setup;
using Tharn.Net;

namespace Tharnfall;

/// <summary>The game as a backend runs it: its rules, and the catalog of the content files.</summary>
public static class TharnGameModel
{
    public static GameModel Create(ContentLibrary content)
    {
        var catalog = content.Load<AuthoredCatalog>("catalog.asset").Compile();
        Accept(catalog.Problems);
        return Create(catalog.Parts);
    }

    /// <summary>For many players: all mistakes are found before the first of them gets the catalog.</summary>
    public static GameModel CreateForMany(ContentLibrary content) => Create(content) with
    {
        CheckCatalog = published =>
        {
            var authored = content.Load<AuthoredCatalog>("catalog.asset");
            var warnings = Accept(CatalogAudit.Run(authored, published));
            var matches = new GameContent(content);
            return [.. warnings, .. Accept([.. new WidthCheck(matches.TharnDb, matches.GamePlaySettings).Run(authored, published)])];
        },
    };

    /// <summary>Throws all mistakes; what is left are warnings.</summary>
    private static IEnumerable<string> Accept(IReadOnlyList<ContentProblem> problems)
    {
        var mistakes = problems.Where(problem => !problem.IsWarning).ToList();
        return mistakes.Count == 0 ? problems.Select(warning => $"{warning}") : throw new ContentException(mistakes);
    }

    public static GameModel Create(IReadOnlyDictionary<CatalogPartId, ICatalogData> catalog) => new()
    {
        AddTo = engine => engine.AddTharnModel(),
        IsPrivate = TharnProfile.IsPrivate,
        Catalog = catalog,
        FindLosses = static (published, next) => PlayCheck.FindLosses(published, next).Select(loss => loss.PropertyName).Distinct(),
        Matchmaker = new TharnMatchmaker(),
        Squads = new CatalogSquadSettingsProvider(),
    };
}
