using Session.Models;

namespace Session.Analytics;

/// <summary>The events that tell how well a match runs.</summary>
public static class TechnicalEvents
{
    /// <param name="fpsBuckets">How many seconds had no frame, one frame, and so on.</param>
    public static void SendTechnicalStatistic(this IAnalyticsService analytics, BattleStatisticData data, int[] fpsBuckets)
    {
        var parameters = new Dictionary<string, object> { ["battle_id"] = data.GameId };
        Add(parameters, "", data);
        for (var frames = 0; frames < fpsBuckets.Length; frames++) parameters["fps_bin_" + frames] = fpsBuckets[frames];
        analytics.SendEvent("player_battle_finish_technical", parameters);
    }

    /// <summary>For something that has just happened, such as a lost connection: how the game ran before it.</summary>
    public static void SendGameplayTechStatistic(
        this IAnalyticsService analytics, string eventName, TechnicalStatisticCollector.TechData data)
    {
        var parameters = new Dictionary<string, object> { ["battle_id"] = data.Period5.GameId };
        Add(parameters, "5_", data.Period5);
        Add(parameters, "30_", data.Period30);
        analytics.SendEvent(eventName, parameters);
    }

    private static void Add(Dictionary<string, object> parameters, string prefix, BattleStatisticData data)
    {
        foreach (var (name, value) in data.Figures) parameters[prefix + name] = value;
    }
}
