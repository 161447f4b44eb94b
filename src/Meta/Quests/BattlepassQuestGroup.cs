namespace Tharn.Meta;

/// <summary>Quests of a season: their periods count from its start, so that all players have the same ones, and end with it.</summary>
public sealed class BattlepassQuestGroup(
    QuestGroupBlueprint blueprint,
    IReadOnlyList<Quest> allQuests,
    TharnInventory inventory,
    Option<ItemUnion> item,
    IBattlepassManager battlepassManager) : QuestGroup(blueprint, allQuests, inventory, item)
{
    public override bool IsBattlepassGroup => true;

    public bool IsBattlePassSeasonActive(DateTimeOffset now) => ActiveBattlepass(now).IsExists;

    public Option<TimeSpan> GetTimeToSeasonEnd(DateTimeOffset now) =>
        ActiveBattlepass(now).Map(battlepass => battlepass.SeasonDescription.EndAt - now);

    public bool IsSeasonEndsBeforeNextUpdate(DateTimeOffset now) =>
        GetTimeToSeasonEnd(now).TryGetValue(out var left) && left <= Blueprint.Cooldown;

    public bool IsBattlePassLastLevelReached(DateTimeOffset now) =>
        ActiveBattlepass(now).TryGetValue(out var battlepass) && battlepass.IsLastLevelReached;

    public override bool HasActivateTimer(DateTimeOffset now) =>
        Blueprint.HasActivateTimer && !IsSeasonEndsBeforeNextUpdate(now) && !IsBattlePassLastLevelReached(now);

    protected override Option<DateTimeOffset> GetPeriodStart(DateTimeOffset now) => ActiveBattlepass(now).Map(battlepass =>
    {
        var start = battlepass.SeasonDescription.StartAt.ToUniversalTime();
        return Blueprint.Cooldown > TimeSpan.Zero
            ? start + Blueprint.Cooldown * ((now - start).Ticks / Blueprint.Cooldown.Ticks)
            : start;
    });

    private Option<Battlepass> ActiveBattlepass(DateTimeOffset now) =>
        battlepassManager.Battlepass.Filter(battlepass => battlepass.IsActive(now));
}
