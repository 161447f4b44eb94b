using System.Globalization;
using System.Text.Json;
using Client.Purchases;
using Tharn.Common.Logger;
using VX.Ads;
using VX.IAP;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>Tells the publisher who plays and who pays, and the advertisements what may not be sold.</summary>
public sealed class OstrelService(IPublisherSdk sdk, IAdMediation mediation, bool isDebug)
{
    public bool Initialized { get; private set; }

    public bool ShouldShowCcpaButton => sdk.ShouldShowCcpaButton;

    /// <summary>The player's data must not be sold.</summary>
    public bool CcpaEnabled
    {
        get => CheckInitialized() && sdk.IsNotSharing;
        set
        {
            if (!CheckInitialized()) return;
            sdk.IsNotSharing = value;
            UpdateCcpa();
        }
    }

    public async Task Initialize(PublisherAccount account)
    {
        Log.Info("[OstrelService] OstrelService initializing");
        await sdk.Start(account, isDebug);
        Initialized = true;
        UpdateCcpa();
    }

    public void TrackLogin(string playerId)
    {
        if (CheckInitialized()) sdk.SetUserId(playerId);
    }

    public void TrackPayment(PlatformPurchaseProduct product)
    {
        if (ReadPurchase(product.Receipt) is not { } purchase)
        {
            Log.Error("[OstrelService] Invalid receipt data");
            return;
        }

        var description = JavaJson.Write(new Dictionary<string, string>
        {
            ["productId"] = product.StoreSpecificId,
            ["type"] = product.Type switch
            {
                ProductType.Consumable => "cons",
                ProductType.NonConsumable => "noncons",
                ProductType.Subscription => "subs",
                _ => "",
            },
            ["title"] = product.Title,
            ["description"] = product.Description,
            ["price"] = product.PriceString,
            ["price_amount_micros"] = (product.Price * 1_000_000).ToString(CultureInfo.InvariantCulture),
            ["price_currency_code"] = product.Currency,
        });
        sdk.TrackPurchase(description, purchase.Data, purchase.Signature);
    }

    /// <summary>Null for a receipt without the store's own record.</summary>
    internal static (string Data, string Signature)? ReadPurchase(string? receipt)
    {
        try
        {
            using var whole = JsonDocument.Parse(receipt ?? "");
            using var payload = JsonDocument.Parse(whole.RootElement.GetProperty("Payload").GetString() ?? "");
            return (payload.RootElement.GetProperty("json").GetString() ?? "", payload.RootElement.GetProperty("signature").GetString() ?? "");
        }
        catch (Exception exception) when (exception is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            return null;
        }
    }

    private bool CheckInitialized()
    {
        if (!Initialized) Log.Error("[OstrelService] OstrelService is not initialized");
        return Initialized;
    }

    private void UpdateCcpa()
    {
        if (ShouldShowCcpaButton) mediation.SetMetaData("do_not_sell", CcpaEnabled ? "true" : "false");
    }
}
