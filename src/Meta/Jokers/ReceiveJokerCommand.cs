/*
 * Opens the loot box of one joker in exchange for a watched video, then uses the joker up. The
 * handler first checks that the player holds the joker and that its video limit is not reached, so
 * a refused command throws before anything is opened, counted or withdrawn.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Has watched the video that turns a joker into its loot box.</summary>
public sealed record ReceiveJokerCommand(int JokerId) : ICommand;

public static partial class Command
{
    public static ICommand ReceiveJoker(ItemId jokerId) => new ReceiveJokerCommand(jokerId.Value);
}

internal sealed class ReceiveJokerCommandHandler : VideoAdCommandHandler, ICommandHandler<ReceiveJokerCommand>
{
    public void Handle(ICommandContext context, ReceiveJokerCommand command)
    {
        var jokers = Player.Jokers;
        if (jokers.Count == 0) throw new TharnException("Player does not has any Joker.");

        var joker = jokers.FirstOrDefault(joker => joker.Id == ItemId.ValueOf(command.JokerId))
            ?? throw new TharnException("Current player Joker does not correspond to receiving joker.");
        if (joker.IsVideoAdLimitReached(Now)) throw new TharnException("Current Joker video ad limit reached.");

        var transaction = FileUnder(joker.Description.IronSourcePlacement);
        LootBoxManager.Open(joker.Description.LootBoxId, Analytics, QuestCounters, removeJokers: false, transaction);
        // Views are counted in the profile under the joker's blueprint id, so the count stays when
        // the item goes.
        joker.RegisterView(Now);
        Inventory.BackedInventory.WithdrawItem(joker.Id);
    }
}
