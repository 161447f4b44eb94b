using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>An operator gives a player premium.</summary>
public sealed record AddPremiumDurationCommand(int Days) : IAdminPanelCommand;

internal sealed class AddPremiumDurationCommandHandler : TharnCommandHandler<AddPremiumDurationCommand>
{
    protected override void Execute(AddPremiumDurationCommand command) =>
        Player.Premium.Add(Now, TimeSpan.FromDays(Ensure.Positive(command.Days, nameof(command.Days))));
}
