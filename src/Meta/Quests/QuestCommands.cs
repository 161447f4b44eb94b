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
