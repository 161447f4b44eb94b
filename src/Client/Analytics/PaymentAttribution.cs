using System.Globalization;
using Client.Purchases;
using Client.Startup;
using Tharn.Common.Logger;
using VX.NativeServices;

namespace Client.Analytics;

/// <summary>Tells those who have brought the player what he pays. A mistake in here never stops a purchase.</summary>
/// <param name="storePublicKey">By which the store's signature is checked.</param>
public sealed class PaymentAttribution(IInstallAttribution sdk, string storePublicKey)
{
    public void TrackPayment(IPurchaseProduct product)
    {
        // Nobody has paid for a gift.
        if (product.Sku == PurchaseEvents.PreRegistrationSku) return;
        try
        {
            var (data, signature) = OstrelService.ReadPurchase(product.Receipt)
                ?? throw new InvalidDataException("The purchase has no record of the store.");
            sdk.ValidateAndSendInAppPurchase(
                storePublicKey, signature, data, product.Price.ToString(CultureInfo.InvariantCulture), product.Currency,
                new Dictionary<string, string> { ["transaction_id"] = product.TransactionId ?? "" });
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
