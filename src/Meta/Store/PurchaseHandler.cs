/*
 * Handles the two ends of a store payment. A purchase is delivered by Shop.TryBuy inside
 * PurchaseNotes.Note, which writes the gains to the transaction's attributes; a refund later reads
 * those same attributes to take the gains back.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Delivers what a player has paid for in a platform's store.</summary>
internal sealed class PurchaseHandler : TharnCommandHandlerWithAnalytics, IPurchaseHandler
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("purchase");

    public void Handle(IPurchaseContext context, IPurchase purchase, IReadonlyBundle extraPayload)
    {
        LinkAnalyticsToPurchase(purchase);
        // Note compares the player before and after the callback, so delivery has to happen inside
        // it. An unknown product throws there, and nothing below is counted.
        var (id, dollarPrice) = PurchaseNotes.Note(Player, Catalog, Now, context.TransactionAttributes, () =>
            Shop.TryBuy(Now, purchase.ProductId, Analytics, context.TransactionAttributes, out var id, out var dollarPrice)
                ? (id, dollarPrice)
                : throw new PurchaseVerificationException($"Unknown productId: {purchase.ProductId}"));
        // Must follow delivery: Product.HasBonus reads this count, and raising it earlier would
        // cost the first purchase its bonus. The key is the catalog id that TryBuy gave, not the
        // SKU.
        Profile.IncrementBuyCount(ProductId.ValueOf(id!));
        Profile.Payments.AddPayment(dollarPrice, Now);
        QuestCounters.Add(QuestCounters.PaymentCounterName, 1);
    }
}

/// <summary>Takes back what a purchase gave, when the store gave the money back.</summary>
internal sealed class RefundHandler : TharnCommandHandlerWithAnalytics, IRefundHandler
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("refund");

    public void Handle(IRefundContext context, IRefund refund)
    {
        LinkAnalyticsToPurchase(refund.Purchase);
        // Needs the attributes of the purchase's transaction, for that is where Note wrote.
        PurchaseNotes.TakeBack(Player, refund.PurchaseTransactionAttributes, Analytics);
    }
}
