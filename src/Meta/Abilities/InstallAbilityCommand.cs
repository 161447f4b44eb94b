/*
 * Asks for an ability to be put into a slot, and carries that out. Both factories send item id 0,
 * so the handler then finds the ability by its type. It looks up creature, ability and slot, and
 * throws if ability or slot is missing. Only after that does it install the ability and invalidate
 * the player's cache.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Puts an ability of a creature into one of its slots.</summary>
/// <param name="AbilityType">Tells the ability where no item does.</param>
/// <param name="AbilityId">The ability's item, or 0.</param>
public sealed record InstallAbilityCommand(int TharnId, string? AbilityType, int AbilityId, int SlotNumber) : ICommand;

public static partial class Command
{
    public static ICommand InstallAbility(AbilitySlot slot, Ability ability)
    {
        // The command carries one creature id, the slot's, so an ability of another creature would
        // be looked up on the wrong one.
        Ensure.That(slot.Tharn.Id == ability.Tharn.Id, "Can't install ability to slot from other tharn.");
        return InstallAbility(slot.Tharn.Id.Value, ability.Type.Value, slot.Number);
    }

    public static ICommand InstallAbility(int tharnId, string abilityType, int slotNumber) =>
        new InstallAbilityCommand(tharnId, abilityType, 0, slotNumber);
}

internal sealed class InstallAbilityCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<InstallAbilityCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("ability_mount");

    public void Handle(ICommandContext context, InstallAbilityCommand command)
    {
        var tharn = Inventory.GetTharn(ItemId.ValueOf(command.TharnId));
        // With id 0 the type must not be blank; with another id the type serves only the error
        // text.
        var ability = (command.AbilityId == 0
                ? tharn.FindAbility(Ensure.NotBlank(command.AbilityType, nameof(command.AbilityType)))
                : tharn.Abilities.FirstOrDefault(ability => ability.Id.Match(ItemId.ValueOf(command.AbilityId))))
            ?? throw new TharnException(
                $"Can't find ability for install (tharn_id={command.TharnId},ability_id={command.AbilityId},ability={command.AbilityType})");
        var slot = tharn.FindAbilitySlot(command.SlotNumber) ?? throw new TharnException(
            $"Can't find ability slot for install ability (tharn_id={command.TharnId},slot_number={command.SlotNumber})");
        // Compares types over all slots, the target included: an ability that sits in slot 1 stays
        // there when slot 2 is asked for, and no error is raised.
        if (tharn.AbilitySlots.Any(other => other.Ability.TryGetValue(out var installed) && installed.Type == ability.Type)) return;

        slot.Install(ability, Analytics);
        Player.InvalidateTharnCache();
    }
}
