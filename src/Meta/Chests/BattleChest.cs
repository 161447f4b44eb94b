/*
 * Counts battles towards a row of chests for the player's league, keeps earned chests in the
 * profile's attributes and opens them on request. RegisterBattle starts the reset countdown if
 * none runs, adds the battle and, once the step's quota is met, grants its chest and moves on; at
 * the last step it stays put and IsFinished turns true. Open takes one chest out of storage and
 * opens its loot box by the league it was earned in. Reset, run by the scheduled task, clears the
 * step and the battle count but not the stored chests.
 */
namespace Tharn.Meta;

/// <summary>A player's way along the chests that battles bring, and the ones that wait to be opened.</summary>
public sealed class BattleChest(
    ITharnCatalog catalog, TharnProfile profile, ScheduleUnion schedule, TharnInventory inventory, ExperimentsSnapshot experiments)
{
    /// <summary>
    /// A constant besides the TaskId, since the TaskHandler attribute on BattleChestResetHandler
    /// accepts only constants.
    /// </summary>
    public const string ResetTaskIdStr = "battle_chest_reset_task";
    public const string ResetNotifyTaskIdStr = "battle_chest_reset_notify_task";
    public const string ComingResetNotifyTaskIdStr = "battle_chest_coming_reset_notify_task";

    public static readonly TaskId ResetTaskId = new(ResetTaskIdStr);
    public static readonly TaskId ResetNotifyTaskId = new(ResetNotifyTaskIdStr);
    public static readonly TaskId ComingResetNotifyTaskId = new(ComingResetNotifyTaskIdStr);

    private const string AnalyticsType = "battle_chest";

    /// <summary>
    /// Runs parallel to the league array: index step - 1 in both belongs to the same step, so
    /// GrantChest must lengthen and write them together.
    /// </summary>
    private static readonly BundlePath ChestCountsAttr = "battle_chest/chest_counts";
    private static readonly BundlePath ChestLeagueAttr = "battle_chest/chest_league";

    private readonly IntProperty _step = new(profile.Attributes, "battle_chest/step", 1);
    private readonly IntProperty _battlesPlayed = new(profile.Attributes, "battle_chest/battles_count", 0);
    private readonly Func<Option<Schedule.Task>> _resetTask =
        MemoCompanion.Memo(tasks => tasks.FindById(ResetTaskId), inventory.IsReadonly, schedule);

    public bool IsDisabled => catalog.BattleChest.IsEmpty;

    /// <summary>The chest that the player is on the way to; 1 for the first.</summary>
    public int Step
    {
        // A move to a league with a shorter row can leave the stored step past its end: 5 stored
        // in a row of 3 reads as 3, while the stored value stays 5.
        get => Math.Min(_step.Get(), CurrentProgression().Count);
        set => _step.Set(value);
    }

    /// <summary>On the way to the next chest.</summary>
    public int BattlesPlayed
    {
        get => _battlesPlayed.Get();
        set => _battlesPlayed.Set(value);
    }

    /// <summary>Chests that wait to be opened.</summary>
    public int ChestsCount => ChestCounts.Map(counts => counts.Take(CurrentProgression().Count).Sum()).GetOrElse(0);

    /// <summary>The chest that would be opened next; 0 for none.</summary>
    public int AvailableToOpenChestStep => Array.FindIndex(
        ChestCounts.GetOrThrow(() => new TharnException("No chests stored: no value")), count => count > 0) + 1;

    /// <summary>
    /// Uses the stored step, not the clamped one, so a step past the row's end finds no entry and
    /// gives 0. With 5 battles to open, 3 played give 2, and 7 played, possible after a league
    /// change, give 0 rather than -2.
    /// </summary>
    public int BattlesToReceiveChest => IsDisabled ? int.MaxValue
        : CurrentProgression().ElementAtOrDefault(_step.Get() - 1) is { } entry ? Math.Max(0, entry.BattlesToOpen - BattlesPlayed)
        : 0;

    /// <summary>The whole row is earned; it starts again with the reset.</summary>
    public bool IsFinished => !IsDisabled && _step.Get() >= CurrentProgression().Count && BattlesToReceiveChest < 1;

    private Option<int[]> ChestCounts => profile.Attributes.GetIntArrayOptional(ChestCountsAttr);

    /// <summary>
    /// Call it only while the feature is enabled. Index step - 1 holds a step's chest, because
    /// BattleChestProgressionReader refuses gaps and leagues without chests.
    /// </summary>
    public IReadOnlyList<BattleChestProgressionEntry> CurrentProgression() =>
        catalog.BattleChest.Value.Progression[profile.League.Group.Id];

    /// <summary>The league whose chest of this step was earned last.</summary>
    public LeagueGroupId GetChestLeague(int step)
    {
        Ensure.Positive(step, nameof(step));
        // Both a step past the array and the "" that GrantChest pads with fall back to the
        // player's current league.
        return profile.Attributes.GetStringArray(ChestLeagueAttr, []).ElementAtOrDefault(step - 1) is { Length: > 0 } league
            ? new LeagueGroupId(league)
            : profile.League.Group.Id;
    }

    /// <summary>Counts a battle, whatever its result: the caller knows whether only wins count.</summary>
    public void RegisterBattle(ITharnAnalytics analytics)
    {
        if (!catalog.BattleChest.TryGetValue(out var description)) return;
        // Comes before the IsFinished check, so that a finished row without a countdown still gets
        // its reset.
        if (_resetTask().IsEmpty) ScheduleReset(description);
        if (IsFinished) return;
        BattlesPlayed++;
        if (BattlesToReceiveChest > 0) return;
        // Taken before TryMoveToNextStep raises it, so that the chest and the analytics name the
        // step just earned.
        var step = _step.Get();
        GrantChest(step, profile.League.Group.Id);
        analytics.TrackIncome(Resource.BattleChest, new TharnAnalyticsTransaction(AnalyticsType, $"battle_chest_{step}_get"));
        TryMoveToNextStep();
    }

    /// <summary>Another league may ask for fewer battles.</summary>
    public void IncreaseStepOnLeagueTransition()
    {
        // A player who finished a row of 3 and enters a league with 5 moves on to step 4 if his
        // battles cover step 3 there; without the move, the next battle would grant step 3 again.
        if (BattlesToReceiveChest == 0) TryMoveToNextStep();
    }

    /// <summary>Starts the row again; chests that wait stay.</summary>
    public void Reset()
    {
        Step = 1;
        BattlesPlayed = 0;
        // RegisterBattle schedules a countdown only when no reset task exists, so an old one left
        // here would cut the next row short.
        schedule.Cancel(ResetTaskId);
        schedule.Cancel(ResetNotifyTaskId);
        schedule.Cancel(ComingResetNotifyTaskId);
    }

    public void Open(LootBoxManager lootBoxManager, IQuestCounters questCounters, IPremium premium, ITharnAnalytics analytics)
    {
        if (!catalog.BattleChest.TryGetValue(out var description))
            throw new TharnException("Can't open battle chest, because this feature disabled.");

        // The league is the one stored with the chest, so a later change of league doesn't swap
        // its loot box.
        var (step, league) = RemoveChest();
        var entry = description.Progression[league].ElementAtOrDefault(step - 1) ?? throw new TharnException($"Unexpected step: {step}");
        var opening = new TharnAnalyticsTransaction(AnalyticsType, $"battle_chest_{step}_open");
        analytics.TrackOutcome(Resource.BattleChest, opening);
        lootBoxManager.Open(entry.LootBoxId, analytics, questCounters, removeJokers: true, opening);
        // Premium counts at the moment of opening, not of earning. The bonus comes on top of the
        // normal loot box, under its own transaction.
        if (catalog.PremiumConfig.BattleChestBonusEnabled && entry.PremiumLootBoxId.TryGetValue(out var bonus) && premium.IsActive)
        {
            var premiumOpening = new TharnAnalyticsTransaction(AnalyticsType, $"battle_chest_{step}_premium_open");
            lootBoxManager.Open(bonus, analytics, questCounters, removeJokers: false, premiumOpening);
        }
    }

    public TimeSpan TimeTillReset(DateTimeOffset now) => ScheduledTaskUtils.TimeToExpire(_resetTask(), now);

    private void ScheduleReset(BattleChestDescription description)
    {
        schedule.ScheduleTask(ResetTaskId, ReadonlyBundle.Empty, description.ResetTimeout);
        if (!catalog.PushNotificationSettings.IsEnabled(experiments)) return;
        if (description.ResetNotificationDescription.IsExists)
            schedule.ScheduleBackgroundTask(ResetNotifyTaskId, ReadonlyBundle.Empty, description.ResetTimeout);

        var left = description.ReminderNotificationTimeLeft;
        // With a reset after 24 hours and 2 hours left, the reminder comes after 22. A time left
        // of zero would fall on the reset itself, and one as long as the timeout would leave no
        // delay.
        if (left > TimeSpan.Zero && left < description.ResetTimeout && description.ReminderNotificationDescription.IsExists)
            schedule.ScheduleBackgroundTask(ComingResetNotifyTaskId, ReadonlyBundle.Empty, description.ResetTimeout - left);
    }

    private void TryMoveToNextStep()
    {
        // At the last step BattlesPlayed keeps its full quota, by which IsFinished knows that the
        // row is done.
        if (Step >= CurrentProgression().Count) return;
        Step++;
        BattlesPlayed = 0;
    }

    private void GrantChest(int step, LeagueGroupId league)
    {
        var counts = ChestCounts.GetOrElse([]);
        var leagues = profile.Attributes.GetStringArray(ChestLeagueAttr, []);
        // Pads with zeroes up to the step: [1] and step 3 become [1, 0, 0], then [1, 0, 1]. The
        // spread also builds a new array, so the increment doesn't touch the stored one.
        counts = [.. counts, .. new int[Math.Max(0, step - counts.Length)]];
        leagues = [.. leagues, .. Enumerable.Repeat("", Math.Max(0, step - leagues.Length))];
        counts[step - 1]++;
        leagues[step - 1] = league.Value;
        profile.Attributes[ChestCountsAttr] = counts;
        profile.Attributes[ChestLeagueAttr] = leagues;
    }

    private (int Step, LeagueGroupId League) RemoveChest()
    {
        // The lowest step goes first: counts of [0, 2, 1] give step 2. A missing attribute already
        // throws inside the property.
        var step = AvailableToOpenChestStep;
        if (step == 0) throw new TharnException("No chests stored: all zeroes");
        // Must be read before the attributes are removed below, or only the current league would
        // be left to fall back on.
        var league = GetChestLeague(step);
        int[] counts = [.. ChestCounts.Value];
        counts[step - 1]--;
        // The league array stays whole while any chest is left; GrantChest overwrites a step's
        // league when it is earned again.
        if (counts.Any(count => count != 0))
        {
            profile.Attributes[ChestCountsAttr] = counts;
        }
        else
        {
            profile.Attributes.Remove(ChestCountsAttr);
            profile.Attributes.Remove(ChestLeagueAttr);
        }

        return (step, league);
    }
}
