using Engine;

namespace Client.Tutorials;

/// <param name="Name">The hint's id.</param>
public readonly record struct TutorialAnalyticData(string Name, int ViewCount, TutorialFlagResult Result);

/// <summary>Counts what becomes of the hints.</summary>
public static class TutorialEvents
{
    private const string EventName = "tutorial";

    public static void SendTutorialEvent(this IStateAnalysis analytics, TutorialAnalyticData data) => analytics.SendEvent(
        EventName,
        new Dictionary<string, object> { ["step_name"] = data.Name, ["tips_showed"] = data.ViewCount, ["result"] = data.Result },
        flush: true);

    /// <param name="action">What the player has done with all hints at once.</param>
    public static void SendTutorialAction(this IStateAnalysis analytics, string action) =>
        analytics.SendEvent(EventName, new Dictionary<string, string> { ["action"] = action });
}
