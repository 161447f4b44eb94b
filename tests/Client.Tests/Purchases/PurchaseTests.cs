/*
 * Takes purchases from the button to the delivered goods, against a test service and a local
 * store, and checks the error, the wallet and the store's ledger. Each test makes a Shopper from
 * the service, the installation's preferences, the ledger's path and the presses on the store's
 * sheet, in order. Service, preferences and ledger outlive a Shopper, so disposing of one and
 * making another on the same three plays a game that was closed and started again.
 * CheckThatGoodsArrive is the second half of such tests.
 */
using Client.Purchases;
using Client.Texts;
using Engine;
using Session.Preferences;
using Session.Tests;

namespace Client.Tests.Purchases;

public sealed class PurchaseTests : IDisposable
{
    private const int Buys = 0;
    private const int PaysLater = 1;
    private const int Cancels = 2;

    private readonly StoredPreferences _installation = new();
    private readonly TemporaryFolder _folder = new();

    /// <summary>
    /// The path stays the same throughout a test, so a second Shopper opens the ledger that the
    /// first one left.
    /// </summary>
    private string Ledger => _folder["purchases.json"];

    public void Dispose()
    {
        // The localization is static: what PricesFollowTheLanguage puts there would otherwise stay
        // for the tests after it.
        LocalizationWrapper.Localization = null;
        _folder.Dispose();
    }

    [Fact]
    public void APlayerGetsWhatHeBuysAndNothingThatHeCancels()
    {
        using var service = new TestService();
        using var shopper = new Shopper(service, _installation, Ledger, Cancels, Buys, Buys);
        var before = shopper.Amber;

        Assert.Equal(PurchaseError.UserCancelled, shopper.BuyToTheEnd().Error);
        Assert.Equal(before, shopper.Amber);

        // Read before anything is bought, as the sum below needs both numbers of that moment: the
        // first purchase brings FullAmount, the second only Amount.
        var first = shopper.Pack;
        Assert.Equal(PurchaseOperationState.Success, shopper.BuyToTheEnd().State);
        Assert.Equal(PurchaseOperationState.Success, shopper.BuyToTheEnd().State);
        Assert.Equal((before + first.FullAmount + first.Amount, 0), (shopper.Amber, shopper.Unconfirmed));
    }

    [Fact]
    public void StatisticsFollowEachPurchaseAndTellWhoPaysForTheFirstTime()
    {
        string[] paid =
        [
            "01_buy", "02_pre_validation", "03_store_request", "04_store_response", "05_meta_request", "06_meta_response", "1.99 USD",
            "07_store_confirm success",
        ];
        using var service = new TestService();
        using var shopper = new Shopper(service, _installation, Ledger, Cancels, Buys, Buys);
        for (var times = 0; times < 3; times++) shopper.BuyToTheEnd();
        // The first success is heard ahead of the first buy. The cancelled run ends with its store
        // response. The first paid run has npu between payment and confirmation, the second has
        // not: paid[..^1] is the seven entries up to "1.99 USD", paid[^1] the confirmation.
        Assert.Equal(
            [
                "success", "01_buy", "02_pre_validation", "03_store_request", "04_store_response error_UserCancelled",
                .. paid[..^1], "npu", paid[^1], .. paid,
            ],
            shopper.Steps);
    }

    [Theory]
    [InlineData(PurchaseModelState.MetaProcessing)]
    [InlineData(PurchaseModelState.PendingPurchaseConfirmation)]
    public void WhoseGameIsKilledAfterThePaymentGetsTheGoodsOnce(PurchaseModelState killedIn)
    {
        using var service = new TestService();
        int expected;
        using (var killed = new Shopper(service, _installation, Ledger, Buys))
        {
            expected = killed.Amber + killed.Pack.FullAmount;
            killed.Buy();
            // Until looks at the state before each update, so the game stops just as it enters
            // killedIn, with the payment in the ledger and not yet confirmed.
            killed.Until(() => killed.Purchases.State == killedIn);
            Assert.Equal(1, killed.Unconfirmed);
        }

        // expected counts the pack's FullAmount once, so goods that never come and goods that come
        // twice both fail.
        CheckThatGoodsArrive(service, expected);
    }

    [Fact]
    public void WhatIsPaidLaterArrivesWithTheNextStart()
    {
        using var service = new TestService();
        int expected;
        using (var shopper = new Shopper(service, _installation, Ledger, PaysLater))
        {
            expected = shopper.Amber + shopper.Pack.FullAmount;
            Assert.Equal(PurchaseError.PaymentDeferred, shopper.BuyToTheEnd().Error);
            // The same sum as before the purchase: amber handed out before the payment, or a
            // FullAmount that had dropped as after a first purchase, would shift it.
            Assert.Equal(expected, shopper.Amber + shopper.Pack.FullAmount);
        }

        CheckThatGoodsArrive(service, expected);
    }

    [Fact]
    public void ABackendThatIsDownForAWhileOnlyDelaysTheGoods()
    {
        using var service = new TestService(isRemote: true);
        using var shopper = new Shopper(service, _installation, Ledger, Buys);
        var expected = shopper.Amber + shopper.Pack.FullAmount;
        var operation = shopper.Buy();
        // The service goes down only when the goods are being asked for, so the payment is made
        // and its entry stays in the ledger.
        shopper.Until(() => shopper.Purchases.State == PurchaseModelState.MetaProcessing);
        service.Stop();
        // ToTheEnd would not do here, as it waits for Idle too; the failure has to be seen while
        // the service is down, and Idle is awaited once it is back.
        shopper.Until(() => operation.State != PurchaseOperationState.InProgress);
        Assert.Equal((PurchaseError.MetaServerError, 1), (operation.Error, shopper.Unconfirmed));

        service.Start();
        shopper.Until(() => shopper.Purchases.State == PurchaseModelState.Idle);
        Assert.Equal(PurchaseOperationState.Success, shopper.ToTheEnd(Assert.Single(shopper.Purchases.CheckPendingPurchases())).State);
        Assert.Equal((expected, 0), (shopper.Amber, shopper.Unconfirmed));
    }

    [Fact]
    public void ARefusalIsToldAsOneAndBlocksNothing()
    {
        using var service = new TestService(takesReceipts: false);
        using var shopper = new Shopper(service, _installation, Ledger, Buys, Buys);
        // ToList takes the two packs out first, since the purchases in the loop update the model
        // that owns the list.
        foreach (var pack in shopper.Purchases.BankProducts.Take(2).ToList())
        {
            Assert.Equal(PurchaseError.Refused, shopper.ToTheEnd(shopper.Purchases.Buy(pack.Id, pack.Sku, pack.DbId)).Error);
            // A refusal closes the operation for good: were it still pending, it would be offered
            // again at each start.
            Assert.Empty(shopper.Purchases.CheckPendingPurchases());
        }

        // He may have paid for it: the store sells it no second time, and nothing of it is still to be paid.
        Assert.Equal("store.error.undelivered", shopper.BuyToTheEnd().ExplainFailure().Text);
    }

    [Fact]
    public void WhatTheStoreHasNoNameForIsNotSoldAndBlocksNothing()
    {
        using var service = new TestService();
        // Adds a premium item with an empty sku. Buying it must end in pre-validation, which
        // leaves the one scripted press for the ordinary pack bought afterwards.
        service.Restart("news_of_the_day", "none", new ItemBlueprint(
            ItemBlueprintId.ValueOf("nameless"), "nameless", [Tag.ValueOf("premium")],
            new ReadonlyBundle(new Dictionary<BundlePath, BundleValue> { ["sku"] = "", ["duration"] = "1d", ["rarity"] = "Rare" }, copyOnWrite: false),
            new Prices([])));
        using var shopper = new Shopper(service, _installation, Ledger, Buys);
        Assert.Equal(PurchaseError.PreValidationError, shopper.ToTheEnd(shopper.Purchases.Buy("nameless", "", "")).Error);
        Assert.Equal(PurchaseOperationState.Success, shopper.BuyToTheEnd().State);
    }

    /// <summary>It would be forgotten with the game, and he would have paid for nothing.</summary>
    [Fact]
    public void WhatAFullDiskCantKeepIsNotSold()
    {
        // "full" is made a file, so no ledger can be written at a path beneath it; to the store
        // this is like a disk that takes nothing more.
        File.WriteAllText(_folder["full"], "");
        using var service = new TestService();
        using var shopper = new Shopper(service, _installation, _folder["full/purchases.json"], Buys);
        Assert.Equal((PurchaseError.PurchasingUnavailable, 0), (shopper.BuyToTheEnd().Error, shopper.Unconfirmed));
    }

    [Fact]
    public void PricesFollowTheLanguage()
    {
        var settings = new ContentLibrary(new TypeCatalog(typeof(Localization).Assembly), FolderSource.FindAbove("content"))
            .Load<LocalizationSettings>(LocalizationSettings.FileName);
        using var service = new TestService();
        using var shopper = new Shopper(service, _installation, Ledger);
        LocalizationWrapper.Localization = new Localization(
            settings, new TextTable("key,names,English,German\nx,,x,x\n"), PrefsDataProvider.InMemory().CommonData, "English");
        // Until updates the model between two looks, which gives the products time to take up the
        // language. The same price reads "1.99 USD" in English and "1,99 USD" in German.
        shopper.Until(() => shopper.Pack.PriceString == "1.99 USD");
        LocalizationWrapper.SetLanguage("German");
        shopper.Until(() => shopper.Pack.PriceString == "1,99 USD");
    }

    /// <summary>
    /// Starts the game again on the same ledger, with no presses scripted, since the payment was
    /// made or promised before. Exactly one purchase has to be pending; once it is run to its end
    /// the wallet must hold expected and the ledger nothing.
    /// </summary>
    private void CheckThatGoodsArrive(TestService service, int expected)
    {
        using var shopper = new Shopper(service, _installation, Ledger);
        IReadOnlyList<IPurchaseOperation> pending = [];
        // Each look stores its list in pending, so the operation handled below is the one that
        // ended the wait.
        shopper.Until(() => (pending = shopper.Purchases.CheckPendingPurchases()).Count > 0);
        Assert.Equal(PurchaseOperationState.Success, shopper.ToTheEnd(Assert.Single(pending)).State);
        Assert.Equal((expected, 0), (shopper.Amber, shopper.Unconfirmed));
    }
}
