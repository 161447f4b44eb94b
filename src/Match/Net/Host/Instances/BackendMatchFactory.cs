using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Net.Bots;
using Tharn.Net.Metrics;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Rules;
using Tharn.Sim.Systems;

namespace Tharn.Net;

/// <summary>Where the matches of a backend are played, and who hears how they went.</summary>
/// <param name="IsLocal">On a player's own machine, for that player alone.</param>
/// <param name="Report">Is given each match's id, who took part and what was counted.</param>
public sealed record MatchHosting(
    string Region, bool IsLocal, IServerAnalytics Analytics, Action<string, IEnumerable<IGameMember>, DirezIrorodedGameStatistics> Report)
{
    /// <summary>Settings that hold over the catalog's.</summary>
    public IReadonlyBundle Changes { get; init; } = ReadonlyBundle.Empty;
}

/// <summary>Makes the matches that a backend wants played: its line-up with what everybody owns, by its catalog.</summary>
public sealed class BackendMatchFactory(
    GameContent content, ITharnPrefabProvider prefabs, ITime time, MatchMode defaultMode, MatchHosting hosting) : IGameInstanceFactory
{
    private readonly GameServices _services = new(time, prefabs, new RuleBookFactory(content.GamePlaySettings), content.GamePlaySettings);

    public GameInstanceBuilder CreateSequential(LocalGame game, GameState.GameStatePools pools)
    {
        var map = content.MapDb.GetSettings(game.MapId) ?? throw new ArgumentException($"There is no map \"{game.MapId}\".");
        var catalog = game.Catalog ?? content.Catalog;
        var reader = new TharnPlayerReader(catalog);
        var mode = ReadMode(game);
        return new GameInstanceBuilder(_services, new GameSetup(game.GameId, map.EcsId, mode, Random.Shared.Next())
        {
            IsDebug = false,
            Attributes = game.Attributes,
            DamageTypes = catalog.DamageTypes,
            Settings = new MergedAttributes(catalog.GetGameSettings(game.Attributes), hosting.Changes),
            Pools = pools,
            Teams = state => new MetaTeams(game.GameId, reader, time, game.Teams, state),
            DropTeams = (teams, _) => new DropTeamBuilder(
                new MatchmakingDropTeam((MetaTeams)teams, reader), content.TharnDb, prefabs, catalog.Tharns),
            BotSettings = _ => new BotSettingProvider(catalog),
            Navigation = _ => new BotNavigation(MapNavigation.GetWorld(prefabs.GetMapPrefab(map.EcsId))),
            Reporting = new GameReporting(hosting.Analytics, content.TharnDb, hosting.IsLocal, teams => new MetaMetricsService(
                new MatchFacts(
                    game.GameId, game.MapId, hosting.Region, mode, hosting.IsLocal, hosting.Analytics,
                    (players, statistics) => hosting.Report(game.GameId, players, statistics)),
                (MetaTeams)teams,
                catalog)),
        });
    }

    private MatchMode ReadMode(LocalGame game)
    {
        if (!game.Attributes.GetIntOptional(MatchmakingAttributes.SpawnType).TryGetValue(out var type))
        {
            Log.Debug($"Room '{game.GameId}' will host '{defaultMode}' match (using debug settings)");
            return defaultMode;
        }

        var mode = MatchEx.ToMatchMode((SpawnType)type);
        Log.Debug($"Room '{game.GameId}' will host '{mode}' match (received spawn type '{type}'");
        return mode;
    }
}
