using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Net.Bots;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Rules;

namespace Tharn.Net;

/// <summary>What a match without a backend is to be.</summary>
/// <param name="MapId">The map's meta id.</param>
/// <param name="Mode">How it is won.</param>
/// <param name="Seed">Repeats the match.</param>
public sealed record DebugMatch(string MapId, MatchMode Mode, int Seed)
{
    public string Id { get; init; } = Guid.NewGuid().ToString("N");

    /// <summary>Which creatures may come; null for any.</summary>
    public Func<TharnBlueprint, bool>? Creatures { get; init; }

    /// <summary>Override what the catalog says of matches.</summary>
    public IReadonlyBundle? Settings { get; init; }

    public GameState.GameStatePools? Pools { get; init; }

    /// <summary>Everybody gets creatures by chance; else all play the debug team of the content files.</summary>
    public bool HasRandomDropTeams { get; init; } = true;

    /// <summary>Bots that are in it from the start.</summary>
    public int Bots { get; init; }

    /// <summary>By the bot's number, from 1.</summary>
    public Func<int, string>? BotName { get; init; }
}

/// <summary>Makes matches from the content alone, for whoever plays or tests without a backend.</summary>
public sealed class DebugMatchFactory(GameContent content, ITharnPrefabProvider prefabs, ITime time)
{
    private readonly GameServices _services = new(time, prefabs, new RuleBookFactory(content.GamePlaySettings), content.GamePlaySettings);

    public GameInstanceBuilder Create(DebugMatch match)
    {
        var map = content.MapDb.GetSettings(match.MapId) ?? throw new ArgumentException($"There is no map \"{match.MapId}\".");
        var catalog = content.Catalog;
        var settings = catalog.GetGameSettings(ReadonlyBundle.Empty);
        return new GameInstanceBuilder(_services, new GameSetup(match.Id, map.EcsId, match.Mode, match.Seed)
        {
            DamageTypes = catalog.DamageTypes,
            Settings = match.Settings is { } changes ? new MergedAttributes(settings, changes) : settings,
            Pools = match.Pools,
            Teams = state => new DebugTeams(state, bots: match.Bots, botName: match.BotName),
            DropTeams = (_, state) => new DropTeamBuilder(
                match.HasRandomDropTeams
                    ? new RandomDropTeam(catalog, state.Random!.Chance, match.Creatures)
                    : new DebugDropTeam(catalog, content.TharnDb),
                content.TharnDb, prefabs, catalog.Tharns),
            BotSettings = _ => new BotSettingProvider(catalog),
            Navigation = _ => new BotNavigation(MapNavigation.GetWorld(prefabs.GetMapPrefab(map.EcsId))),
        });
    }
}
