using Client.Purchases;
using Client.Startup;
using Client.Testing;
using Engine;
using VX.IAP;
using VX.NativeServices;

namespace Client.Tests;

public sealed class OstrelServiceTests
{
    [Fact]
    public async Task ThePublisherHearsWhoPlaysAndPaysAndTheAdsWhatMustNotBeSold()
    {
        using var log = EngineLog.Record();
        var heard = new List<string>();
        var sheet = new ScriptedSheet();
        var ads = new LocalAds(sheet, key => key);
        var sdk = new LocalConsent(
            sheet, new StoredPreferences(), DeviceQuestions.Purposes, key => key,
            (_, name, properties) => heard.Add($"{name} {properties.Values.Single()}"));
        var service = new OstrelService(sdk, ads, isDebug: false);
        service.TrackLogin("7");
        service.CcpaEnabled = true;
        Assert.Equal((false, 0, 0), (sdk.IsNotSharing, heard.Count, ads.Choices.Count));

        await service.Initialize(new PublisherAccount("", "", null, false));
        Assert.Equal("false", ads.Choices["do_not_sell"]);
        service.CcpaEnabled = true;
        Assert.Equal((true, "true"), (sdk.IsNotSharing, ads.Choices["do_not_sell"]));

        service.TrackRegistration("7");
        var pass = new PlatformPurchaseProduct("pass")
        {
            StoreSpecificId = "pass", Type = ProductType.Subscription, Price = 9.99m,
            Currency = "EUR"
        };
        service.TrackPayment(pass with { Receipt = "no record" });
        service.TrackPayment(pass with { Receipt = """{ "Payload": "{ \"json\": \"{}\", \"signature\": \"sealed\" }" }""" });
        Assert.Equal(
            [
                "user 7",
                """
                purchase {"productId":"pass","type":"subs","title":"","description":"","price":"","price_amount_micros":"9990000.00","price_currency_code":"EUR"}
                """,
            ],
            heard);
    }
}
