using Engine;

namespace Session.Analytics;

public static class PushNotificationEvents
{
    /// <summary>For whoever asks the player whether the game may send him messages.</summary>
    /// <param name="result">He said yes.</param>
    public static void SendPushNotificationRequestEvent(this IStateAnalysis analytics, bool result) => analytics.SendEvent(
        "push_permission_popup", new Dictionary<string, string> { ["result"] = result ? "accepted" : "denied" });
}
