using Session.Models;

namespace Client.Purchases;

/// <summary>A step of one purchase, for the statistics.</summary>
/// <param name="EventId">Joins the steps of this purchase.</param>
/// <param name="Result">Empty while it goes on.</param>
/// <param name="Id">The product or offer of the catalog.</param>
public sealed record PurchaseFunnelData(string EventId, string Step, string Result, string Id, string Sku, string TransactionId);

public static class PurchaseFunnelExtensions
{
    /// <param name="isPending">It was paid for in an earlier run of the game.</param>
    public static void SendPurchaseFunnelEvent(this IAnalyticsService analyticsService, PurchaseFunnelData data, bool isPending) =>
        analyticsService.SendEvent(
            isPending ? "pending_payment_funnel_tech" : "payment_funnel_tech",
            new Dictionary<string, string>
            {
                ["event_id"] = data.EventId, ["transactionId"] = data.TransactionId, ["step"] = data.Step,
                ["result"] = data.Result, ["offer_id"] = data.Id, ["sku"] = data.Sku,
            },
            flush: true);
}
