/*
 * Carries a request to put a creature into a numbered drop team slot: the factory checks the slot
 * number, and the handler turns the raw id into an ItemId and hands both to DropTeam.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Takes a creature into the drop team.</summary>
public sealed record InstallTharnToDropTeamCommand(int SlotNumber, int TharnItemId) : ICommand;

public static partial class Command
{
    public static ICommand InstallTharnToDropTeam(int slotNumber, int tharnId) => new InstallTharnToDropTeamCommand(
        Ensure.Positive(slotNumber, nameof(slotNumber), "Slot number should be greater then zero."), tharnId);
}

internal sealed class InstallTharnToDropTeamCommandHandler : TharnCommandHandler<InstallTharnToDropTeamCommand>
{
    protected override void Execute(InstallTharnToDropTeamCommand command) =>
        DropTeam.InstallTharnToSlot(command.SlotNumber, ItemId.ValueOf(command.TharnItemId));
}
