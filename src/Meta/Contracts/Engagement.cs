// Shapes of quests, chests, leagues and results. Whoever builds a type for real deletes its shape here.
#pragma warning disable CS9113, IDE0060
namespace Tharn.Meta;

public sealed class BattleChestDescription
{
    public static Validated<Option<BattleChestDescription>> Create(ICatalog catalog, LeagueGroups groups) => throw Open.Shape;
}

public sealed class TutorialConfig
{
    public static Validated<TutorialConfig> Create(ICatalog catalog) => throw Open.Shape;
}

public sealed record TutorialStepId(string Value);

public sealed class Tutorial(TutorialConfig config, ProfileUnion profile)
{
    public void DisableTutor() => throw Open.Shape;
    public void EnableTutor() => throw Open.Shape;
    public void DisableForever() => throw Open.Shape;
    public void Reset() => throw Open.Shape;
    public void DisableRetryNotification() => throw Open.Shape;
    public void MarkStepAsCompleted(TutorialStepId stepId) => throw Open.Shape;
}

public sealed class BattleChest(
    ITharnCatalog catalog, TharnProfile profile, ScheduleUnion schedule, TharnInventory inventory, ExperimentsSnapshot experiments)
{
    public void Open(LootBoxManager lootBoxManager, IQuestCounters questCounters, IPremium premium, ITharnAnalytics analytics) =>
        throw global::Tharn.Meta.Open.Shape;
}

public sealed record BotBehaviourStrategy;

public static class BotBehaviourStrategies
{
    public static Validated<IReadOnlyDictionary<string, BotBehaviourStrategy>> LoadFrom(ICatalog catalog) => throw Open.Shape;
}
