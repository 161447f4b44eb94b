/*
 * Covers the time between purchases: gets the store ready, matches its products with the catalog
 * and waits for something to buy or settle. Init moves on to refreshing once PurchaseService is
 * initialized; refreshing puts the matched list into the shared context and moves on to idle. Idle
 * leaves for pre-validation, for the pending purchases or back to refreshing. Starting the store
 * and matching both need a connected MetaData with a player snapshot, and until then the updates
 * just return. When refreshing times out or throws, it goes back to init, which begins with an
 * empty context.
 */
using System.Globalization;
using Client.Texts;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Purchases;

/// <summary>Brings up the device's store once it is known what the game sells.</summary>
public sealed class PurchaseModelInitState(PurchaseModelStateFactory factory, IPurchaseListenerAdapter purchaseListenerAdapter)
    : PurchaseModelBaseState(factory)
{
    /// <summary>
    /// Keeps later updates from starting the store again while its answer is awaited.
    /// CheckInitializing clears it if the service is still not initialized; should the first try be
    /// under way even then, PurchaseService.Initialize ignores the second.
    /// </summary>
    private bool _initializationStarted;

    public override PurchaseModelState State => PurchaseModelState.Init;

    /// <summary>A store that could not be reached gets another chance.</summary>
    public override void CheckInitializing() => _initializationStarted &= PurchaseService.IsInitialized;

    protected override void UpdateInternal(float deltaTime)
    {
        // The service outlives this state, so an init state made after a later failure can pass on
        // at once without a new store.
        if (PurchaseService.IsInitialized)
        {
            GoTo(Factory.CreateRefreshProductsState());
            return;
        }

        if (_initializationStarted || MetaData is not { State: MetaState.Connected, LatestPlayerSnapshot.Shop: { } shop }) return;
        _initializationStarted = true;
        // A SKU may occur more than once in this list; the service keeps one of each. Offers with
        // another kind of price are left out. Pre-validation looks in ActiveOffers instead, so an
        // offer the store knows can still be turned down there.
        purchaseListenerAdapter.Initialize(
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
    public PurchaseModelRefreshProductsState(PurchaseModelStateFactory factory) : base(factory) => ForceInterruptTimer = 20;

    public override PurchaseModelState State => PurchaseModelState.RefreshProducts;

    /// <summary>
    /// Comes about when there is no connection or no snapshot for too long, as the update then only
    /// returns.
    /// </summary>
    protected override void OnTimeout() => GoTo(Factory.CreateInitState());

    protected override void UpdateInternal(float deltaTime)
    {
        if (MetaData is not { State: MetaState.Connected, LatestPlayerSnapshot: { } player }) return;
        try
        {
            // Must be set before idle begins, which takes the DbId of pending purchases from it.
            Context.BankProductsData = GetBankProductsData(player.Shop.Products, PurchaseService.AvailableProducts);
            GoTo(Factory.CreateIdleState());
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            GoTo(Factory.CreateInitState());
        }
    }

    /// <summary>
    /// Products the store does not have are left out. One that it has but that is not valid stays,
    /// with 0 as its price. Equal UiOrder values keep the catalog's order.
    /// </summary>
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
public sealed class PurchaseModelIdleState(PurchaseModelStateFactory factory) : PurchaseModelBaseState(factory)
{
    /// <summary>
    /// Taken when the state is made. After a change of language the refresh leads to a new idle
    /// state with the new culture, so it happens once and not at every update.
    /// </summary>
    private readonly CultureInfo _pricesAreFor = LocalizationWrapper.CurrentCultureInfo;

    public override PurchaseModelState State => PurchaseModelState.Idle;

    /// <summary>
    /// Returns while the purchase is still under way; the caller follows it through the operation's
    /// State.
    /// </summary>
    public override IPurchaseOperation Buy(string id, string sku, string dbId)
    {
        var operation = new PurchaseOperation(id, sku, dbId);
        SendPurchaseFunnelData(operation, "01_buy");
        GoTo(Factory.CreatePreValidationState(operation));
        return operation;
    }

    public override IReadOnlyList<IPurchaseOperation> CheckPendingPurchases()
    {
        // Built as an array because the queue and the caller must share the same operations. A
        // lazy query would make new ones for each of them.
        PurchaseOperation[] operations =
        [
            .. PurchaseService.PendingProducts.Select(product => new PurchaseOperation(
                GetIdBySku(product.Sku) ?? "no_id_for_" + product.Sku, product.Sku,
                Context.BankProductsData.LastOrDefault(bank => bank.Sku == product.Sku)?.DbId)
            {
                Product = product,
            }),
        ];
        if (operations.Length > 0) GoTo(Factory.CreatePurchaseModelProcessPendingState(operations));
        return operations;
    }

    public override void ForceUpdateProducts() => GoTo(Factory.CreateRefreshProductsState());

    /// <summary>Prices are written as the player's language writes numbers, and he may have chosen another one.</summary>
    protected override void UpdateInternal(float deltaTime)
    {
        if (!_pricesAreFor.Equals(LocalizationWrapper.CurrentCultureInfo)) ForceUpdateProducts();
    }

    /// <summary>
    /// Null without a snapshot, or when neither a product nor an offer has the SKU; the pending
    /// purchase then gets an id made from its SKU.
    /// </summary>
    private string? GetIdBySku(string sku) => MetaData.LatestPlayerSnapshot?.Shop is not { } shop ? null
        : (shop.Products.FirstOrDefault(product => product.Sku == sku)?.Id
            ?? shop.Offers.FirstOrDefault(offer => offer.Price is DollarPrice price && price.Sku == sku)?.Id)?.Value;
}
