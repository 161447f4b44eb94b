/*
 * Lets a player or an operator act on one quest, looked up by id in Player.Quests. A reward is
 * collected through the quest's group, since the group counts it. Following a link only adds to
 * QuestCounters; UpdateQuestsHook then hands these counters to the quests' scripts. An operator's
 * change writes the quest's value itself and finishes the quest at its target.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Takes the reward of a quest.</summary>
public sealed record ReceiveQuestRewardCommand(string QuestId) : ICommand;

/// <summary>Has followed the link of a quest.</summary>
public sealed record OpenQuestUrlCommand(string QuestId) : ICommand;

/// <summary>An operator counts for a player.</summary>
public sealed record ChangeQuestCounterCommand(string QuestId, int Amount) : IAdminPanelCommand;

public static partial class Command
{
    public static ICommand ReceiveQuestReward(ItemBlueprintId questId) => ReceiveQuestReward(questId.Value);

    public static ICommand ReceiveQuestReward(string questId) => new ReceiveQuestRewardCommand(questId);

    public static ICommand OpenQuestUrl(ItemBlueprintId questId) => OpenQuestUrl(questId.Value);

    public static ICommand OpenQuestUrl(string questId) => new OpenQuestUrlCommand(questId);
}

internal sealed class ReceiveQuestRewardCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<ReceiveQuestRewardCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("quest_reward");

    public void Handle(ICommandContext context, ReceiveQuestRewardCommand command)
    {
        var questId = ItemBlueprintId.ValueOf(command.QuestId);
        Player.Quests.FindGroupWithQuest(questId)
            .GetOrThrow(() => new TharnException($"Quest {questId} not found"))
            .CollectReward(Now, questId, Wallet, Analytics);
    }
}

internal sealed class OpenQuestUrlCommandHandler : TharnCommandHandler<OpenQuestUrlCommand>
{
    /// <summary>The quests hear of it when the command is over.</summary>
    protected override void Execute(OpenQuestUrlCommand command)
    {
        var quest = Player.Quests.FindQuest(ItemBlueprintId.ValueOf(command.QuestId));
        // An unknown quest, one that is not active and one without a redirection all fail alike,
        // before anything is counted.
        if (!quest.TryGetValue(out var found) || !found.Active || found.Blueprint.UrlRedirection.IsEmpty)
            throw new TharnException($"Quest {command.QuestId} has no link to follow now");

        QuestCounters.Add(QuestCounters.UrlRedirectionCounterName, 1);
    }
}

internal sealed class ChangeQuestCounterCommandHandler : TharnCommandHandler<ChangeQuestCounterCommand>
{
    protected override void Execute(ChangeQuestCounterCommand command)
    {
        var quest = Player.Quests.FindQuest(ItemBlueprintId.ValueOf(command.QuestId))
            .Filter(quest => quest.Active)
            .GetOrThrow(() => new TharnException($"Quest {command.QuestId} is not active"));
        var target = quest.Blueprint.TargetCounterValue;
        // The sum is taken as long, so a huge Amount cannot overflow, and is held between 0 and
        // the target. With 8 of 10 counted, 5 gives 10, and -20 gives 0.
        quest.CounterValue = (int)Math.Clamp((long)quest.CounterValue + command.Amount, 0, target);
        // True also when Amount is 0 and the value stood at the target before. Finish gets null
        // where UpdateQuestsHook passes its analytics.
        if (quest.CounterValue == target) quest.Finish(null);
    }
}
