namespace Tharn.Meta.Tests;

/// <summary>Two battle chests, a group "daily" with a quest that pays 40 soft and has a link, places for videos, a tutorial step.</summary>
internal static class EngagementContent
{
    public static void AddTo(TestCatalog catalog) => catalog
        .Set("quests_enabled", true)
        .Set("ad/free_chest/view_limit", 2)
        .Set("ad/postcombat/reward_bonus", 50)
        .Set("ad/postcombat/view_limit", 1)
        .Set("ad/cinema/lootbox", "level_reward")
        .Set("ad/cinema/view_limit", 3)
        .Set("ad/cinema/timer", "1h")
        .Set("ad/cinema/placement", "cinema")
        .Set("ad/exp/view_limit", 3)
        .Set("ad/exp/exp_value", 20)
        .Set("ad/exp/timer", "1h")
        .Set("ad/exp/placement", "exp")
        .Set("league/reset_rating_compensation_chest", "level_reward")
        .Item("first_steps", "tutor_step", ("priority", 1), ("attempts", 3), ("min_battle_count", 0), ("delay", 1500), ("duration", 5000))
        .Item("chest_1", "battlechest", ("step", 1), ("BattlesCount", 1), ("LootboxID", "regular_gift"))
        .Item("chest_2", "battlechest", ("step", 2), ("BattlesCount", 2), ("LootboxID", "regular_gift"))
        .Item("daily", "quest_group", ("QuestLimit", 3), ("Timer", "20h"), ("SortOrder", 1), ("Icon", "daily"))
        .Item("quest_pay", "quest_pay", ("category", "currency"), ("thing", "soft"), ("quantity", 40))
        .Quest("win_quest", ("Counter", "Q.EndGameCounter('win') + Q.KillCounter(1, 2)"), ("TargetCounterValue", 4),
            ("UrlRedirection", "https://example.com/"));

    /// <summary>A quest of the group "daily" that begins at once and counts battles.</summary>
    public static TestCatalog Quest(this TestCatalog catalog, string id, params (BundlePath, BundleValue)[] attributes) => catalog
        .Item(id, "quest", ("QuestGroup", "daily"), ("Counter", "Q.BattlesCounter"), ("CounterFamily", "sum"), ("TargetCounterValue", 1),
            ("ActivateCondition", "true"), ("CompleteCondition", "false"), ("InvalidateCondition", "false"), ("Priority", 1),
            ("Content", "quest_pay"), ("ui/order", 1), ("ui/rarity", "Common"), ("QuestDbId", 1))
        .With(id, attributes);
}
