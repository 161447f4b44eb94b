using Engine;
using VX.IAP;

namespace VX.NativeServices;

/// <summary>
/// A store that takes no money. It asks the person at this machine, keeps each purchase in a file until the game has confirmed it, and
/// writes receipts that only a backend for tests accepts.
/// </summary>
/// <param name="file">The ledger; null to forget it with the process.</param>
/// <param name="shelf">What is for sale, by SKU; null for what is not.</param>
/// <param name="texts">Writes a text of the sheet by its key.</param>
public sealed class LocalStore(
    LocalBridge bridge, ISheet sheet, string? file, Func<string, NativeProduct?> shelf, Func<string, string> texts)
{
    public const string Name = "Test";

    private const int Cancelled = 1;
    private const int Away = 2;
    private const int Unavailable = 4;
    private const int AlreadyOwned = 7;

    private readonly List<PurchaseData> _ledger = JavaJson.Load<List<PurchaseData>>(file) ?? [];

    /// <summary>Paid for and not confirmed.</summary>
    public IReadOnlyList<PurchaseData> Ledger => _ledger;

    public void AddTo(LocalBridge target) => target.Add("com.velmora.purchases.BillingManager", _ =>
    {
        bridge.Send("BillingStatus", new StatusData { Status = "connecting" });
        bridge.Send("BillingStatus", new StatusData { Status = "connected" });
        return new JavaClass
        {
            { "queryInventory",
                arguments =>
                    Answer(arguments,
                        List((string)arguments[0]! == "subs" ? [] : ((JavaClass)arguments[1]!).Fields.Values.Cast<string>())) },
            { "initiatePurchase", arguments => Sell((string)arguments[0]!, (string?)arguments[1], arguments[^1]) },
            { "consumeAsync", Consume },
            { "acknowledgePurchase", Consume },
            { "queryPurchases", _ => ReportAll() },
            { "destroy", _ => { } },
        };
    });

    private void Answer<T>(object?[] arguments, T result) =>
        bridge.Answer(arguments[^1], new NativeCodeResult<T> { Success = true, Result = result });

    private InventoryData List(IEnumerable<string> skus) => new() { Products = [.. skus.Select(shelf).OfType<NativeProduct>()] };

    private async void Sell(string sku, string? payload, object? callback)
    {
        var (code, error) = (0, "");
        if (shelf(sku) is not { } product)
        {
            (code, error) = (Unavailable, "The store does not sell this.");
        }
        else if (_ledger.Exists(purchase => purchase.Sku == sku))
        {
            (code, error) = (AlreadyOwned, "This was bought already.");
        }
        else
        {
            var answer = await sheet.Ask(new SheetQuestion(
                product.Title, $"{product.Price}\n{texts("device.store.text")}", texts("device.store.buy"), texts("device.store.later"),
                texts("common.button.cancel")));
            if (answer.Button is not (0 or 1)) (code, error) = (Cancelled, "The player closed the store.");
            else if (!TryBook(sku, payload, isPaid: answer.Button == 0)) (code, error) = (Away, "The purchase can't be written down.");
        }

        bridge.Answer(callback, new NativeCodeResult<object> { Success = code == 0, Code = code, Error = error });
    }

    /// <summary>What will be paid later is, when the game starts next. False where nobody would remember the purchase by then.</summary>
    private bool TryBook(string sku, string? payload, bool isPaid)
    {
        var order = Guid.NewGuid().ToString();
        var purchase = new PurchaseData
        {
            Sku = sku, OrderId = order, Token = order, Payload = payload, Store = Name,
            OriginalJson = JavaJson.Write(new Dictionary<string, string> { ["orderId"] = order, ["productId"] = sku }),
        };
        _ledger.Add(purchase);
        if (!TrySave())
        {
            _ledger.Remove(purchase);
            return false;
        }

        Report([isPaid ? purchase : purchase with { PurchaseState = PurchaseData.Deferred }]);
        return true;
    }

    private void Consume(object?[] arguments)
    {
        _ledger.RemoveAll(purchase => purchase.Token == (string?)arguments[0]);
        // What stays in the file is reported once more, and the backend grants nothing twice.
        TrySave();
        Answer(arguments, "");
    }

    private void ReportAll()
    {
        if (_ledger.Count > 0) Report([.. _ledger]);
    }

    private void Report(IReadOnlyList<PurchaseData> purchases) =>
        bridge.Send("BillingStatus", new StatusData { Status = "purchase_updated", Purchases = purchases });

    private bool TrySave() => file is null || StoredFile.TryReplace(file, System.Text.Encoding.UTF8.GetBytes(JavaJson.Write(_ledger)));
}
