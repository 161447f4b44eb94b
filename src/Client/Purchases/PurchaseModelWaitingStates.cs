using System.Globalization;
using Client.Texts;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Purchases;

/// <summary>Brings up the device's store once it is known what the game sells.</summary>
public sealed class PurchaseModelInitState(PurchaseContext context) : PurchaseModelBaseState(context)
{
    private bool _initializationStarted;

    public override PurchaseModelState State => PurchaseModelState.Init;

    public override void OnEnter() => Context.BankProductsData = [];

    /// <summary>A store that could not be reached gets another chance.</summary>
    public override void CheckInitializing() => _initializationStarted &= Context.Service.IsInitialized;

    protected override void OnUpdate()
    {
        if (Context.Service.IsInitialized)
        {
            GoTo(new PurchaseModelRefreshProductsState(Context));
            return;
        }

        if (_initializationStarted || Context.MetaData is not { State: MetaState.Connected, LatestPlayerSnapshot.Shop: { } shop }) return;
        _initializationStarted = true;
        Context.Service.Initialize(
        [
            .. shop.Products.Select(product => product.Sku),
            .. shop.Offers.Select(offer => offer.Price).OfType<DollarPrice>().Select(price => price.Sku),
            .. shop.PremiumBlueprints.Select(premium => premium.Sku),
            .. shop.BattlepassSeasons.Select(season => season.Sku),
        ]);
    }
}

/// <summary>Matches what the catalog sells with what the device's store has.</summary>
public sealed class PurchaseModelRefreshProductsState : PurchaseModelBaseState
{
    public PurchaseModelRefreshProductsState(PurchaseContext context) : base(context) => ForceInterruptTimer = 20;

    public override PurchaseModelState State => PurchaseModelState.RefreshProducts;

    protected override void OnTimeout() => GoTo(new PurchaseModelInitState(Context));

    protected override void OnUpdate()
    {
        if (Context.MetaData is not { State: MetaState.Connected, LatestPlayerSnapshot: { } player }) return;
        try
        {
            Context.BankProductsData = GetBankProductsData(player.Shop.Products, Context.Service.AvailableProducts);
            GoTo(new PurchaseModelIdleState(Context));
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            GoTo(new PurchaseModelInitState(Context));
        }
    }

    private static List<BankProductData> GetBankProductsData(
        IEnumerable<Product> metaProducts, IReadOnlyCollection<IPurchaseProduct> purchaseProducts) =>
    [
        .. from product in metaProducts
           let sold = purchaseProducts.FirstOrDefault(one => one.Sku == product.Sku)
           where sold is not null
           orderby product.UiOrder
           select new BankProductData(
               product.Id.Value, product.Sku, product.BankDbId, product.UiOrder, sold.IsValid ? sold.Price : 0,
               sold.GetPrice(product.DollarPrice).Text,
               product.BaseAmount, product.BonusAmount, product.UiBonus, product.HasBonus, product.IsBestChoice, product.IsPopular),
    ];
}

/// <summary>Waits for the player.</summary>
public sealed class PurchaseModelIdleState(PurchaseContext context) : PurchaseModelBaseState(context)
{
    private readonly CultureInfo _pricesAreFor = LocalizationWrapper.CurrentCultureInfo;

    public override PurchaseModelState State => PurchaseModelState.Idle;

    public override PurchaseOperation Buy(string id, string sku, string dbId)
    {
        var operation = new PurchaseOperation(id, sku, dbId);
        SendPurchaseFunnelData(operation, "01_buy");
        GoTo(new PurchaseModelPreValidationState(Context, operation));
        return operation;
    }

    public override IReadOnlyList<PurchaseOperation> CheckPendingPurchases()
    {
        PurchaseOperation[] operations =
        [
            .. Context.Service.PendingProducts.Select(product => new PurchaseOperation(
                GetIdBySku(product.Sku) ?? "no_id_for_" + product.Sku, product.Sku,
                Context.BankProductsData.LastOrDefault(bank => bank.Sku == product.Sku)?.DbId)
            {
                Product = product,
            }),
        ];
        if (operations.Length > 0) GoTo(new PurchaseModelProcessPendingState(Context, operations));
        return operations;
    }

    public override void ForceUpdateProducts() => GoTo(new PurchaseModelRefreshProductsState(Context));

    /// <summary>Prices are written as the player's language writes numbers, and he may have chosen another one.</summary>
    protected override void OnUpdate()
    {
        if (!_pricesAreFor.Equals(LocalizationWrapper.CurrentCultureInfo)) ForceUpdateProducts();
    }

    private string? GetIdBySku(string sku) => Context.MetaData.LatestPlayerSnapshot?.Shop is not { } shop ? null
        : (shop.Products.FirstOrDefault(product => product.Sku == sku)?.Id
            ?? shop.Offers.FirstOrDefault(offer => offer.Price is DollarPrice price && price.Sku == sku)?.Id)?.Value;
}
