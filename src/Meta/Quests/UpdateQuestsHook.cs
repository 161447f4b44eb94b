using Nexarch.Common.Logging;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>After each operation, tells the quests what happened, ends those that are over and begins new ones.</summary>
internal sealed class UpdateQuestsHook : TharnCommandHandlerWithAnalytics, IAfterCommandExecuteHook
{
    private static readonly ILog Log = LastingLog.Of<UpdateQuestsHook>();

    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("update_quests");

    public void Execute()
    {
        if (Player.Quests.QuestGroups.Count == 0) return;
        var conditions = QuestContext.Create(Catalog, Player, Now);
        var counters = CounterContext.Create(Player, PlayerSnapshotOnStart, QuestCounters);
        foreach (var group in Player.Quests.QuestGroups)
        {
            try
            {
                group.UpdateQuests(conditions, counters, Now, quests => quests[Random.Shared.Next(quests.Count)], Analytics);
            }
            catch (Exception error)
            {
                // One bad script must not stop everything that the player does.
                Log.Error($"The quests of group '{group.Id}' could not be updated.", error);
            }
        }
    }
}
