namespace Tharn.Meta;

/// <summary>What an operation tells analytics, in the game's words. Without a transaction, the operation's own one counts.</summary>
public interface ITharnAnalytics
{
    TharnAnalyticsAction TrackPlayerEvent(string name);

    /// <summary>An event that is about no player.</summary>
    TharnAnalyticsAction TrackEvent(string name);

    TharnAnalyticsAction TrackIncome(Resource resource, TharnAnalyticsTransaction? transaction = null);

    TharnAnalyticsAction TrackOutcome(Resource resource, TharnAnalyticsTransaction? transaction = null);

    /// <param name="properties">Sees every action, and may add to it.</param>
    void TrackOutcome(
        IEnumerable<Resource> resources, Action<TharnAnalyticsAction>? properties = null, TharnAnalyticsTransaction? transaction = null);

    /// <param name="properties">Sees every action, and may add to it.</param>
    void TrackExchange(
        IEnumerable<Resource> outcomes, Resource income, Action<TharnAnalyticsAction>? properties = null,
        TharnAnalyticsTransaction? transaction = null);

    /// <summary>A change of equipment.</summary>
    TharnAnalyticsAction TrackAction(string action, ActionObject @object, Option<ActionThing> oldThing, Option<ActionThing> newThing);
}
