using Session.Models;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Session.Analytics;

/// <summary>Gives every event a name and its figures. They go to the device's own service for it, or into the player's log without one.</summary>
/// <param name="track">The device's service.</param>
public sealed class LoggedAnalytics(Action<string, IReadOnlyDictionary<string, object?>>? track = null) : IClientAnalytics
{
    public void SendEvent(string eventName, IReadOnlyDictionary<string, string> parameters, bool flush) => Write(eventName, parameters);

    public void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) => Write(eventName, parameters);

    public void SendMarketingEvent(string eventName) => Write(eventName);

    public void SendMatchmakingFunnelEvent(MatchmakingFunnelEvent eventType, MatchmakingFunnelEvent previousEventType) =>
        Write("matchmaking_funnel", ("step", eventType), ("previous", previousEventType));

    public void SendMatchmakingResultEvent(MatchmakingOutcome outcome, string? gameId, long waitMilliseconds, MatchmakingFigures? player) =>
        Write("matchmaking_result", ("outcome", outcome), ("game_id", gameId), ("wait", waitMilliseconds), ("player", player));

    public void SendSaveLocalGameResultEvent(LocalGameplayStatistic localGameplayStatistic, bool justAfterGame) =>
        Write("save_game_result", ("game_id", localGameplayStatistic.GameId), ("just_after_game", justAfterGame));

    private void Write<T>(string eventName, IReadOnlyDictionary<string, T> parameters) =>
        Write(eventName, [.. parameters.Select(parameter => (parameter.Key, (object?)parameter.Value))]);

    private void Write(string eventName, params (string Name, object? Value)[] parameters)
    {
        if (track is null) Log.Info($"[Analytics] {eventName}{string.Concat(parameters.Select(one => $" {one.Name}={one.Value}"))}");
        // Whatever is no plain value is told by its text.
        else track(eventName, parameters.ToDictionary(one => one.Name, one => one.Value is null or IConvertible and not Enum ? one.Value : one.Value.ToString()));
    }
}
