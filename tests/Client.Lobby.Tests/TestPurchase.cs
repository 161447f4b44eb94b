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
    private readonly List<IPurchaseOperation> _pending = [];
    private TharnPlayerSnapshot? _player;
    private List<IPurchaseProduct> _products = [];
    private (TharnPlayerSnapshot? Player, List<BankProductData> Products) _bank = (null, []);

    public PurchaseModelState State { get; private set; } = PurchaseModelState.Idle;

    /// <summary>How each purchase ends before anything is paid. Null for those that are paid.</summary>
    public PurchaseError? Failure { get; set; }

    /// <summary>For so long it lists what it listed before.</summary>
    public bool IsSlow { get; set; }

    /// <summary>What the player was asked to pay, in order.</summary>
    public List<string> Charged { get; } = [];

    public IReadOnlyCollection<IPurchaseProduct> AvailableProducts
    {
        get
        {
            if (metaData.LatestPlayerSnapshot is not { } player || player == _player) return _products;
            _player = player;
            var shop = player.Shop;
            _products =
            [
                .. shop.Products.Select(product => Describe(product.Sku, product.DollarPrice)),
                .. shop.Offers.Select(offer => offer.Price).OfType<DollarPrice>()
                    .Select(price => Describe(price.Sku, price.DollarPriceString)),
                .. shop.PremiumBlueprints.Select(premium => Describe(premium.Sku, premium.DollarPrice)),
                .. shop.BattlepassSeasons.Select(season => Describe(season.Sku, season.DollarPrice)),
            ];
            return _products;
        }
    }

    public IReadOnlyList<BankProductData> BankProducts
    {
        get
        {
            if (!IsSlow && metaData.LatestPlayerSnapshot is { } player && player != _bank.Player) _bank = (player, ListBank(player));
            return _bank.Products;
        }
    }

    private static List<BankProductData> ListBank(TharnPlayerSnapshot player) =>
    [
        .. from product in player.Shop.Products
           where product.Sku != ""
           orderby product.UiOrder
           select new BankProductData(
               product.Id.Value, product.Sku, product.BankDbId, product.UiOrder, Describe(product.Sku, product.DollarPrice).Price,
               product.DollarPrice,
               product.BaseAmount, product.BonusAmount, product.UiBonus, product.HasBonus, product.IsBestChoice, product.IsPopular),
    ];

    private static string WriteReceipt(string transactionId, string sku) =>
        JsonSerializer.Serialize(new { Store = "Test", TransactionID = transactionId, Payload = sku });

    public IPurchaseOperation Buy(string id, string sku, string dbId)
    {
        var operation = new PurchaseOperation(id, sku, dbId);
        Charged.AddRange(
            AvailableProducts.Where(product => product.Sku == sku).Select(static product => $"{product.Price} {product.Currency}"));
        if (State != PurchaseModelState.Idle) operation.Fail(PurchaseError.WrongPurchaseState);
        else if (Failure is { } failure) operation.Fail(failure);
        else if (sku == "") operation.Fail(PurchaseError.PreValidationError);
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
    private async void Deliver(IPurchaseOperation operation)
    {
        State = PurchaseModelState.MetaProcessing;
        var response = await metaData.HandleReceipt(WriteReceipt(operation.OperationId, operation.Sku));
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

    /// <summary>The catalog's price is shown.</summary>
    private static PlatformPurchaseProduct Describe(string sku, string dollarPrice) => new(sku)
    {
        Price = decimal.TryParse(dollarPrice.Split(' ')[0], CultureInfo.InvariantCulture, out var price) ? price : 0,
        Currency = dollarPrice.Split(' ')[^1],
    };
}
