using Engine;
using Tharn.Meta;
using Tharn.Sim.Rules;

namespace Tharn.Content;

/// <summary>The databases and the catalog that the content files hold: everything that a match needs besides templates.</summary>
public sealed class GameContent
{
    /// <summary>Throws a <see cref="ContentException"/> with all mistakes of the files.</summary>
    public GameContent(ContentLibrary library)
    {
        TharnDb = new ScriptableTharnDb(library.Load<GameDb>("gamedb.asset"), library.Load<GemsDb>("gemsdb.asset"));
        MapDb = new ScriptableMapDb(library.Load<MapDb>("mapdb.asset"));
        MatchModeDb = new ScriptableMatchModeDb(library.Load<MatchModeDb>("matchmodedb.asset"));
        GamePlaySettings = library.Load<GamePlaySettingsScript>("gameplaysettings.asset").Settings;
        Catalog = ReadCatalog(library.Load<AuthoredCatalog>("catalog.asset"));
    }

    public ITharnDb TharnDb { get; }

    public IMapDb MapDb { get; }

    public IMatchModeDb MatchModeDb { get; }

    public GamePlaySettings GamePlaySettings { get; }

    public TharnCatalog Catalog { get; }

    private static TharnCatalog ReadCatalog(AuthoredCatalog authored)
    {
        var catalog = authored.ToCatalog();
        try
        {
            return TharnCatalog.Create(catalog);
        }
        catch (InvalidOperationException) when (FindMistakes(authored) is { Count: > 0 } mistakes)
        {
            // The rules know items, and an author needs files and lines.
            throw new ContentException(mistakes);
        }
    }

    private static List<ContentProblem> FindMistakes(AuthoredCatalog authored) =>
        [.. CatalogAudit.Run(authored).Where(problem => !problem.IsWarning)];
}
