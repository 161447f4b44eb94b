/*
 * Checks what a purchase reports outward: a payment to the attribution service, and a player's
 * first payment to marketing. Both depend on the receipt, a JSON text whose payload is JSON once
 * more, hence the escaped quotes.
 */
using Client.Analytics;
using Client.Purchases;
using Engine;
using Session.Analytics;
using Session.Tests;
using VX.NativeServices;

namespace Client.Tests.Purchases;

public sealed class PaymentAttributionTests
{
    private const string Receipt = """{ "Payload": "{ \"json\": \"{}\", \"signature\": \"signed\" }" }""";

    [Theory]
    [InlineData("amber_100", Receipt, "appsflyer purchase transaction_id=t1 price=4.99 currency=EUR")]
    [InlineData("amber_100", "torn", null)]
    [InlineData("pre_registration_reward", Receipt, null)]
    public void OnlyWhatWasPaidForAndCanBeProvenCounts(string sku, string receipt, string? told)
    {
        using var log = EngineLog.Record();
        // Stays null when nothing is sent, as for a receipt that can't be read or for the
        // pre-registration reward, whose receipt is good.
        string? heard = null;
        var sdk = new LocalAttribution((service, name, properties) =>
            heard = string.Join(' ', [service, name, .. properties.Select(one => $"{one.Key}={one.Value}")]));
        new PaymentAttribution(sdk, "key").TrackPayment(
            new PlatformPurchaseProduct(sku) { TransactionId = "t1", Price = 4.99m, Currency = "EUR", Receipt = receipt });
        Assert.Equal(told, heard);
    }

    [Theory]
    [InlineData(Receipt, true)]
    [InlineData("torn", false)]
    public void AFirstPaymentIsProvenByItsReceipt(string receipt, bool isProven)
    {
        using var service = new TestService();
        using var player = new TestPlayer(service.Link);
        // The payment below is sent with the player's snapshot, so it must have arrived first.
        player.Until(() => player.Meta.LatestPlayerSnapshot is not null);
        var told = new List<(string, bool)>();
        var events = new PurchaseEvents(
            new AnalyticsService { Marketing = [(name, proven) => told.Add((name, proven))] }, player.Session.Preferences);
        var product = new PlatformPurchaseProduct("amber_100") { Receipt = receipt, Currency = "EUR" };
        // Sent twice but told once, since only the first payment counts. A torn receipt doesn't
        // silence the event; it is told as not proven.
        for (var times = 0; times < 2; times++) events.SendPayment(product, player.Meta.LatestPlayerSnapshot!);
        Assert.Equal([("npu", isProven)], told);
    }
}
