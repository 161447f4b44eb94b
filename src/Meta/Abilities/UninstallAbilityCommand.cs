/*
 * Empties the slot that a creature id and a number name. The handler throws if there is no such
 * slot or if it holds a native ability; otherwise it uninstalls and then invalidates the player's
 * cache.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Empties an ability slot of a creature.</summary>
public sealed record UninstallAbilityCommand(int TharnId, int SlotNumber) : ICommand;

public static partial class Command
{
    public static ICommand UninstallAbility(int tharnId, int slotNumber) => new UninstallAbilityCommand(tharnId, slotNumber);
}

internal sealed class UninstallAbilityCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<UninstallAbilityCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("ability_unmount");

    public void Handle(ICommandContext context, UninstallAbilityCommand command)
    {
        var slot = Inventory.GetTharn(ItemId.ValueOf(command.TharnId)).FindAbilitySlot(command.SlotNumber) ?? throw new TharnException(
            $"Can't find ability slot for uninstall ability (tharn_id={command.TharnId},slot_number={command.SlotNumber})");
        // An empty slot passes this test and goes on to Uninstall. The test comes first so that a
        // refusal leaves the slot as it was.
        if (slot.Ability.TryGetValue(out var ability) && ability.IsNative)
            throw new TharnException($"Can't uninstall native ability (tharn_id={command.TharnId},slot_number={command.SlotNumber})");

        slot.Uninstall(Analytics);
        Player.InvalidateTharnCache();
    }
}
