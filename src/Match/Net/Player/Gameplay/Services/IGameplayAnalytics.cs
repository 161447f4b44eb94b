using Engine;

namespace Tharn.Net.Gameplay;

/// <summary>The steps of the way into a match.</summary>
public enum MatchmakingFunnelEvent
{
    Empty = 0,
    MatchmakingStarted = 1,
    MatchmakingLeaved = 2,
    GameInfoReceived = 3,
    ConnectedToGame = 4,
    GameLoaded = 5,
}

/// <summary>The analytics, as far as a match needs them.</summary>
public interface IGameplayAnalytics : IStateAnalysis
{
    void SendMatchmakingFunnelEvent(MatchmakingFunnelEvent eventType, MatchmakingFunnelEvent previousEventType);
}
