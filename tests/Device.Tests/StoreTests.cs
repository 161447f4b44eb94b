/*
 * Checks the purchase service against a local store and against prepared status messages. Open
 * starts a service, with a handler that puts each purchase into _purchases and returns _answer,
 * and waits for the start to be reported. The tests then buy, confirm or route a status and
 * compare both what the game heard and what the store was asked.
 */
using VX.IAP;
using VX.NativeServices;

namespace Device.Tests;

public sealed class StoreTests() : DeviceFixture(0, 2)
{
    private readonly List<PurchaseResponse> _purchases = [];
    /// <summary>
    /// What the game's handler returns: Pending leaves the confirmation to the game, Complete lets
    /// the service confirm at once.
    /// </summary>
    private PurchaseResult _answer = PurchaseResult.Pending;

    [Fact]
    public void AStoreIsAskedInChunksAndForgetsAPurchaseOnceItIsConfirmed()
    {
        using var store = Open(Enumerable.Range(0, 120).Select(number => $"sku{number}"));
        // The record is cut at each query, and the additions to the list before it are counted:
        // 120 products make chunks of 50, 50 and 20. The piece behind the last query belongs to no
        // chunk and is dropped.
        Assert.Equal([50, 50, 20],
            string.Join('\n', Calls.Calls).Split("queryInventory")[..^1].Select(chunk => chunk.Split("ArrayList.add").Length - 1));
        Assert.Equal("BillingManager.queryPurchases()", Calls.Calls[^1]);
        // The local store gives the amount in millionths: 1,990,000 becomes 1.99.
        Assert.Equal(1.99m, store.GetProduct("sku7")!.Metadata.LocalizedPrice);

        store.Buy("sku7", null);
        Until(() => _purchases.Count == 1);
        var bought = _purchases[0];
        Assert.Equal("BillingManager.initiatePurchase(sku7, null, callback)", Calls.Calls[^1]);
        Assert.StartsWith("""{"Store":"Test","Country":null,"TransactionID":""", bought.Receipt);

        PurchaseSimpleResponse? confirmed = null;
        // A consumable is confirmed by consuming it, and its transaction id serves as the token.
        store.ConfirmPendingPurchase(bought, response => confirmed = response, ProductType.Consumable);
        Until(() => confirmed is not null);
        Assert.Equal($"BillingManager.consumeAsync({bought.TransactionId}, callback)", Calls.Calls[^1]);

        store.Buy("sku7", null);
        Until(() => _purchases.Count == 2);
        Assert.Equal(PurchaseFailureReason.UserCancelled, _purchases[1].PurchaseFailureReason);
    }

    [Fact]
    public void AStoreThatCouldNotBeReachedCanBeTriedAnew()
    {
        // The first service is disposed before the second starts, and the second has no products
        // to ask for; it must still come up.
        Open(["sku1"]).Dispose();
        using var again = Open([]);
        Assert.True(again.IsInitialized);
    }

    [Fact]
    public void AStoreThatIsAwaySaysWhyAndCountsAsTried()
    {
        // This class reports itself as disconnected as soon as it is made. The service then counts
        // as initialized although the start failed, and its message joins code and text to "#3.
        // Away".
        Bridge.Add("com.velmora.purchases.BillingManager", _ =>
        {
            Bridge.Send("BillingStatus", new StatusData { Status = "disconnected", Code = 3, Message = "Away" });
            return new JavaClass { { "destroy", _ => { } } };
        });
        using var service = new NativeIAPService(Services);
        PurchaseSimpleResponse? started = null;
        service.Initialize(new Dictionary<string, ProductType>(), _ => PurchaseResult.Pending, response => started = response);
        Until(() => started is not null);
        Assert.Equal((true, "#3. Away", PurchaseFailureReason.StoreUnavailable),
            (service.IsInitialized, started!.Error?.Message, started.PurchaseFailureReason));
    }

    /// <summary>With what the game hears of it, and the token that the store gets back when all is done at once.</summary>
    [Theory]
    [InlineData("""{"sku":"a","orderId":"1","token":"t"}""", 0, "a Unknown 0", "consumeAsync(t, callback)")]
    [InlineData("""{"sku":"a","orderId":"1","token":"t","originalJson":"{}"}""", 0, "a Unknown 0", "consumeAsync(t, callback)")]
    [InlineData("""{"sku":"a","token":"t"}""", 0, "a Unknown 0", null)]
    [InlineData("""{"sku":"a","orderId":"1","purchaseState":4}""", 0, "a PaymentDeferred 1002", null)]
    [InlineData("""{"sku":"a","orderId":"1","purchaseState":0}""", 0, null, null)]
    [InlineData("""{"sku":"a","orderId":"1","isAcknowledged":true}""", 0, null, null)]
    [InlineData("""{"sku":"a"}""", 8, "a Unknown 8", null)]
    [InlineData("", 1, " UserCancelled 1", null)]
    public void EachReportOfTheStoreIsHeardOnce(string purchase, int code, string? heard, string? confirmed)
    {
        using var store = Open([]);
        // Set after the start, so that the report below is answered with Complete and a
        // confirmation can follow at once.
        _answer = PurchaseResult.Complete;
        var before = Calls.Calls.Count;
        // The status goes straight to the router. A purchase without an order id is heard but not
        // confirmed, state 4 is heard as deferred, and state 0 or an acknowledged purchase is not
        // heard. A failure without a purchase is still heard, with an empty product.
        Services.Messages.RouteMessage("BillingStatus", $$"""{"status":"purchase_updated","code":{{code}},"purchases":[{{purchase}}]}""");
        // SingleOrDefault throws on a second entry, so this also proves that nothing is heard
        // twice.
        Assert.Equal(heard, _purchases.Select(one => $"{one.ProductSku} {one.PurchaseFailureReason} {one.ErrorCode}").SingleOrDefault());
        Assert.Equal(confirmed is null ? null : "BillingManager." + confirmed, Calls.Calls.Skip(before).SingleOrDefault());
    }

    private NativeIAPService Open(IEnumerable<string> skus)
    {
        // The local store is added only while no call is recorded, so a second Open within a test
        // meets the same store again. Whoever calls Open disposes the service.
        if (Calls.Calls.Count == 0)
        {
            new LocalStore(Bridge, Sheet, null,
                sku => new NativeProduct { Sku = sku, Amount = 1_990_000, Price = "$1.99", Currency = "USD" }, key => key).AddTo(Bridge);
        }
        var service = new NativeIAPService(Services);
        PurchaseSimpleResponse? started = null;
        service.Initialize(
            skus.ToDictionary(sku => sku, _ => ProductType.Consumable),
            purchase =>
            {
                _purchases.Add(purchase);
                return _answer;
            },
            response => started = response);
        Until(() => started is not null);
        Assert.True(started!.Success, started.Error?.ToString());
        return service;
    }
}
