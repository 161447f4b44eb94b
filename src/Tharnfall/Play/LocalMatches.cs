using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Content;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Tharnfall.Play;

/// <summary>Matches against bots in this process, each with the seed after the last one's.</summary>
internal sealed class LocalMatches(DebugMatchFactory matches, PlayOptions options, IReadonlyBundle settings) : IGameInstanceFactory
{
    private int _seed = options.Seed;

    public GameInstanceBuilder CreateSequential(LocalGame game, GameState.GameStatePools pools)
    {
        var seed = _seed++;
        return matches.Create(new DebugMatch(game.MapId, options.Mode, seed)
        {
            Id = game.GameId, Pools = pools, Settings = settings, Bots = options.Players - 1, BotName = number => BotNames.Get(seed + number),
        });
    }

    /// <summary>What a match on this machine alone changes.</summary>
    public static IReadonlyBundle ReadSettings(IResourceProvider resources, SceneObject referrer) =>
        resources.GetAsset<AuthoredCatalogPart>("localmatch.asset", referrer)!.Settings.ToBundle();
}

/// <summary>For clients that never start a server in their own process.</summary>
internal sealed class NoServerFactory : IServerFactory
{
    public IGameServer CreateServer(Queue<IServerPeer> connectedPeers, bool disableUserCountRestriction, bool speedUp) =>
        throw new NotSupportedException("This client starts no server.");
}
