using Tharn.Net;
using Tharn.Sim;

namespace Match.Tests.Gameplay;

/// <summary>For playing without a backend: every local match is like the given one, on the map that is asked for.</summary>
public sealed class DebugGameInstanceFactory(DebugMatchFactory matches, DebugMatch match) : IGameInstanceFactory
{
    public GameInstanceBuilder CreateSequential(LocalGame game, GameState.GameStatePools pools) =>
        matches.Create(match with { Id = game.GameId, MapId = game.MapId, Pools = pools });
}
