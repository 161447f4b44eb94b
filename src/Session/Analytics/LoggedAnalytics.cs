using Session.Models;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Session.Analytics;

/// <summary>Stands for the analytics where there is no backend: the events go into the player's log, and never leave the machine.</summary>
public sealed class LoggedAnalytics : IClientAnalytics
{
    public void SendEvent(string eventName, IReadOnlyDictionary<string, string> parameters, bool flush) => Write(eventName, parameters);

    public void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) => Write(eventName, parameters);

    public void SendMarketingEvent(string eventName) => Write(eventName);

    public void SendMatchmakingFunnelEvent(MatchmakingFunnelEvent eventType, MatchmakingFunnelEvent previousEventType) =>
        Write($"matchmaking_funnel step={eventType} previous={previousEventType}");

    public void SendMatchmakingResultEvent(MatchmakingOutcome outcome, string? gameId, long waitMilliseconds, MatchmakingFigures? player) =>
        Write($"matchmaking_result outcome={outcome} game_id={gameId} wait={waitMilliseconds} {player}");

    public void SendSaveLocalGameResultEvent(LocalGameplayStatistic localGameplayStatistic, bool justAfterGame) =>
        Write($"save_game_result game_id={localGameplayStatistic.GameId} just_after_game={justAfterGame}");

    private static void Write<T>(string eventName, IReadOnlyDictionary<string, T> parameters) =>
        Write(eventName + string.Concat(parameters.Select(parameter => $" {parameter.Key}={parameter.Value}")));

    private static void Write(string text) => Log.Info("[Analytics] " + text);
}
