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
    /// <summary>Notes only milestones that there are: what clients make up must not fill the profile.</summary>
    protected override void Execute(SendMarketingAnalyticCommand command)
    {
        if (Catalog.MarketingAnalyticsConfig.Events.Any(milestone => milestone.EventName.EqualsIgnoreCase(command.EventName)))
            Profile.Attributes.Set(MarketingAnalyticsDamageEvent.PathOf(command.EventName), true);
    }
}
