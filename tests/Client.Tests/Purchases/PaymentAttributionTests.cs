using Client.Analytics;
using Client.Purchases;
using Engine;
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
        string? heard = null;
        var sdk = new LocalAttribution((service, name, properties) =>
            heard = string.Join(' ', [service, name, .. properties.Select(one => $"{one.Key}={one.Value}")]));
        new PaymentAttribution(sdk, "key").TrackPayment(
            new PlatformPurchaseProduct(sku) { TransactionId = "t1", Price = 4.99m, Currency = "EUR", Receipt = receipt });
        Assert.Equal(told, heard);
    }
}
