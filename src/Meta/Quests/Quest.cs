namespace Tharn.Meta;

/// <summary>Where a player is with one quest.</summary>
public sealed class Quest : IContentSource
{
    private static readonly BundlePath CompleteAttr = "complete";
    private static readonly BundlePath CanCollectAttr = "can_collect";
    private static readonly BundlePath ActivatedAtAttr = "activated_at";
    private static readonly BundlePath CounterValueAttr = "counter_value";

    private readonly ITharnCatalog _catalog;
    private readonly TharnProfile _profile;
    private readonly TharnInventory _inventory;
    private readonly IBattlepassManager _battlepassManager;
    private readonly StoredState _state;

    public Quest(
        QuestBlueprint blueprint,
        ITharnCatalog catalog,
        TharnProfile profile,
        TharnInventory inventory,
        IBattlepassManager battlepassManager,
        Option<ItemUnion> item)
    {
        (Blueprint, _catalog, _profile, _inventory, _battlepassManager) = (blueprint, catalog, profile, inventory, battlepassManager);
        _state = new StoredState(inventory.BackedInventory, blueprint.Id, item);
    }

    public QuestBlueprint Blueprint { get; }

    public ItemBlueprintId Id => Blueprint.Id;

    public string ContentSourceId => Id.Value;

    public ItemBlueprintId QuestGroupId => Blueprint.QuestGroupId;

    public IReadOnlyCollection<Tag> Tags => Blueprint.Tags;

    public int CounterValue
    {
        get => _state.GetCount(CounterValueAttr);
        set => _state.SetCount(CounterValueAttr, value);
    }

    /// <summary>A quest that is over keeps the time of its last activation.</summary>
    public Option<DateTimeOffset> ActivatedAt => _state.GetTime(ActivatedAtAttr);

    /// <summary>It never began.</summary>
    public bool Inactive => !_state.Exists;

    public bool Active => _state.Exists && !Completed && !CanCollect;

    /// <summary>It is over, and may begin anew.</summary>
    public bool Completed
    {
        get => _state.GetFlag(CompleteAttr);
        private set => _state.SetFlag(CompleteAttr, value);
    }

    /// <summary>The player has done it, and its reward waits.</summary>
    public bool CanCollect
    {
        get => _state.GetFlag(CanCollectAttr);
        private set => _state.SetFlag(CanCollectAttr, value);
    }

    public QuestState State => Active ? QuestState.Active
        : Completed ? QuestState.Completed
        : CanCollect ? QuestState.CanCollect
        : QuestState.Inactive;

    public void Activate(DateTimeOffset now, ITharnAnalytics? analytics)
    {
        if (Active) return;
        if (CanCollect) throw new TharnException("Can't activate quest when in CanCollect");
        Track(analytics, QuestState.Active, "activateCondition");
        Completed = false;
        _state.SetTime(ActivatedAtAttr, Option.Some(now));
    }

    public void Complete(string reason, ITharnAnalytics? analytics)
    {
        if (Completed) return;
        if (CanCollect) throw new TharnException("Can't complete quest when in CanCollect");
        Track(analytics, QuestState.Completed, reason);
        CounterValue = 0;
        Completed = true;
    }

    public void Finish(ITharnAnalytics? analytics)
    {
        if (Completed) throw new TharnException("Can't finish completed quest");
        Track(analytics, QuestState.CanCollect, "finish");
        CanCollect = true;
    }

    /// <summary>For those who let a player have a quest's reward without its battles, as testers do.</summary>
    public void FinishAndFillCounter(ITharnAnalytics? analytics)
    {
        Finish(analytics);
        CounterValue = Blueprint.TargetCounterValue;
    }

    public void CollectReward(
        DateTimeOffset now, TharnWallet wallet, ITharnAnalytics analytics, Option<TharnAnalyticsTransaction> analyticsTransaction)
    {
        if (!CanCollect) throw new TharnException("Can't collect reward from quest not in CanCollect");
        var transaction = analyticsTransaction.GetOr(() => new TharnAnalyticsTransaction("quest_reward", Id.Value));
        var visitor = new DefaultReceiveContentVisitor(
            now, wallet, _catalog, _profile, _inventory, _battlepassManager, this, transaction, analytics);
        foreach (var part in Blueprint.Content.Parts) part.Accept(visitor);
        Track(analytics, QuestState.Completed, "rewardCollected");
        CounterValue = 0;
        CanCollect = false;
        Completed = true;
    }

    /// <summary>The time that is left; nothing for a quest that never runs out.</summary>
    public Option<TimeSpan> Duration(DateTimeOffset now) => Blueprint.Duration.Map(duration =>
    {
        var begin = ActivatedAt.GetOrThrow(() => new TharnException($"Quest is not active: {Id}"));
        var end = begin + duration;
        return end.HasCome(now) || begin.WasWrong(now) ? TimeSpan.Zero : end - now;
    });

    public bool IsExpired(DateTimeOffset now) => Duration(now).Match(TimeSpan.Zero);

    private void Track(ITharnAnalytics? analytics, QuestState newState, string reason) => analytics?
        .TrackPlayerEvent("quest_state_change").Properties
        .Set("quest_id", Id.Value)
        .Set("quest_type", QuestGroupId.Value)
        .Set("state_from", State.Name())
        .Set("state_to", newState.Name())
        .Set("reason", reason)
        .Set("quest_counter", CounterValue);
}

/// <summary>What can be said of a player's quest.</summary>
public enum QuestState
{
    Inactive,
    Active,
    Completed,
    CanCollect,
}

/// <summary>The names of quest states in analytics.</summary>
internal static class QuestStateNames
{
    public static string Name(this QuestState state) => state switch
    {
        QuestState.Inactive => "inactive",
        QuestState.Active => "active",
        QuestState.Completed => "completed",
        _ => "can_collect",
    };
}
