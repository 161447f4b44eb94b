/*
 * Lets code that needs analytics run for a bot: each call builds a fresh action and returns it
 * without keeping or sending it. BotBuilder puts it beneath a TharnAnalytics, which sets
 * properties on these actions as on any other, so they must be real objects and not null.
 */
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model.Players;

namespace Tharn.Meta;

/// <summary>Takes what a bot tells analytics, and nobody ever hears of it.</summary>
internal sealed class AnalyticsStub : IAnalytics
{
    /// <summary>
    /// One id stands for all bots, since the actions go nowhere.
    /// </summary>
    private static readonly PlayerId Nobody = new("stub");

    public IAnalyticsAction AttachProperties() => new AttachProperties(Nobody);

    public IAnalyticsAction TrackPlayerEvent(string name) => new TrackAnalyticsEventAction(Option.Some(Nobody), name);

    /// <summary>
    /// The default option is empty, so this event belongs to no player, unlike the one above.
    /// </summary>
    public IAnalyticsAction TrackEvent(string name) => new TrackAnalyticsEventAction(default, name);

    public IAnalyticsAction AttachEntityAttributes(string entityName, string entityValue) =>
        new AttachEntityAttributes(entityName, entityValue);

    public IResourceMovementAnalyticsAction CreateResourceMovement(string transactionType) =>
        CreateResourceMovement(new ResourceMovementTransaction(transactionType));

    public IResourceMovementAnalyticsAction CreateResourceMovement(string transactionType, string transaction) =>
        CreateResourceMovement(new ResourceMovementTransaction(transactionType, transaction));

    public IResourceMovementAnalyticsAction CreateResourceMovement(string transactionType, string transaction, string transactionId) =>
        CreateResourceMovement(new ResourceMovementTransaction(transactionType, transaction, transactionId));

    /// <summary>
    /// The other overloads end here. The amounts are an empty dictionary.
    /// </summary>
    public IResourceMovementAnalyticsAction CreateResourceMovement(ResourceMovementTransaction transaction) => new ResourceMovement(
        Nobody, "stub", transaction, new Dictionary<Currency, ResourceMovement.MoneyAmount>(), TharnCurrency.Hard, TharnCurrency.Soft);
}
