using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Content;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Tharnfall.Play;

/// <summary>
/// Matches against bots in this process. Those that the backend has found are played by its line-up, the others, for developers, by chance:
/// each with the seed after the last one's.
/// </summary>
internal sealed class LocalMatches(DebugMatchFactory matches, BackendMatchFactory found, PlayOptions options, IReadonlyBundle settings)
    : IGameInstanceFactory
{
    private int _seed = options.Seed;

    public GameInstanceBuilder CreateSequential(LocalGame game, GameState.GameStatePools pools)
    {
        if (game.Teams.Count > 0) return found.CreateSequential(game, pools);
        var seed = _seed++;
        return matches.Create(new DebugMatch(game.MapId, options.Mode, seed)
        {
            Id = game.GameId, Pools = pools, Settings = settings,
            Creatures = options.Creature is { } name ? creature => creature.BalancePrefix.ToString() == name : null,
            Bots = options.Players - 1, BotName = number => BotNames.Get(seed + number),
        });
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
    public IGameServer CreateServer(Queue<IServerPeer> connectedPeers, bool disableUserCountRestriction, bool speedUp) =>
        throw new NotSupportedException("This client starts no server.");
}
