using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharnfall.Play;

/// <summary>
/// The matches of this process: those that the backend has found for its player, or rehearsals as the options want them, each with the seed
/// after the last one's.
/// </summary>
/// <param name="found">Makes the backend's matches.</param>
internal sealed class LocalMatches(
    BackendMatchFactory found, DebugMatchFactory rehearsed, string[] maps, PlayOptions options, IReadonlyBundle settings)
    : IGameInstanceFactory
{
    private int _matches;

    public GameInstanceBuilder CreateSequential(LocalGame game, GameState.GameStatePools pools)
    {
        if (!options.IsRehearsal) return found.CreateSequential(In(options.Mode, game), pools);
        var map = options.Map ?? maps[_matches % maps.Length];
        var seed = options.Seed + _matches++;
        return rehearsed.Create(new DebugMatch(map, options.Mode ?? MatchMode.Conquest, seed)
        {
            Id = game.GameId, Pools = pools, Settings = settings,
            Creatures = options.Creature is { } name ? creature => creature.BalancePrefix.ToString() == name : null,
            Bots = options.Players - 1, BotName = number => BotNames.Get(seed + number),
        });
    }

    /// <param name="mode">Null for the one that the matchmaking has chosen.</param>
    /// <param name="game">As the matchmaking wants it.</param>
    public static LocalGame In(MatchMode? mode, LocalGame game)
    {
        if (mode is not { } wanted) return game;
        var spawns = new Dictionary<BundlePath, BundleValue> { [MatchmakingAttributes.SpawnType] = (int)MatchEx.ToSpawnType(wanted)! };
        return game with { Attributes = new MergedAttributes(game.Attributes, new ReadonlyBundle(spawns, copyOnWrite: false)) };
    }

    /// <summary>What a match on this machine alone changes.</summary>
    /// <param name="resources">With the authored changes.</param>
    /// <param name="referrer">Keeps them loaded.</param>
    /// <param name="seconds">How long a fight may last; 0 for the usual time.</param>
    public static IReadonlyBundle ReadSettings(IResourceProvider resources, SceneObject referrer, int seconds)
    {
        var settings = resources.GetAsset<AuthoredCatalogPart>("localmatch.asset", referrer)!.Settings.ToBundle();
        if (seconds == 0) return settings;
        var duration = new Dictionary<BundlePath, BundleValue> { ["match_MaxCombatDurationS"] = seconds };
        return new MergedAttributes(settings, new ReadonlyBundle(duration, copyOnWrite: false));
    }
}

/// <summary>For clients that never start a server in their own process.</summary>
internal sealed class NoServerFactory : IServerFactory
{
    public IGameServer CreateServer(PeerQueue connectedPeers, bool disableUserCountRestriction, bool speedUp) =>
        throw new NotSupportedException("This client starts no server.");
}
