/*
 * Wraps the publisher's SDK behind one start-up step and relays its state to the ad mediation.
 * Initialize has to finish first: until then a login or a change of the sale opt-out is dropped
 * with an error in the log, and the opt-out reads as false. Once started, the opt-out goes on to
 * the mediation at start and again after each change made here. Payments take their own path, from
 * the store's receipt through ReadPurchase to the SDK.
 */
using System.Globalization;
using System.Text.Json;
using Client.Purchases;
using Tharn.Common.Logger;
using Tharn.Startup;
using VX.Ads;
using VX.IAP;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>Tells the publisher who plays and who pays, and the advertisements what may not be sold.</summary>
public sealed class OstrelService(IPublisherSdk sdk, IAdMediation mediation, bool isDebug)
{
    public bool Initialized { get; private set; }

    public bool ShouldShowCcpaButton
    {
        get
        {
            Log.Debug("[OstrelService] Start checking CCPA conditions");
            var shouldShow = sdk.ShouldShowCcpaButton;
            Log.Debug($"[OstrelService] Should show CCPA button {shouldShow}");
            return shouldShow;
        }
    }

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

    /// <summary>
    /// When the SDK's start throws, Initialized stays false and the exception reaches the caller. A
    /// caller that merely stops waiting, as with WaitAsync, does not stop the start, which may
    /// still complete later.
    /// </summary>
    public async Task Initialize(PublisherAccount account)
    {
        Log.Info("[OstrelService] OstrelService initializing");
        await sdk.Start(account, isDebug, static data => Log.Info("[OstrelService] Got server data " + data));
        // Must precede UpdateCcpa, which reads CcpaEnabled: with the flag still false that would
        // log an error and yield false whatever the SDK holds.
        Initialized = true;
        UpdateCcpa();
    }

    public void TrackLogin(string playerId)
    {
        if (CheckInitialized()) sdk.SetUserId(playerId);
    }

    /// <summary>A new player. The publisher counts him by the id that it has not seen before.</summary>
    public void TrackRegistration(string playerId) => TrackLogin(playerId);

    public void TrackPayment(IPurchaseProduct product)
    {
        if (ReadPurchase(product.Receipt) is not { } purchase)
        {
            Log.Error("[OstrelService] Invalid receipt data");
            return;
        }

        // The price goes out in millionths, so 4.99 is multiplied to 4,990,000; the invariant
        // culture keeps a decimal comma out of the text.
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
        Log.Info("purchaseData " + LaunchSettings.Preset.Mask(purchase.Data));
        Log.Info("signatureData " + LaunchSettings.Preset.Mask(purchase.Signature));
        sdk.TrackPurchase(description, purchase.Data, purchase.Signature);
    }

    /// <summary>For developers. The answer stands in the device's own log.</summary>
    public void TestIntegration() => sdk.CheckIntegration();

    /// <summary>Null for a receipt without the store's own record.</summary>
    internal static (string Data, string Signature)? ReadPurchase(string? receipt)
    {
        // The receipt is JSON whose "Payload" is a string holding JSON again, hence two parses. A
        // null receipt becomes empty text, which fails to parse and gives null, as does a missing
        // or non-text field. A "json" or "signature" that is JSON null gives an empty string
        // instead.
        try
        {
            using var whole = JsonDocument.Parse(receipt ?? "");
            using var payload = JsonDocument.Parse(whole.RootElement.GetProperty("Payload").GetString() ?? "");
            return (payload.RootElement.GetProperty("json").GetString() ?? "",
                payload.RootElement.GetProperty("signature").GetString() ?? "");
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
        var (isEnabled, hasButton) = (CcpaEnabled, ShouldShowCcpaButton);
        Log.Debug($"[OstrelService] CcpaStateUpdated; ShouldShowCCPAButton: {hasButton}; CCPAEnabled: {isEnabled}");
        // Without the button the mediation is told nothing, not even "false".
        if (!hasButton) return;
        var value = isEnabled ? "true" : "false";
        mediation.SetMetaData("do_not_sell", value);
        Log.Debug($"IS.setMetaData(\"do_not_sell\", {value});");
    }
}
