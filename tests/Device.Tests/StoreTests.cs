using VX.IAP;
using VX.NativeServices;

namespace Device.Tests;

public sealed class StoreTests() : DeviceFixture(0, 2)
{
    private readonly List<PurchaseResponse> _purchases = [];

    [Fact]
    public void AStoreIsAskedInChunksAndForgetsAPurchaseOnceItIsConfirmed()
    {
        using var store = Open(Enumerable.Range(0, 120).Select(number => $"sku{number}"));
        Assert.Equal([50, 50, 20], string.Join('\n', Calls.Calls).Split("queryInventory")[..^1].Select(chunk => chunk.Split("ArrayList.add").Length - 1));
        Assert.Equal("BillingManager.queryPurchases()", Calls.Calls[^1]);
        Assert.Equal(1.99m, store.GetProduct("sku7")!.Metadata.LocalizedPrice);

        store.Buy("sku7", null);
        Until(() => _purchases.Count == 1);
        var bought = _purchases[0];
        Assert.Equal("BillingManager.initiatePurchase(sku7, null, callback)", Calls.Calls[^1]);
        Assert.StartsWith("""{"Store":"Test","Country":null,"TransactionID":""", bought.Receipt);

        PurchaseSimpleResponse? confirmed = null;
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
        Open(["sku1"]).Dispose();
        using var again = Open([]);
        Assert.True(again.IsInitialized);
    }

    private NativeIAPService Open(IEnumerable<string> skus)
    {
        if (Calls.Calls.Count == 0)
            new LocalStore(Bridge, Sheet, null, sku => new NativeProduct { Sku = sku, Amount = 1_990_000, Price = "$1.99", Currency = "USD" }, key => key).AddTo(Bridge);
        var service = new NativeIAPService(Services);
        PurchaseSimpleResponse? started = null;
        service.Initialize(
            skus.ToDictionary(sku => sku, _ => ProductType.Consumable),
            purchase =>
            {
                _purchases.Add(purchase);
                return PurchaseResult.Pending;
            },
            response => started = response);
        Until(() => started is not null);
        Assert.True(started!.Success, started.Error?.ToString());
        return service;
    }
}
