/*
 * Turns one finished match into additions to a player's quest counters.
 * FinishedMatchHandler.RecordBattle calls AddDeeds for a player with any share in the match, and
 * AddMatch only for one who fought more than half of it; neither method checks this itself.
 */
using PlayerStatistics = Tharn.Meta.DirezIrorodedGameStatistics.PlayerStatistics;

namespace Tharn.Meta;

/// <summary>Tells a player's quests of a match.</summary>
internal static class MatchQuestCounters
{
    public static void AddMatch(this IQuestCounters counters, PlayerGameResult result, IEnumerable<Achievement> achievements)
    {
        counters.Add(QuestCounters.BattlesCounterName, 1);
        counters.Add(QuestCounters.EndGameCounterName(result.StringValue), 1);
        foreach (var achievement in achievements) counters.Add(QuestCounters.MedalCounterName(achievement.Type.ToString()), 1);
    }

    /// <summary>What the player himself did in it.</summary>
    public static void AddDeeds(this IQuestCounters counters, PlayerStatistics player)
    {
        counters.Add(QuestCounters.KillCounterName(null, null), player.KillsCount);
        counters.Add(QuestCounters.TowerCaptureCounterName(null), player.CapturedTowersCount);
        counters.Add(QuestCounters.DamageCounterName(null), player.DamageToTharn);
        counters.Add(QuestCounters.TowerDamageCounterName(null), player.DamageToTowers);
        // A missing team counts as an empty one, and the totals above are added all the same.
        foreach (var tharn in player.DropTeam ?? [])
        {
            counters.Add(QuestCounters.TowerCaptureCounterName(tharn.TharnDbId), tharn.CapturedTowerCount);
            counters.Add(QuestCounters.DamageCounterName(tharn.TharnDbId), tharn.DamageCounter);
            counters.Add(QuestCounters.TowerDamageCounterName(tharn.TharnDbId), tharn.TowerDamageCounter);
            foreach (var kill in tharn.TharnKills ?? [])
            {
                // One entry raises three counters: 3 kills of creature 12 by creature 7 add 3
                // under (7, 12), (7, null) and (null, 12). The pair (null, null) has already got
                // the player's KillsCount above, so adding to it here would count kills twice.
                counters.Add(QuestCounters.KillCounterName(tharn.TharnDbId, kill.KilledTharnDbId), kill.Count);
                counters.Add(QuestCounters.KillCounterName(tharn.TharnDbId, null), kill.Count);
                counters.Add(QuestCounters.KillCounterName(null, kill.KilledTharnDbId), kill.Count);
            }
        }
    }
}
