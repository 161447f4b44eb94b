/*
 * Opens a slot that is still locked, by way of the slot's own lock. The handler finds the slot on
 * the creature, leaves quietly if it is open already, asks whether the lock is ready and only then
 * tries to unlock it. The strategy in the command is used only in the text of the last error.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Opens an ability slot of a creature, and pays for it.</summary>
/// <param name="Strategy">How the client thinks that it is opened; the lock decides.</param>
public sealed record UnlockAbilitySlotCommand(int TharnId, int SlotNumber, string? Strategy) : ICommand;

public static partial class Command
{
    public static ICommand UnlockAbilitySlot(AbilitySlot slot, string strategy) =>
        UnlockAbilitySlot(slot.Tharn.Id.Value, slot.Number, strategy);

    public static ICommand UnlockAbilitySlot(int tharnId, int slotNumber, string strategy) =>
        new UnlockAbilitySlotCommand(tharnId, slotNumber, strategy);
}

internal sealed class UnlockAbilitySlotCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<UnlockAbilitySlotCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("unlock_ability_slot");

    public void Handle(ICommandContext context, UnlockAbilitySlotCommand command)
    {
        var subject = $"tharn_id={command.TharnId},slot_number={command.SlotNumber}";
        var slot = Inventory.GetTharn(ItemId.ValueOf(command.TharnId)).FindAbilitySlot(command.SlotNumber)
            ?? throw new TharnException($"Can't find ability slot for unlock ({subject})");
        // Makes a repeated command harmless: the slot is not unlocked a second time.
        if (slot.Lock.IsUnlocked) return;

        if (!slot.Lock.IsReadyForUnlock(Player))
            throw new TharnException($"There is not any available strategy to unlock ability slot ({subject})");

        // IsReadyForUnlock has said yes by now, so a false here means that the attempt itself
        // failed, and it must not pass as success.
        if (!slot.Lock.TryUnlock(Player, Analytics))
            throw new TharnException($"Something get wrong ({subject},strategy={command.Strategy})");
    }
}
