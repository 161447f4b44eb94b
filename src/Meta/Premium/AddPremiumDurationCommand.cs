using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>An operator gives a player premium.</summary>
public sealed record AddPremiumDurationCommand(int Days) : IAdminPanelCommand;

internal sealed class AddPremiumDurationCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<AddPremiumDurationCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("admin_panel");

    public void Handle(ICommandContext context, AddPremiumDurationCommand command)
    {
        var days = Ensure.Positive(command.Days, nameof(command.Days));
        Ensure.That(days <= (DateTimeOffset.MaxValue - Player.Premium.FindStart(Now)).Days, "The calendar ends before so many days are over.");
        Player.Premium.AddCustomDuration(Now, TimeSpan.FromDays(days), Analytics);
    }
}
