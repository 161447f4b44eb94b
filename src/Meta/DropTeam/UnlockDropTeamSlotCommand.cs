using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Opens a slot of the drop team, and pays for it.</summary>
public sealed record UnlockDropTeamSlotCommand(int SlotNumber) : ICommand;

public static partial class Command
{
    public static ICommand UnlockDropTeamSlot(int slotNumber) => new UnlockDropTeamSlotCommand(slotNumber);
}

internal sealed class UnlockDropTeamSlotCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<UnlockDropTeamSlotCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("unlock_drop_team_slot");

    /// <summary>A slot without conditions opens as soon as it is the player's turn; the others ask for their price or level.</summary>
    public void Handle(ICommandContext context, UnlockDropTeamSlotCommand command)
    {
        var slot = DropTeam.GetSlotForUnlock(command.SlotNumber);
        if (slot.Lock.IsUnlocked) return;

        if (slot.Description.UnlockStrategies.Count == 0) slot.Lock.Unlock();
        else if (!slot.Lock.TryUnlock(Player, Analytics))
            throw new TharnException($"There is not any available strategy to unlock drop team slot (slot_number={command.SlotNumber})");
    }
}
