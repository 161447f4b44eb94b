using Nexarch.Common;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Domain.Analytics;

/// <summary>Base of the actions: keeps the properties.</summary>
public abstract class AnalyticsActionBase : IAnalyticsAction
{
    private readonly Dictionary<string, object> _properties = [];

    protected AnalyticsActionBase(Option<PlayerId> playerId) => PlayerId = playerId;

    /// <summary>The player that the action is about, if it is about one.</summary>
    public Option<PlayerId> PlayerId { get; }

    public AnalyticsActionCustomProperties Properties => new(_properties);

    public abstract void Accept(IAnalyticsActionVisitor visitor);
}

/// <summary>A named event.</summary>
public sealed class TrackAnalyticsEventAction(Option<PlayerId> playerId, string eventName) : AnalyticsActionBase(playerId)
{
    public string EventName { get; } = eventName;

    public override void Accept(IAnalyticsActionVisitor visitor) => visitor.Visit(this);
}

/// <summary>Properties that stay with the player.</summary>
public sealed class AttachProperties(PlayerId playerId) : AnalyticsActionBase(Option.Some(playerId))
{
    public override void Accept(IAnalyticsActionVisitor visitor) => visitor.Visit(this);
}

/// <summary>Properties that stay with something other than a player.</summary>
public sealed class AttachEntityAttributes(string entityName, string entityValue) : AnalyticsActionBase(default)
{
    public string EntityName { get; } = entityName;

    public string EntityValue { get; } = entityValue;

    public override void Accept(IAnalyticsActionVisitor visitor) => visitor.Visit(this);
}
