using Session.Analytics;
using Session.Preferences;
using Tharn.Net.Gameplay;

namespace Session.Models;

public enum MatchmakingOutcome
{
    Success = 0,
    Cancelled = 1,
    Failed = 2,
}

/// <summary>Counts how players come into their matches.</summary>
public interface IAnalyticsService : IGameplayAnalytics
{
    /// <param name="gameId">Null where no match was found.</param>
    /// <param name="waitMilliseconds">From the start of the search until its end.</param>
    /// <param name="player">Null while nobody knows him.</param>
    void SendMatchmakingResultEvent(MatchmakingOutcome outcome, string? gameId, long waitMilliseconds, MatchmakingFigures? player);

    /// <summary>How far players come who start the game. A step counts only right after the one before it.</summary>
    /// <param name="mode">Of this installation; empty for the one that was told last.</param>
    void SendAppLaunchFunnelEvent(AppLaunchFunnelEvent step, AuthOnStartMode mode, params (string Name, string Value)[] extra);

    /// <param name="isProven">Whoever is paid for having brought the player hears nothing else.</param>
    void SendMarketingEvent(string eventName, bool isProven = true);

    /// <summary>Payments are counted apart from what merely happens.</summary>
    /// <param name="payment">What the store says of it.</param>
    /// <param name="properties">What was bought, and by whom.</param>
    void SendPaymentEvent(IReadOnlyDictionary<string, object?> payment, IReadOnlyDictionary<string, object?> properties);

    /// <param name="justAfterGame">Otherwise the result was kept since an earlier try.</param>
    void SendSaveLocalGameResultEvent(LocalGameplayStatistic localGameplayStatistic, bool justAfterGame);

    /// <summary>For whoever asks the player whether the device may show him messages.</summary>
    /// <param name="result">It may.</param>
    void SendPushNotificationRequestEvent(bool result);
}
