using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Notes that the marketing service heard of a milestone.</summary>
public sealed record SendMarketingAnalyticCommand(string EventName) : ICommand;

public static partial class Command
{
    public static ICommand SendMarketingAnalytic(string eventName) => new SendMarketingAnalyticCommand(eventName);
}

internal sealed class SendMarketingAnalyticCommandHandler : TharnCommandHandler<SendMarketingAnalyticCommand>
{
    protected override void Execute(SendMarketingAnalyticCommand command) =>
        Profile.Attributes.Set(MarketingAnalyticsDamageEvent.PathOf(command.EventName), true);
}
