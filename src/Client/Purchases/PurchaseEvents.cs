using System.Globalization;
using Nexarch.Domain.Model.Purchases;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Purchases;

/// <summary>Tells the statistics of the store and of what was paid. No mistake in here ever stops a purchase.</summary>
public sealed class PurchaseEvents(IClientAnalytics analytics, IPrefsDataProvider preferences)
{
    private const string PreRegistrationSku = "pre_registration_reward";
    private const string Processor = "google_checkout";

    private readonly string _instanceId = Guid.NewGuid().ToString();

    public void SendInit(string step) => Send("store_init_funnel", new() { ["event_id"] = _instanceId, ["step"] = step });

    public void SendPendingPaymentReceived(PlatformPurchaseProduct product) => Send("pending_payment_received", Describe(product));

    public void SendPayment(PlatformPurchaseProduct product, TharnPlayerSnapshot player)
    {
        try
        {
            var isPreRegistration = product.Sku == PreRegistrationSku;
            var account = preferences.AccountData;
            var isFirst = account is { PaymentCount: 0 } && !isPreRegistration;
            if (account is not null && !isPreRegistration) account.PaymentCount++;
            var (type, id, content) = PaidGoods.Find(product.Sku, player);
            var payment = Describe(product);
            payment["hard_context"] = Write(player.Wallet.Hard);
            payment["soft_context"] = Write(player.Wallet.Soft);
            (payment["offer_type"], payment["offer_id"], payment["offer_content"]) = (type, id, content);
            payment["buys_count"] = Write(id.Length == 0 ? 0 : player.Profile.GetBuyCount(ProductId.ValueOf(id)));
            Send("payment", payment);
            if (isFirst) Send("npu", []);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private static Dictionary<string, string> Describe(PlatformPurchaseProduct product) => new()
    {
        ["transactionId"] = product.TransactionId ?? "", ["orderId"] = product.Sku, ["psUserSpentCurrencyAmount"] = Write(product.Price),
        ["psUserSpentCurrencyCode"] = product.Currency, ["processor"] = Processor,
    };

    private static string Write(decimal number) => number.ToString(CultureInfo.InvariantCulture);

    private void Send(string name, Dictionary<string, string> parameters)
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
