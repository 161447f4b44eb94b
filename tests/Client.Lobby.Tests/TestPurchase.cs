using System.Globalization;
using System.Text.Json;
using Client.Purchases;
using Session.Models;
using Tharn.Meta;
using IPurchase = Client.Purchases.IPurchase;

namespace Client.Lobby.Tests;

/// <summary>A store that takes no money, and whose purchases only a game for tests delivers.</summary>
internal sealed class TestPurchase(IMetaData metaData) : IPurchase
{
    private readonly List<Operation> _pending = [];
    private TharnPlayerSnapshot? _player;
    private List<Product> _products = [];

    public PurchaseModelState State { get; private set; } = PurchaseModelState.Idle;

    public IReadOnlyCollection<IPurchaseProduct> AvailableProducts
    {
        get
        {
            if (metaData.LatestPlayerSnapshot is not { } player || player == _player) return _products;
            _player = player;
            var shop = player.Shop;
            _products =
            [
                .. shop.Products.Select(product => new Product(product.Sku, product.DollarPrice)),
                .. shop.Offers.Select(offer => offer.Price).OfType<DollarPrice>()
                    .Select(price => new Product(price.Sku, price.DollarPriceString)),
                .. shop.PremiumBlueprints.Select(premium => new Product(premium.Sku, premium.DollarPrice)),
                .. shop.BattlepassSeasons.Select(season => new Product(season.Sku, season.DollarPrice)),
            ];
            return _products;
        }
    }

    public IReadOnlyList<BankProductData> BankProducts => metaData.LatestPlayerSnapshot is not { } player ? [] :
    [
        .. player.Shop.Products.OrderBy(product => product.UiOrder).Select(product => new BankProductData(
            product.Id.Value, product.Sku, product.BankDbId, product.UiOrder, new Product(product.Sku, product.DollarPrice).Price,
            product.DollarPrice,
            product.BaseAmount, product.BonusAmount, product.UiBonus, product.HasBonus, product.IsBestChoice, product.IsPopular)),
    ];

    private static string WriteReceipt(string transactionId, string sku) =>
        JsonSerializer.Serialize(new { Store = "Test", TransactionID = transactionId, Payload = sku });

    public IPurchaseOperation Buy(string id, string sku, string dbId)
    {
        var operation = new Operation(id, sku, dbId);
        if (State != PurchaseModelState.Idle)
            (operation.State, operation.Error) = (PurchaseOperationState.Error, PurchaseError.WrongPurchaseState);
        else Deliver(operation);
        return operation;
    }

    public IReadOnlyList<IPurchaseOperation> CheckPendingPurchases()
    {
        if (State != PurchaseModelState.Idle || metaData.State != MetaState.Connected || _pending.FirstOrDefault() is not { } first)
            return [];
        _pending.Remove(first);
        (first.State, first.Error) = (PurchaseOperationState.InProgress, default);
        Deliver(first);
        return [first];
    }

    public void ForceUpdateProducts()
    {
    }

    /// <summary>What the backend has not answered keeps its receipt, so that it is delivered once, however often it is sent.</summary>
    private async void Deliver(Operation operation)
    {
        State = PurchaseModelState.MetaProcessing;
        var response = await metaData.HandleReceipt(WriteReceipt(operation.TransactionID, operation.Sku));
        State = PurchaseModelState.Idle;
        if (!response.IsSuccess)
        {
            if (metaData.State != MetaState.Connected) _pending.Add(operation);
            (operation.Error, operation.State) = (PurchaseError.MetaServerError, PurchaseOperationState.Error);
            return;
        }

        var rewards = RewardParser.ParsePurchase(operation.Sku, response, metaData, out var isCompensation);
        if (rewards.Count > 0) operation.Content = new PurchaseOperationContent(isCompensation, rewards);
        operation.State = PurchaseOperationState.Success;
    }

    private sealed class Product(string sku, string dollarPrice) : IPurchaseProduct
    {
        public string Sku => sku;

        public string? TransactionId => null;

        public decimal Price { get; } = decimal.TryParse(dollarPrice.Split(' ')[0], CultureInfo.InvariantCulture, out var price)
            ? price
            : 0;

        public string Currency { get; } = dollarPrice.Split(' ')[^1];

        /// <summary>The catalog's price is shown.</summary>
        public bool IsValid => false;
    }

    private sealed class Operation(string id, string sku, string dbId) : IPurchaseOperation
    {
        public string TransactionID { get; } = Guid.NewGuid().ToString();

        public string Id => id;

        public string Sku => sku;

        public string DbId => dbId;

        public IPurchaseProduct? Product => null;

        public PurchaseOperationState State { get; set; }

        public PurchaseError Error { get; set; }

        public PurchaseOperationContent? Content { get; set; }
    }
}
