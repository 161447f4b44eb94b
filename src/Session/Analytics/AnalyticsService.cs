using Engine;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;
using Tharn.Net.Metrics;

namespace Session.Analytics;

/// <summary>
/// Gives every event a name and its figures. They go to the device's own service for it, or into the player's log without one.
/// </summary>
/// <param name="track">The device's service.</param>
public sealed class AnalyticsService(Action<string, IReadOnlyDictionary<string, object?>>? track = null)
    : IAnalyticsService, IServerAnalytics
{
    private static readonly string[] MatchmakingSteps =
        ["empty", "01-matchmakingStarted", "01a-matchmakingLeaved", "02-gameInfoReceived", "03-connectedToGame", "04-gameLoaded"];

    private readonly string _appLaunchFunnelId = Guid.NewGuid().ToString();
    private readonly Funnel _launch = new();
    private readonly Funnel _matchmaking = new();
    private AuthOnStartMode _authOnStartMode;

    /// <summary>Sends what waits. Payments and the like don't wait.</summary>
    public Action? Flush { get; init; }

    /// <summary>
    /// Each tells others of those who advertise the game, with whether it can be proven. Without any, what they hear is an event like any
    /// other.
    /// </summary>
    public IReadOnlyCollection<Action<string, bool>> Marketing { get; init; } = [];

    /// <summary>Takes a payment, and what was bought with it. Without it a payment is an event like any other.</summary>
    public Action<IReadOnlyDictionary<string, object?>, IReadOnlyDictionary<string, object?>>? Pay { get; init; }

    /// <summary>Goes with the steps of the start: slow ones have to do with the machine.</summary>
    public IReadOnlyDictionary<string, string> Machine { get; init; } = new Dictionary<string, string>();

    public void SendEvent<T>(string eventName, IReadOnlyDictionary<string, T> parameters, bool flush = false) =>
        Write(eventName, parameters, flush);

    /// <summary>Of a match on this machine. Whose it is, the device's service knows.</summary>
    void IServerAnalytics.SendEvent(string eventName, IReadOnlyDictionary<string, object?> parameters, string? userId) =>
        Write(eventName, parameters, flush: false);

    public void SendMarketingEvent(string eventName, bool isProven = true)
    {
        if (Marketing.Count == 0) Write(eventName, new Dictionary<string, object>(), flush: false);
        foreach (var tell in Marketing) Guard(() => tell(eventName, isProven));
    }

    public void SendPaymentEvent(IReadOnlyDictionary<string, object?> payment, IReadOnlyDictionary<string, object?> properties)
    {
        if (Pay is null)
        {
            Write("payment", payment.UnionBy(properties, one => one.Key).ToDictionary(), flush: true);
        }
        else
        {
            Guard(() =>
            {
                Pay(payment, properties);
                Flush?.Invoke();
            });
        }
    }

    public void SendAppLaunchFunnelEvent(AppLaunchFunnelEvent step, AuthOnStartMode mode, params (string Name, string Value)[] extra)
    {
        if (mode != AuthOnStartMode.Empty) _authOnStartMode = mode;
        if (!_launch.Enter((int)step, (int)step - 1, out var milliseconds)) return;
        var parameters = new Dictionary<string, object?>
        {
            ["step"] = LaunchFunnel.Write(step), ["value"] = milliseconds, ["funnel_id"] = _appLaunchFunnelId,
            ["auth_mode_on_start"] = _authOnStartMode == AuthOnStartMode.Empty ? null : _authOnStartMode.ToString(),
            ["internet"] = Device.Reachability.ToString(),
        };
        foreach (var (name, value) in Machine) parameters[name] = value;
        foreach (var (name, value) in extra) parameters[name] = value;
        Write("start_app_funnel", parameters, flush: false);
    }

    public void SendMatchmakingFunnelEvent(MatchmakingFunnelEvent eventType, MatchmakingFunnelEvent previousEventType)
    {
        if (_matchmaking.Enter((int)eventType, (int)previousEventType, out var milliseconds))
        {
            Write("matchmaking_funnel",
                new Dictionary<string, object?> { ["step"] = MatchmakingSteps[(int)eventType], ["value"] = milliseconds }, flush: false);
        }
    }

    public void SendMatchmakingResultEvent(MatchmakingOutcome outcome, string? gameId, long waitMilliseconds, MatchmakingFigures? player)
    {
        var parameters = new Dictionary<string, object?> { ["result"] = outcome.ToString().ToLowerInvariant() };
        if (outcome == MatchmakingOutcome.Success && !string.IsNullOrEmpty(gameId)) parameters["battle_id"] = gameId;
        parameters["wait_time"] = waitMilliseconds;
        if (player is not null)
        {
            (parameters["mm_rating"], parameters["winrate"], parameters["winrate_weight"]) = (player.MatchmakingRating, player.WinRate,
                player.WinrateWeight);
            (parameters["dropteam_score"], parameters["elo_group"], parameters["elo_score"]) = (player.DropTeamScore, player.LeagueId,
                player.LeagueRating);
        }

        Write("matchmaking", parameters, flush: true);
    }

    public void SendSaveLocalGameResultEvent(LocalGameplayStatistic localGameplayStatistic, bool justAfterGame)
    {
        var parameters = new Dictionary<string, object?> { ["game_id"] = localGameplayStatistic.GameId };
        foreach (var (index, player) in localGameplayStatistic.Participants.Keys.Index()) parameters[$"participant_{index}"] = player.Value;
        parameters["just_after_game"] = justAfterGame;
        Write("save_game_result_request", parameters, flush: false);
    }

    public void SendPushNotificationRequestEvent(bool result) => Write(
        "push_permission_popup", new Dictionary<string, object> { ["result"] = result ? "accepted" : "denied" }, flush: false);

    /// <summary>Nobody who counts something fails by it.</summary>
    private static void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private void Write<T>(string eventName, IReadOnlyDictionary<string, T> parameters, bool flush) => Guard(() =>
    {
        if (track is null)
        {
            Log.Info($"[Analytics] {eventName}{string.Concat(parameters.Select(one => $" {one.Key}={one.Value}"))}");
            return;
        }

        // Whatever is no plain value is told by its text.
        track(eventName,
            parameters.ToDictionary(one => one.Key,
                one => one.Value is null or IConvertible and not Enum ? (object?)one.Value : one.Value.ToString()));
        if (flush) Flush?.Invoke();
    });

    /// <summary>Steps that count only in their order. Who begins anew begins with the first.</summary>
    private sealed class Funnel
    {
        private const int First = 1;

        private int _last;
        private long _enteredAt;

        /// <param name="milliseconds">Since the step before.</param>
        public bool Enter(int step, int previous, out long milliseconds)
        {
            var now = Environment.TickCount64;
            milliseconds = step == First ? 0 : now - _enteredAt;
            if (step != First && (_last != previous || previous == 0)) return false;
            (_last, _enteredAt) = (step, now);
            return true;
        }
    }
}
