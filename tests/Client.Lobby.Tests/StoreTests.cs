using Client.Purchases;
using Client.Screens;
using Client.Testing;
using Client.VideoAds;
using Client.View;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Sandbox;
using Session.Models;
using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

/// <summary>Buying, as it goes and as it may go wrong.</summary>
public sealed class StoreTests : IDisposable
{
    private readonly WatchedVideos _videos = new();
    private readonly Shopping _lobby;

    public StoreTests()
    {
        _lobby = new Shopping(_videos);
        _lobby.Meta.Pay(100, "hard");
        _lobby.Frame(() => _lobby.State.Get<StoreUpdater>().ShowStore(StoreTab.Bank, ""));
    }

    private IStoreWindow Store => _lobby.Get<IStoreWindow>();

    private TharnWallet Wallet => _lobby.Meta.LatestPlayerSnapshot!.Wallet;

    public void Dispose() => _lobby.Dispose();

    [Fact]
    public void APurchaseWhoseAnswerIsLostIsDeliveredOnce()
    {
        var before = Wallet.Hard;
        _lobby.Meta.LosesAnswer = true;
        _lobby.Frame(() => Store.Purchase.Set("hard_pack", "Pack.Hard", "", StoreTab.Bank));
        _lobby.Frame();
        Assert.False(_lobby.IsWaiting);

        _lobby.Meta.Reconnect();
        _lobby.Frame(_lobby.State.Get<PurchaseUpdater>().CheckPendingPurchases);
        _lobby.Frame();
        Assert.Equal(before + 120, Wallet.Hard);
        Assert.False(_lobby.IsWaiting);
    }

    /// <summary>The backend answers in small letters.</summary>
    [Fact]
    public void WhatWasBoughtIsShownWhateverTheLettersOfItsSku()
    {
        var delivery = new Transaction(PlayerDataVersion.Initial, PlayerDataVersion.Initial, default, [], ReadonlyBundle.Empty);
        var response = new MetaResponse(_lobby.Meta.LatestPlayerSnapshot)
        {
            PurchaseTransactions = [new PurchaseTransaction(new PurchaseId("1"), ProductId.ValueOf("Premium.Week"), delivery)],
        };
        Assert.IsType<PremiumRewardContent>(Assert.Single(RewardParser.ParsePurchase("Premium.Week", response, _lobby.Meta, out _)));
    }

    [Theory]
    [InlineData(PurchaseError.PaymentDeclined, true)]
    [InlineData(PurchaseError.UserCancelled, false)]
    public void WhoHasChangedHisMindIsNotToldThatItFailed(PurchaseError end, bool isTold)
    {
        _lobby.Shop.Failure = end;
        _lobby.Frame(() => Store.Purchase.Set("hard_pack", "Pack.Hard", "", StoreTab.Bank));
        _lobby.Frame();
        Assert.Equal((isTold, false), (_lobby.Get<ICommonDialog>().IsShown, _lobby.IsWaiting));
    }

    [Fact]
    public void ABonusIsPromisedNoMoreOnceAPurchaseHasUsedItUp()
    {
        Assert.Equal(120, ReadPromise());
        _lobby.Shop.IsSlow = true;
        _lobby.Frame(() => Store.Purchase.Set("hard_pack", "Pack.Hard", "", StoreTab.Bank));
        for (var frame = 0; frame < 3; frame++) _lobby.Frame();
        _lobby.Shop.IsSlow = false;
        _lobby.Frame();
        Assert.Equal(100, ReadPromise());

        int ReadPromise() => ((StoreView)_lobby.Told<IStoreWindow>(nameof(IStoreWindow.Initialize))![0]!)
            .BankProducts.Single(static product => product.Id == "hard_pack").FullAmount;
    }

    /// <summary>Each order is pressed twice, and its answer comes late or never.</summary>
    [Theory]
    [InlineData("offer", false, 30)]
    [InlineData("offer", true, 0)]
    [InlineData("find", false, 20)]
    [InlineData("find", true, 0)]
    public void WhatIsPressedTwiceIsPaidOnceAndNoSpinnerStays(string thing, bool isCut, int price)
    {
        var before = Wallet.Hard;
        var answer = _lobby.Meta.Delay = new TaskCompletionSource();
        void Press()
        {
            if (thing == "offer") Store.HardOfferBuy.Set("hard_offer");
            else _lobby.Get<IStoreRandomPopup>().BuySlot.Set(0);
        }

        _lobby.Frame(Press);
        _lobby.Frame(Press);
        Assert.True(_lobby.IsWaiting);
        Assert.Single(_lobby.Meta.Sent);

        _lobby.Meta.IsCut = isCut;
        answer.SetResult();
        _lobby.Frame();
        Assert.False(_lobby.IsWaiting);
        Assert.Equal(before - price, Wallet.Hard);
        Assert.Equal(!isCut, _lobby.Get<IRewardPopup>().IsShown);
        Assert.Equal(isCut ? "store.error.noanswer" : null, _lobby.Told<ICommonDialog>(nameof(ICommonDialog.SetData))?[2]);
    }

    [Fact]
    public void AnOfferForTwoVideosPaysAfterTheSecond()
    {
        var before = Wallet.Soft;
        for (var video = 1; video <= 2; video++)
        {
            _lobby.Frame(() => Store.WatchAd.Set("video_offer"));
            Assert.True(_lobby.IsWaiting);
            _videos.Shown!.State = VideoAdShowState.Success;
            _lobby.Frame();
            Assert.False(_lobby.IsWaiting);
            Assert.Equal(video == 1 ? before : before + 500, Wallet.Soft);
        }

        _lobby.Frame();
        Assert.True(_lobby.Get<IRewardPopup>().IsShown);
    }

    /// <summary>The creature room marks it until the player has looked at it.</summary>
    [Theory]
    [InlineData("hard_offer", "tharn", "beta")]
    [InlineData("hard_offer", "ability", "roar/alpha")]
    [InlineData("video_offer", "weapon_detail", "long_barrel")]
    public void WhatAnOfferBringsIsNewHoweverItWasPaid(string offer, string category, string thing)
    {
        using var lobby = new Shopping(_videos, catalog: CreatureRoomContent.Create()
            .With("long_barrel", ("tharn", "alpha")).Content("find", "find_1", category, thing)
            .With("video_offer", ("AdPrice", 1)).With(offer, ("Content", "find")));
        lobby.Meta.Pay(30, "hard");
        lobby.Frame(() => lobby.State.Get<StoreUpdater>().ShowStore(StoreTab.Bank, ""));
        var store = lobby.Get<IStoreWindow>();
        lobby.Frame(() => (offer == "video_offer" ? store.WatchAd : store.HardOfferBuy).Set(offer));
        _videos.Shown?.State = VideoAdShowState.Success;
        lobby.Frame();

        var (news, items) = (lobby.State.Get<INotifyHelper>(), lobby.Meta.LatestPlayerSnapshot!.Inventory.BackedInventory.FindAllItems());
        Assert.Contains(items, item => category == "tharn"
            ? news.NewTharnData.ContainsTharn(new ContentId(item.Id.Value, thing))
            : news.NewEquipmentData.ContainsEquip(new ContentId(item.Id.Value)));
    }

    [Fact]
    public void AVideoThatFailsEndsInAWord()
    {
        _lobby.Frame(() => Store.WatchAd.Set("video_offer"));
        _videos.Shown!.State = VideoAdShowState.Error;
        _lobby.Frame();
        Assert.False(_lobby.IsWaiting);
        Assert.True(_lobby.Get<ICommonDialog>().IsShown);
        Assert.Empty(_lobby.Meta.Sent);
    }

    /// <summary>A service's players can't buy anything for money.</summary>
    [Theory]
    [InlineData(true, null)]
    [InlineData(false, (int)CurrencyType.Hard)]
    public void OnlyWhereNoAmberIsSoldAPlayerWhoLacksItHearsWhatBringsSome(bool isSold, int? hint)
    {
        using var lobby = new Shopping(_videos, isSold);
        lobby.Frame(() => lobby.State.Get<StoreUpdater>().ShowAmber("slot"));
        Assert.Equal([isSold], lobby.Told<IMetaUpBarWindow>("set_" + nameof(IMetaUpBarWindow.SellsHard)));
        Assert.Equal(hint, lobby.Told<IMetaUpBarWindow>(nameof(IMetaUpBarWindow.SetHaveNoMoney))?[0]);
    }

    [Fact]
    public void AnOfferThatRunsOutLeavesWhileItIsLookedAt()
    {
        var offers = _lobby.State.Get<Offerings>();
        Assert.Contains(offers.SortedOffers, offer => offer.Id == "hard_offer");
        // Or the next answer would bring them anew.
        _lobby.Meta.IsCut = true;
        _lobby.Meta.TurnClock(offers.SortedOffers.Max(offer => offer.EndsAt) - _lobby.Meta.MetaServerTime);
        _lobby.Frame();
        Assert.Empty(offers.SortedOffers);
    }

    /// <summary>Nothing marks them any more, whichever of them the store has opened at.</summary>
    [Fact]
    public void WhoHasLookedAtTheOffersHasSeenThemAll()
    {
        var offers = _lobby.State.Get<OffersUpdater>();
        Assert.True(_lobby.State.Get<Offerings>().SortedOffers.Count > 1 && offers.CanShowOffer);
        _lobby.When<IStoreWindow>(nameof(IStoreWindow.UpdateView), () => Store.OfferShown.Set("hard_offer"));
        _lobby.Frame();
        Assert.False(offers.CanShowOffer);
    }

    [Fact]
    public void AnOfferWhoseGradeIsNoNameLooksLikeOneWithoutAny() =>
        Assert.Equal(OfferGrade.Blue, _lobby.State.Get<Offerings>().AdOffers.Single().Grade);

    /// <summary>The window finds out at the end of a frame, when all presses have been heard.</summary>
    [Fact]
    public void ACardWhoseOfferIsGoneMakesTheStoreAnew()
    {
        for (var frame = 0; frame < 3; frame++) _lobby.Frame();
        ((WatchedScreen)(object)Store).Told.Clear();
        _lobby.Frame();
        Assert.Null(_lobby.Told<IStoreWindow>(nameof(IStoreWindow.Initialize)));
        _lobby.When<IStoreWindow>(nameof(IStoreWindow.UpdateView), Store.ForceUpdate.Set);
        _lobby.Frame();
        _lobby.Frame();
        Assert.NotNull(_lobby.Told<IStoreWindow>(nameof(IStoreWindow.Initialize)));
    }

    [Fact]
    public void WhenAPopupClosesTouchesCountForTheTabBehindItOrThePlace()
    {
        _lobby.Answer<IStoreWindow>(nameof(IStoreWindow.SelectedTab), StoreTab.Premium);
        _lobby.Frame();
        Assert.Equal("Premium", _lobby.Told<IRewardPopup>(nameof(IExtendedWindow.TrackHeatmap))![1]);
        _lobby.Frame(_lobby.State.Get<StoreUpdater>().HideStore);
        Assert.Equal("place", _lobby.Told<IRewardPopup>(nameof(IExtendedWindow.TrackHeatmap))![1]);
    }

    /// <summary>Nothing else has to change for it.</summary>
    [Fact]
    public void PremiumIsShownUntilItsEnd()
    {
        var end = _lobby.Meta.MetaServerTime.AddDays(1);
        _lobby.Meta.Change((player, _) => player.Profile.Premium.ActingUntil = Option.Some(end));
        _lobby.Frame();
        Assert.Equal((true, true), Shown());
        _lobby.Meta.TurnClock(TimeSpan.FromDays(1.01));
        _lobby.Frame();
        Assert.Equal((false, false), Shown());

        (object?, bool) Shown() => (_lobby.Told<IMetaUpBarWindow>(nameof(IMetaUpBarWindow.SetPremiumData))![0],
            ((StoreView)_lobby.Told<IStoreWindow>(nameof(IStoreWindow.Initialize))![0]!).PremiumIsActive);
    }

    /// <summary>A reward hides all screens and shows them again.</summary>
    [Fact]
    public void WhatWasAwaitedBehindARewardDoesNotBringTheSpinnerBack()
    {
        var wait = _lobby.State.Get<BusySpinner>().Show();
        _lobby.State.Get<RewardPopupUpdater>().ShowNewItems([CurrencyRewardContent.Create(TharnCurrency.Soft, 1)], "", "", true);
        _lobby.Answer<IRewardPopup>("Close", new UIMessage());
        _lobby.Frame();
        Assert.Equal((true, false), (_lobby.Get<IRewardPopup>().IsShown, _lobby.IsWaiting));
        wait.Dispose();
        _lobby.Answer<IRewardPopup>(nameof(IRewardPopup.NeedHideWindow), true);
        _lobby.Frame();
        Assert.Equal((true, false), (Store.IsShown, _lobby.IsWaiting));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AContainerOpensForItsKey(bool isCut)
    {
        _lobby.Meta.Pay(2, "gacha_key");
        var containers = _lobby.State.Get<GachaContainersUpdater>();
        containers.Show(BlackMarketContainerViewData.Create(_lobby.Meta, _lobby.Meta.LatestPlayerSnapshot!.Gacha.First()));
        _lobby.Meta.IsCut = isCut;
        _lobby.Frame(() => _lobby.Get<IGachaKeyContainerPopup>().OpenContainerForPrice.Set());
        _lobby.Frame();
        Assert.False(_lobby.IsWaiting);
        Assert.Equal(isCut ? 2 : 1, Wallet.GachaKey);
    }

    /// <summary>The bar over it would tell what is in it.</summary>
    [Fact]
    public void WhatAContainerHoldsIsCountedOnceItIsOpen()
    {
        _lobby.Meta.Pay(1, "gacha_key");
        _lobby.State.Get<GachaContainersUpdater>()
            .Show(BlackMarketContainerViewData.Create(_lobby.Meta, _lobby.Meta.LatestPlayerSnapshot!.Gacha.First()));
        var before = Shown();
        _lobby.Frame(() => _lobby.Get<IGachaKeyContainerPopup>().OpenContainerForPrice.Set());
        _lobby.Frame();
        Assert.Equal((before, before + 10), (Shown(), Wallet.Soft));
        ((Action)_lobby.Told<IGachaKeyContainerPopup>(nameof(IGachaKeyContainerPopup.OpenContainer))![0]!)();
        _lobby.Frame();
        Assert.Equal(before + 10, Shown());

        int Shown() => (int)_lobby.Told<IMetaUpBarWindow>(nameof(IMetaUpBarWindow.SetCurrency))![0]!;
    }

    /// <summary>Whichever answer brings the new finds: after a lost link it is the sign-in's.</summary>
    /// <param name="hasSlept">He still goes by yesterday's clock.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void NothingOfTodayIsSoldAsAFindOfYesterday(bool hasComeAnyway, bool hasSlept)
    {
        _lobby.Answer<IStoreRandomPopup>("Close", new UIMessage());
        _lobby.Frame(() => Store.BuyStoreRandomSlot.Set(0));
        if (hasSlept) _lobby.Meta.Ahead = TimeSpan.FromDays(-1);
        _lobby.Meta.TurnClock(TimeSpan.FromDays(1));
        if (hasComeAnyway) _ = _lobby.Meta.GetPlayerSnapshot(true);
        for (var frame = 0; frame < 3; frame++) _lobby.Frame();
        _lobby.Frame(() => _lobby.Get<IStoreRandomPopup>().BuySlot.Set(0));
        Assert.Empty(_lobby.Meta.Sent);
        Assert.Equal("store.find.gone", _lobby.Told<ICommonDialog>(nameof(ICommonDialog.SetData))?[2]);
    }

    /// <summary>It asks for them at once, and gets the old ones.</summary>
    [Fact]
    public void NewFindsComeToAClientWhoseClockIsAhead()
    {
        var change = _lobby.Meta.LatestPlayerSnapshot!.RandomShop.GetState(_lobby.Meta.MetaServerTime).TimeUpdateAt.Value;
        _lobby.Frame(() => _ = _lobby.Meta.BuyRandomShopSlot(0));
        _lobby.Meta.Ahead = TimeSpan.FromSeconds(0.2);
        _lobby.Meta.TurnClock(change - _lobby.Meta.MetaServerTime);
        for (var second = 0; second < 5; second++)
        {
            _lobby.Frame();
            Assert.Equal(second == 0, _lobby.Meta.StoreRandom.Slots[0].IsPurchased && _lobby.Meta.StoreRandom.GenerationIndex == 0);
            _lobby.Meta.TurnClock(TimeSpan.FromSeconds(5));
        }
    }

    private sealed class Shopping(IVideoAdsProvider videos, bool hasShop = true, TestCatalog? catalog = null)
        : PlaceFixture<Place>(catalog ?? new TestCatalog(), args => new Place(args), videos: videos, hasShop: hasShop);

    /// <summary>Any place of the lobby.</summary>
    private sealed class Place : BaseMetaViewState
    {
        public Place(BaseViewStateArgs args) : base(args, true, false, "lobby.market") => Use<GachaContainersUpdater>();

        public override string StateId => "place";

        public T Get<T>() where T : class => Parts.Get<T>();
    }

    /// <summary>The test says how each video ends.</summary>
    private sealed class WatchedVideos : IVideoAdsProvider
    {
        public bool IsAvailable => true;

        public IVideoAdInstance? Shown { get; private set; }

        public void Initialize(string playerId)
        {
        }

        public IVideoAdInstance Show(string placement) => Shown = new VideoAdInstance(placement) { State = VideoAdShowState.InProgress };

        public void DisposeAd(IVideoAdInstance ad)
        {
        }

        public void SendVideoAdFunnelEvent(IVideoAdInstance instance, int stepNumber, string step)
        {
        }
    }
}
