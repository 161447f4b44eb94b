/*
 * Runs the life of a player's quests in one group. UpdateQuestsHook calls UpdateQuests after a
 * command; it completes, activates, advances and invalidates quests, and passes those it starts or
 * ends to the shared QuestContext that further conditions are evaluated with. CollectReward is
 * called separately, when the player takes a reward. The start of the period and the count of
 * rewards lie in StoredState, and subclasses can move or withhold the start through
 * GetPeriodStart.
 */
namespace Tharn.Meta;

/// <summary>Picks the next quest among several of one priority that could begin.</summary>
public delegate Quest QuestSelector(IReadOnlyList<Quest> candidates);

/// <summary>A player's quests of one group. The group counts time by itself: each period brings new quests and a new count.</summary>
public class QuestGroup
{
    private static readonly BundlePath ActivatedAtAttr = "activated_at";
    private static readonly BundlePath ProgressAttr = "progress";

    private readonly StoredState _state;

    public QuestGroup(QuestGroupBlueprint blueprint, IReadOnlyList<Quest> allQuests, TharnInventory inventory, Option<ItemUnion> item)
    {
        (Blueprint, AllQuests) = (blueprint, allQuests);
        _state = new StoredState(inventory.BackedInventory, blueprint.Id, item);
    }

    public QuestGroupBlueprint Blueprint { get; }

    public ItemBlueprintId Id => Blueprint.Id;

    public IReadOnlyList<Quest> AllQuests { get; }

    /// <summary>Those that the player has now.</summary>
    public IReadOnlyList<Quest> Quests => [.. AllQuests.Where(IsOngoing)];

    /// <summary>Rewards collected in this period.</summary>
    public int CompletedQuestsCount => _state.GetCount(ProgressAttr);

    public int CompletedQuestsLimit => Blueprint.QuestLimit;

    /// <summary>When the period began.</summary>
    public Option<DateTimeOffset> ActivatedAt
    {
        get => _state.GetTime(ActivatedAtAttr);
        private set => _state.SetTime(ActivatedAtAttr, value);
    }

    public virtual bool IsBattlepassGroup => false;

    /// <summary>Whether players should be told when the next period begins.</summary>
    public virtual bool HasActivateTimer(DateTimeOffset now) => Blueprint.HasActivateTimer;

    /// <summary>
    /// Value is read only after IsActivateByTimer was false, which means that a start is stored.
    /// Begun at 10:00 with a cooldown of 24 hours, the period leaves 18 hours at 16:00.
    /// </summary>
    public TimeSpan GetTimeToActivate(DateTimeOffset now) =>
        IsActivateByTimer(now) ? TimeSpan.Zero : ActivatedAt.Value + Blueprint.Cooldown - now;

    /// <summary>Ends, begins and advances quests after something has happened; the order of the steps matters.</summary>
    public void UpdateQuests(
        QuestContext questContext,
        CounterContext counterContext,
        DateTimeOffset now,
        QuestSelector questToActivateSelector,
        ITharnAnalytics? analytics)
    {
        // Comes before places are counted, so a quest that ends now can make room for another in
        // the same update.
        CompleteActiveQuests(questContext, now, analytics);
        var periodStart = GetPeriodStart(now);
        // With no start stored, the first update after the rest can begin a new period at once,
        // whatever the cooldown.
        if (periodStart.IsEmpty) ActivatedAt = default;
        var isNewPeriod = periodStart.IsExists && IsActivateByTimer(now);
        TryActivateQuests(
            questContext,
            questToActivateSelector,
            quest => quest.Blueprint.GlobalTimerAffected ? periodStart.GetOrElse(now) : now,
            isNewPeriod,
            analytics);
        if (isNewPeriod)
        {
            // Set to zero even if no quest is ongoing; then ActivatedAt keeps its old value and
            // the next update tries the period again.
            _state.SetCount(ProgressAttr, 0);
            // Where no quest wants to begin, such as for a newcomer, the period waits for the first that does.
            if (AllQuests.Any(IsOngoing)) ActivatedAt = periodStart;
        }

        // Follows activation, so that a quest begun just now is advanced too, and may even finish
        // at once.
        ProgressActiveQuests(questContext, counterContext, analytics);
        InvalidateInactiveQuests(questContext, analytics);
    }

    public void CollectReward(DateTimeOffset now, ItemBlueprintId questId, TharnWallet wallet, ITharnAnalytics analytics)
    {
        var quest = AllQuests.FirstOrDefault(quest => quest.Id == questId) ?? throw new TharnException($"Quest {questId} not found");
        quest.CollectReward(now, wallet, analytics, default);
        // Reached only if the quest's own CollectReward did not throw, so a refused reward is not
        // counted.
        _state.SetCount(ProgressAttr, CompletedQuestsCount + 1);
    }

    /// <summary>When a period that begins now counts from; nothing while the group rests.</summary>
    protected virtual Option<DateTimeOffset> GetPeriodStart(DateTimeOffset now) => Option.Some(now);

    private static bool IsOngoing(Quest quest) => quest.Active || quest.CanCollect;

    private bool IsActivateByTimer(DateTimeOffset now) =>
        !ActivatedAt.TryGetValue(out var activatedAt) || (activatedAt + Blueprint.Cooldown).IsOver(now) || activatedAt.WasWrong(now);

    private void CompleteActiveQuests(QuestContext context, DateTimeOffset now, ITharnAnalytics? analytics)
    {
        foreach (var quest in AllQuests.Where(quest => quest.Active))
        {
            var reason = quest.IsExpired(now) ? "completeTimer"
                : context.Eval(quest.Blueprint.CompleteConditionLuaScript) ? "completeCondition"
                : null;
            if (reason is null) continue;
            quest.Complete(reason, analytics);
            context.Actualize(quest);
        }
    }

    /// <summary>Each pass takes one quest of each priority, until the places are full or no quest wants to begin.</summary>
    private void TryActivateQuests(
        QuestContext context,
        QuestSelector questToActivateSelector,
        Func<Quest, DateTimeOffset> questActivatedTimeResolver,
        bool activateByTimer,
        ITharnAnalytics? analytics)
    {
        // A finished quest whose reward waits still holds its place: with a limit of 3, one quest
        // active and one to collect, 1 place is left.
        var places = Blueprint.QuestLimit - AllQuests.Count(IsOngoing);
        // A pass that starts nothing leaves places equal to before and ends the loop. With 3
        // places, two willing quests of priority 1 and one of priority 2, the first pass starts
        // one of each and the second the other of priority 1.
        for (var before = int.MaxValue; places > 0 && places < before;)
        {
            before = places;
            var priorities = AllQuests
                .Where(quest => !IsOngoing(quest) && (activateByTimer || !quest.Blueprint.GlobalTimerAffected))
                .GroupBy(quest => quest.Blueprint.Priority)
                .OrderBy(priority => priority.Key)
                .ToList();
            foreach (var priority in priorities)
            {
                // Evaluated only when this priority's turn comes, after Actualize for quests begun
                // earlier in the pass, so that conditions can take them into account.
                var candidates = priority.Where(quest => context.Eval(quest.Blueprint.ActivateConditionLuaScript)).ToList();
                if (candidates.Count == 0) continue;
                var quest = questToActivateSelector(candidates);
                quest.Activate(questActivatedTimeResolver(quest), analytics);
                context.Actualize(quest);
                if (--places == 0) break;
            }
        }
    }

    private void ProgressActiveQuests(QuestContext context, CounterContext counterContext, ITharnAnalytics? analytics)
    {
        foreach (var quest in AllQuests.Where(quest => quest.Active))
        {
            var (current, target) = (quest.CounterValue, quest.Blueprint.TargetCounterValue);
            var counted = counterContext.Eval(quest.Blueprint.CounterLuaScript);
            // Merge may go past the target: with a target of 10, a merged 12 becomes 10.
            var value = Math.Min(target, quest.Blueprint.CounterFamily.Merge(current, counted));
            if (value != current) quest.CounterValue = value;
            // Tests the value, not a change, so a quest already standing at its target finishes
            // too.
            if (value != target) continue;
            quest.Finish(analytics);
            context.Actualize(quest);
        }
    }

    /// <summary>
    /// Runs last, so quests that became inactive in this update are examined too.
    /// </summary>
    private void InvalidateInactiveQuests(QuestContext context, ITharnAnalytics? analytics)
    {
        foreach (var quest in AllQuests.Where(quest => quest.Inactive))
        {
            if (!context.Eval(quest.Blueprint.InvalidateConditionLuaScript)) continue;
            quest.Complete("invalidateCondition", analytics);
            context.Actualize(quest);
        }
    }
}
