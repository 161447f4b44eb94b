using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Net.Bots;
using Tharn.Net.Metrics;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Rules;
using Tharn.Sim.Systems;

namespace Tharn.Net;

/// <summary>What is the same for all matches of a process.</summary>
public sealed record GameServices(ITime Time, ITharnPrefabProvider Prefabs, IRuleBookFactory Rules, GamePlaySettings GamePlaySettings);

/// <summary>What one match is to be.</summary>
public sealed record GameSetup(string Id, int MapId, MatchMode Mode, int Seed)
{
    public required DamageTypeCollection DamageTypes { get; init; }

    /// <summary>The catalog's settings for matches of this kind; without them every value is its default.</summary>
    public IReadonlyBundle? Settings { get; init; }

    /// <summary>What the matchmaking says of the match.</summary>
    public IReadonlyBundle Attributes { get; init; } = ReadonlyBundle.Empty;

    public bool IsDebug { get; init; } = true;

    public GameState.GameStatePools? Pools { get; init; }

    public required Func<GameState, IMetaTeams> Teams { get; init; }

    public required Func<IMetaTeams, GameState, IDropTeamBuilder> DropTeams { get; init; }

    public required Func<GameState, IBotSettingProvider> BotSettings { get; init; }

    public required Func<ITharnWorld, IBotNavigation> Navigation { get; init; }

    /// <summary>Without it nobody reports the match.</summary>
    public GameReporting? Reporting { get; init; }
}

/// <summary>Where a match sends what happened in it.</summary>
/// <param name="Analytics">Receives each life that ends.</param>
/// <param name="TharnDb">Names equipment and abilities.</param>
/// <param name="IsLocalBattle">Somebody plays it on their own.</param>
/// <param name="Metrics">Counts the match itself; null where nobody asks for the result.</param>
public sealed record GameReporting(
    IServerAnalytics Analytics, ITharnDb TharnDb, bool IsLocalBattle, Func<IMetaTeams, IMetricsService>? Metrics = null);

/// <summary>Puts a match together in small steps, one for each frame, so that the matches already running do not stall.</summary>
public sealed class GameInstanceBuilder : IDisposable
{
    private readonly IEnumerator<int> _steps;
    private ITharnWorld? _world;

    public GameInstanceBuilder(GameServices services, GameSetup setup)
    {
        GameId = setup.Id;
        _steps = Build(services, setup).GetEnumerator();
    }

    public string GameId { get; }

    /// <summary>Null until the last step has run.</summary>
    public GameInstance? Result { get; private set; }

    public void Next() => _steps.MoveNext();

    public GameInstance Complete()
    {
        while (Result is null) Next();
        return Result;
    }

    /// <summary>Frees what was built so far; a finished match lives on by itself.</summary>
    public void Dispose()
    {
        if (Result is null) _world?.Dispose();
    }

    private IEnumerable<int> Build(GameServices services, GameSetup setup)
    {
        var settings = setup.Settings;
        var state = new GameState(setup.Pools ?? new GameState.GameStatePools())
        {
            Projectiles = new World(),
            Random = new MatchRandom(setup.Seed),
        };
        var ruleBooks = new ServerRuleBookHistory(state.Pools.RuleBook);
        _world = new TharnWorld(services.Prefabs, "ServerPhysics#" + setup.Id, Runtime.CreateApart());
        yield return 1;

        _world.InitMap(setup.MapId);
        yield return 2;

        state.RuleBook = services.Rules.Create(
            setup.Id, state.Pools.RuleBook, setup.MapId, _world, setup.DamageTypes, setup.Mode, settings);
        state.RuleBook.Repack();
        ruleBooks.Put(state.RuleBook);
        yield return 3;

        WorldStateBuilder.Init(state, _world.Map!);
        yield return 4;

        var history = state.Pools.GetHistory();
        yield return 5;

        var logic = new GameLogic(_world, history, state);
        yield return 6;

        var teams = setup.Teams(state);
        var cheats = new CheatHandler(state);
        var inputs = new InputQueue();
        var botSettings = setup.BotSettings(state);
        var bots = new BotClientFactory(
            services.Time, setup.Id, cheats, _world, botSettings, setup.Navigation(_world), state.Random);
        if (setup.Reporting is { } reporting && !BundleReader.ExtractBool(settings, "disable-player-spawn-event", false, isOptional: true))
        {
            state.PlayerSpawnEvents = new PlayerSpawnCollector(
                setup.Id, reporting.IsLocalBattle, teams, botSettings, reporting.Analytics, reporting.TharnDb);
        }

        var play = services.GamePlaySettings;
        var replacement = new BotReplacement(
            BundleReader.ExtractNumber(
                settings, "match_ReplaceNotYetConnectedPlayerByBotAfterS", play.ReplaceNotYetConnectedPlayerByBotAfterS),
            BundleReader.ExtractNumber(settings, "match_ReplaceDisconnectedPlayerByBotAfterS", play.ReplaceDisconnectedPlayerByBotAfterS));
        var clients = new GameClientManager(
            setup.Id, bots, setup.DropTeams(teams, state), teams, history, ruleBooks, inputs, services.Time, replacement);
        Result = new GameInstance(new GameInstanceParts(
            setup.Id, logic, state, history, inputs, services.Time, teams, setup.IsDebug, setup.Attributes, _world, cheats, clients,
            ruleBooks,
            BundleReader.ExtractNumber(settings, "match_AllowConnectionsForS", play.AllowConnectionsForS))
        {
            Metrics = setup.Reporting?.Metrics?.Invoke(teams),
        });
    }
}
