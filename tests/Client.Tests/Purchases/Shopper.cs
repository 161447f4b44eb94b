/*
 * Joins a signed-in TestPlayer, a LocalStore and a PurchaseModel so that tests can buy from start
 * to finish. Calls go from the model through PurchaseService and NativeIAPService to the
 * JniDispatcher and over the LocalBridge to the store, whose sheet is answered by the scripted
 * buttons. Buy only begins an operation; Until updates the model and so brings it forward.
 */
using Client.Purchases;
using Client.Testing;
using Engine;
using Session.Analytics;
using Session.Tests;
using VX.IAP;
using VX.NativeServices;

namespace Client.Tests.Purchases;

/// <summary>A signed-in player who buys at a store on this machine. Disposed of in the middle, he is one whose game was killed.</summary>
internal sealed class Shopper : IDisposable
{
    private readonly TestPlayer _player;
    private readonly LocalBridge _bridge;
    private readonly JniDispatcher _device;
    private readonly LocalStore _store;

    /// <param name="ledger">The store's file.</param>
    /// <param name="buttons">What he presses on the store's sheet, in turn.</param>
    public Shopper(TestService service, StoredPreferences installation, string ledger, params int[] buttons)
    {
        _player = new TestPlayer(service.Link, installation);
        _bridge = new LocalBridge(Runtime.Current.MainThread);
        _store = new LocalStore(_bridge, new ScriptedSheet(buttons), ledger, Find, key => key);
        _store.AddTo(_bridge);
        _device = new JniDispatcher(_bridge);
        // An event is noted as its step, or its name where it has none, and its result; Trim takes
        // off the blank that a missing result leaves.
        var analytics = new AnalyticsService((name, properties) =>
            Steps.Add($"{properties.GetValueOrDefault("step") ?? name} {properties.GetValueOrDefault("result")}".Trim()))
        {
            Pay = (payment, _) => Steps.Add($"{payment["psUserSpentCurrencyAmount"]} {payment["psUserSpentCurrencyCode"]}"),
        };
        var seller = new PurchaseService(analytics, _player.Session.Preferences, () => new NativeIAPService(_device));
        Purchases = new PurchaseModel(new PurchaseModelStateFactory(seller, seller, analytics));
        // Tests can buy at once, as the model is idle when the constructor returns. What
        // statistics heard until then is already in Steps.
        Until(() => Purchases.State == PurchaseModelState.Idle);

        // Knows every sku, at one price. Amount is in millionths: 1,990,000 for 1.99.
        NativeProduct Find(string sku) => new() { Sku = sku, Price = "$1.99", Amount = 1_990_000, Currency = "USD", Title = sku };
    }

    public PurchaseModel Purchases { get; }

    /// <summary>What statistics hear, in its order.</summary>
    public List<string> Steps { get; } = [];

    public int Amber => _player.Meta.LatestPlayerSnapshot!.Wallet.Hard;

    public int Unconfirmed => _store.Ledger.Count;

    /// <summary>The smallest pack of amber.</summary>
    public BankProductData Pack => Purchases.BankProducts.First(product => product.Sku.StartsWith("amber"));

    public IPurchaseOperation Buy() => Purchases.Buy(Pack.Id, Pack.Sku, Pack.DbId);

    public IPurchaseOperation BuyToTheEnd() => ToTheEnd(Buy());

    public IPurchaseOperation ToTheEnd(IPurchaseOperation operation)
    {
        // An operation can have its result while the model is still busy, so both are awaited and
        // the next purchase starts from Idle.
        Until(() => operation.State != PurchaseOperationState.InProgress && Purchases.State == PurchaseModelState.Idle);
        return operation;
    }

    public void Until(Func<bool> isDone) => _player.Until(() =>
    {
        // Looked at before the update, so the model stays in the state that ended the wait.
        if (isDone()) return true;
        Purchases.Update(_player.Meta, 0.005f);
        return false;
    });

    public void Dispose()
    {
        // The dispatcher goes before the bridge it was made with, and the player last.
        _device.Dispose();
        _bridge.Dispose();
        _player.Dispose();
    }
}
