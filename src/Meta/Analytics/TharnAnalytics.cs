/*
 * Turns what a handler does into analytics actions that share one event id. Events are made by
 * TrackPlayerEvent or TrackEvent and pass through Stamp, which sets that id; income, outcome and
 * exchange all end in TrackResourceMovement, which adds the resource, the transaction and the
 * balances. Actions are already tracked when they are returned or handed to a callback, so callers
 * add further properties to the same action. AttachPlayerProperties goes around Stamp and gets no
 * event id.
 */
using Nexarch.Domain.Analytics;

namespace Tharn.Meta;

/// <summary>Stamps all that one handler tells analytics with its event id, its transaction and the balances before it.</summary>
/// <param name="transaction">Holds for all actions that name none.</param>
/// <param name="purchase">The store purchase that the operation fulfils, if it does.</param>
public sealed class TharnAnalytics(
    IAnalytics analytics,
    TharnAnalyticsTransaction transaction,
    IPremium premium,
    TharnPlayerSnapshotOnStart playerOnStart,
    string eventId,
    IPurchase? purchase = null) : ITharnAnalytics
{
    private const string Unknown = "(unknown)";

    public TharnAnalyticsAction TrackPlayerEvent(string name) => Stamp(analytics.TrackPlayerEvent(name));

    public TharnAnalyticsAction TrackEvent(string name) => Stamp(analytics.TrackEvent(name));

    /// <summary>Its properties stay with the player.</summary>
    public IAnalyticsAction AttachPlayerProperties() => analytics.AttachProperties();

    public TharnAnalyticsAction TrackIncome(Resource resource, TharnAnalyticsTransaction? transaction = null) =>
        TrackResourceMovement(resource, "income", transaction);

    public TharnAnalyticsAction TrackOutcome(Resource resource, TharnAnalyticsTransaction? transaction = null) =>
        TrackResourceMovement(resource, "outcome", transaction);

    /// <summary>
    /// Tracks one action per resource and runs the callback on each of them. An empty sequence
    /// tracks nothing and leaves the callback uncalled.
    /// </summary>
    public void TrackOutcome(
        IEnumerable<Resource> resources, Action<TharnAnalyticsAction>? properties = null, TharnAnalyticsTransaction? transaction = null)
    {
        foreach (var resource in resources)
        {
            var action = TrackOutcome(resource, transaction);
            properties?.Invoke(action);
        }
    }

    /// <summary>
    /// Outcomes are tracked before the income, and the callback sees them all: two outcomes and an
    /// income make three actions and three calls. Both sides use the same transaction, so their
    /// transaction_id matches.
    /// </summary>
    public void TrackExchange(
        IEnumerable<Resource> outcomes,
        Resource income,
        Action<TharnAnalyticsAction>? properties = null,
        TharnAnalyticsTransaction? transaction = null)
    {
        TrackOutcome(outcomes, properties, transaction);
        var action = TrackIncome(income, transaction);
        properties?.Invoke(action);
    }

    public TharnAnalyticsAction TrackAction(
        string action, ActionObject @object, Option<ActionThing> oldThing, Option<ActionThing> newThing)
    {
        var tracked = TrackPlayerEvent("unit_action");
        tracked.Properties.Set("action", action).Set("object_id", @object.Id.Value);
        // An empty option leaves its properties out. An old thing with an id sets old_item and
        // old_item_id; one without an id sets old_item alone.
        oldThing.Just(thing => Name("old_item", thing));
        newThing.Just(thing => Name("new_item", thing));
        return tracked;

        void Name(string property, ActionThing thing)
        {
            tracked.Properties.Set(property, thing.Name);
            thing.Id.Just(id => tracked.Properties.Set($"{property}_id", id.Value));
        }
    }

    private TharnAnalyticsAction TrackResourceMovement(Resource resource, string movement, TharnAnalyticsTransaction? own)
    {
        var used = own ?? transaction;
        // A transaction without an id takes the event id, even if it replaces a default
        // transaction that has one. The id of a store purchase, where there is one, goes before
        // both.
        var transactionId = used.Id.GetOrElse(eventId);
        var action = TrackPlayerEvent("resource_movement");
        // The two balances come from the snapshot and stay the same for all movements of the
        // operation, while premium is asked at each call.
        var properties = action.Properties
            .Set("resource_type", resource.Type)
            .Set("resource", resource.Name)
            .Set("resource_amount", resource.Amount)
            .Set("movement", movement)
            .Set("transaction_type", used.Type)
            .Set("transaction", used.Name)
            .Set("transaction_id", purchase?.Id?.Value ?? transactionId)
            .Set("hard_context", playerOnStart.Hard)
            .Set("soft_context", playerOnStart.Soft)
            .Set("premium_active", premium.IsActive);
        resource.Source.Just(source => properties.Set("resource_source", source));
        resource.ContentId.Just(id => properties.Set("content_id", id.Value));
        // Without a purchase neither property is set; with one, a missing part is reported as
        // unknown.
        if (purchase is not null)
        {
            properties
                .Set("purchase_product_id", purchase.ProductId?.Value ?? Unknown)
                .Set("purchase_platform", purchase.Platform?.Value ?? Unknown);
        }

        return action;
    }

    private TharnAnalyticsAction Stamp(IAnalyticsAction action)
    {
        // The result of Set is dropped, so this relies on Set changing the action's own
        // properties.
        action.Properties.Set("event_id", eventId);
        return new TharnAnalyticsAction(action);
    }
}

/// <summary>What a player had when the operation began.</summary>
public readonly record struct TharnPlayerSnapshotOnStart(int Hard, int Soft);
