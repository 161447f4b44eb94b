using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Buys a creature its next level.</summary>
/// <param name="AnalyticsEventId">Null, or what the client files its own events about this under.</param>
public sealed record UpgradeTharnCommand(int TharnId, string? AnalyticsEventId) : ICommand;

public static partial class Command
{
    public static ICommand UpgradeTharn(int tharnId, string? analyticsEventId) => new UpgradeTharnCommand(tharnId, analyticsEventId);
}

internal sealed class UpgradeTharnCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<UpgradeTharnCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("upgrade_tharn");

    public void Handle(ICommandContext context, UpgradeTharnCommand command)
    {
        if (!string.IsNullOrWhiteSpace(command.AnalyticsEventId)) LinkAnalyticsToEventWithId(command.AnalyticsEventId);

        Inventory.GetTharn(ItemId.ValueOf(command.TharnId)).Upgrade(Wallet, Analytics);
    }
}
