using Nexarch.Domain.Analytics;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>
/// Base of the handlers and hooks that tell analytics what a player gained and paid. A subclass adds the interface it serves.
/// </summary>
public abstract class TharnCommandHandlerWithAnalytics : TharnHandlerBase, IInitWith<IAnalytics>
{
    /// <summary>Where hooks find the transaction of the command that they follow.</summary>
    protected const string AnalyticsTransactionTypeKey = "analytics_transaction_type";

    private IAnalytics _systemAnalytics = null!;
    private TharnAnalytics? _analytics;
    private string? _customEventId;
    private bool _resetAnalyticsCurrencyContext;
    private IPurchase? _purchase;

    /// <summary>What the handler's events are filed under; asked for when analytics are first used.</summary>
    protected abstract TharnAnalyticsTransaction AnalyticsTransaction { get; }

    protected TharnAnalytics Analytics => _analytics ??= CreateAnalytics();

    protected Premium Premium => new(Player.Premium, Now);

    public void InitWith(IAnalytics model) => _systemAnalytics = model;

    /// <summary>The player had nothing before: he is being created.</summary>
    protected void ResetAnalyticsCurrencyContext() => _resetAnalyticsCurrencyContext = true;

    /// <summary>Files the events under an id that the client knows.</summary>
    protected void LinkAnalyticsToEventWithId(string eventId)
    {
        EnsureNotUsed(nameof(LinkAnalyticsToEventWithId));
        _customEventId = Ensure.NotBlank(eventId, nameof(eventId));
    }

    protected void LinkAnalyticsToPurchase(IPurchase purchase)
    {
        EnsureNotUsed(nameof(LinkAnalyticsToPurchase));
        _purchase = purchase;
    }

    private void EnsureNotUsed(string operation)
    {
        if (_analytics is not null)
        {
            throw new NexarchException(
                "Analytics already created. You can't link after that. "
                + $"Use {nameof(TharnCommandHandlerWithAnalytics)}.{operation} before any analytics tracking.");
        }
    }

    private TharnAnalytics CreateAnalytics()
    {
        var transaction = AnalyticsTransaction;
        if (this is not (IBeforeCommandExecuteHook or IAfterCommandExecuteHook
            or IAfterItemAddedToInventoryHook or ICustomThingAddsToInventoryHook))
        {
            Current.Data.Set(AnalyticsTransactionTypeKey, transaction);
        }

        return new TharnAnalytics(
            _systemAnalytics,
            transaction,
            Premium,
            _resetAnalyticsCurrencyContext ? default : PlayerSnapshotOnStart,
            _customEventId ?? Guid.NewGuid().ToString("N"),
            _purchase);
    }
}
