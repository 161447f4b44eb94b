/*
 * Reports store start-up, pending payments and finished payments to analytics. SendInit and
 * SendPendingPaymentReceived go through Send, while SendPayment has its own try block because it
 * also reads the account, raises its payment count and looks the product up with PaidGoods.
 * Exceptions caught in either place are logged and not passed on to the purchase code.
 */
using Client.Startup;
using Nexarch.Domain.Model.Purchases;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Purchases;

/// <summary>Tells the statistics of the store and of what was paid. No mistake in here ever stops a purchase.</summary>
public sealed class PurchaseEvents(IAnalyticsService analytics, IPrefsDataProvider preferences)
{
    public const string PreRegistrationSku = "pre_registration_reward";

    private const string Processor = "google_checkout";

    /// <summary>
    /// Made once per instance, so the start-up steps sent through it share one event id.
    /// </summary>
    private readonly string _instanceId = Guid.NewGuid().ToString();

    public void SendInit(string step) => Send("store_init_funnel", new() { ["event_id"] = _instanceId, ["step"] = step });

    public void SendPendingPaymentReceived(IPurchaseProduct product) => Send("pending_payment_received", Describe(product));

    public void SendPayment(IPurchaseProduct product, TharnPlayerSnapshot player)
    {
        Log.Info(
            $"Tracking payment with Transaction Id = {product.TransactionId}, Recipe = {PlatformPurchaseProduct.Mask(product.Receipt)}"
            + $", Price = {product.Price}, Currency = {product.Currency}");
        try
        {
            // The pre-registration reward neither raises the count nor uses up the first payment.
            var isPreRegistration = product.Sku == PreRegistrationSku;
            var account = preferences.AccountData;
            // Read before the count is raised in the next line; afterwards it would be 1 and no
            // payment would be the first. Without account data nothing counts as first.
            var isFirst = account is { PaymentCount: 0 } && !isPreRegistration;
            if (account is not null && !isPreRegistration) account.PaymentCount++;
            // An unknown SKU gives an empty id, and buys_count is then sent as 0 without asking
            // the profile.
            var (type, id, content) = PaidGoods.Find(product.Sku, player);
            analytics.SendPaymentEvent(Describe(product)!, new Dictionary<string, object?>
            {
                ["hard_context"] = player.Wallet.Hard, ["soft_context"] = player.Wallet.Soft,
                ["offer_type"] = type, ["offer_id"] = id, ["offer_content"] = content, ["processor"] = Processor,
                ["buys_count"] = id.Length == 0 ? 0 : player.Profile.GetBuyCount(ProductId.ValueOf(id)),
            });
            // Who pays for the first time is of interest to those who advertise the game.
            if (isFirst) analytics.SendMarketingEvent("npu", OstrelService.ReadPurchase(product.Receipt) is not null);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>
    /// Shared by the pending and the finished payment, so both carry the same keys; a missing
    /// transaction id is sent as empty text.
    /// </summary>
    private static Dictionary<string, object> Describe(IPurchaseProduct product) => new()
    {
        ["transactionId"] = product.TransactionId ?? "", ["orderId"] = product.Sku, ["psUserSpentCurrencyAmount"] = product.Price,
        ["psUserSpentCurrencyCode"] = product.Currency, ["processor"] = Processor,
    };

    private void Send(string name, Dictionary<string, object> parameters)
    {
        try
        {
            analytics.SendEvent(name, parameters, flush: true);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
