using Client.Content;
using Client.Kit;
using Client.Purchases;
using Client.Screens;
using Client.Tutorials;
using Client.View;
using Nexarch.Domain.Model;
using Session.Models;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="IStoreWindow"/>
public sealed class StoreWindow(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb, StoreDb storeDb,
    OfferRenderContentHelper? photographer = null)
    : BaseWindow<StoreWidget>(
        prefabsProvider, uiRootProvider, "store.prefab", true, uiPoolManager, "offer.prefab", "bankproduct.prefab", "find.prefab"),
        IStoreWindow
{
    private const double CheckActiveDelay = 0.5;

    private readonly ScriptableStoreDb _storeDb = new(storeDb);
    private readonly CallbackExecutor _photos = new(waitForPreviousTasks: false);
    private readonly HashSet<StoreTab> _shownScreens = [];
    private CardList<OfferWidget> _offers = null!;
    private CardList<BankProductWidget> _bankProducts = null!;
    private CardList<StoreRandomSlotWidget> _finds = null!;
    private string? _selectedOffer;
    private double _checkAt;
    private bool _isOpening;

    public UIMessage<string, string, string, StoreTab> Purchase { get; } = new();

    public UIMessage<string> WatchAd { get; } = new();

    public UIMessage<string> PlayPromoVideo { get; } = new();

    public UIMessage CollectRegularChest { get; } = new();

    public UIMessage<string> TabShown { get; } = new();

    public UIMessage<string> OfferShown { get; } = new();

    public UIMessage<int> BuyStoreRandomSlot { get; } = new();

    public UIMessage ForceUpdate { get; } = new();

    public UIMessage<string> HardOfferBuy { get; } = new();

    public UIMessage<Currency> HardOfferBuyWithoutMoney { get; } = new();

    public StoreTab SelectedTab => Widget.SelectedTab;

    public void Initialize(StoreView view, ICommonTooltipPopup tooltipPopup)
    {
        var (tab, item) = (SelectedTab, Widget.GetActiveItemIndexInScreen());
        _bankProducts.Show(
            view.BankProducts.Where(product => _storeDb.GetBankGachaKeysSettings(product.DbId) is null),
            (card, product) => card.Initialize(
                product, _storeDb.GetBankProductSettings(product.DbId)?.MainIcon,
                () => Buy(product.Id, product.Sku, product.DbId, StoreTab.Bank)));
        Widget.RegularGift.Initialize(view.RegularGift);
        RefreshStoreRandomSlots(view.Finds);
        Widget.Premium.Init(view.PremiumIsActive, view.PremiumConfig);
        Widget.Premium.ShowProducts(
            view.PremiumProducts, view.PremiumIsActive, product => Buy(product.Id, product.Sku, product.Id, StoreTab.Premium));
        _offers.Show(view.Offers, (card, offer) =>
        {
            card.SetView(
                offer, _storeDb.GetOfferSettings(offer.DbId)!, UIPoolManager!, tharnDb, view.Wallet, tooltipPopup, Buy, PlayPromoVideo.Set,
                touched: () => Widget.SelectTab(StoreTab.RealOffers, _offers.Shown.ToList().IndexOf(card), false));
            photographer?.FillRenderContent(_photos, card, offer);
        });
        Widget.SetSections(
            _bankProducts.Shown.Count > 0, view.Finds.Any(slot => slot.IsAvailable), view.PremiumProducts.Count > 0,
            [.. _offers.Shown.Select(card => card.Rect!)]);
        Widget.SelectTab(tab, item, true);
        if (_isOpening) Widget.BankOpening.Play(_bankProducts.Shown);
        _isOpening = false;
    }

    public void UpdateView(IReadOnlyList<OfferData> offers, TharnWallet wallet, DateTimeOffset now)
    {
        Widget.UpdateView();
        _photos.Process();
        foreach (var card in _offers.Shown)
        {
            if (offers.FirstOrDefault(offer => offer.Id == card.OfferId) is { } offer) card.UpdateOffer(offer, wallet, now);
            else ForceUpdate.Set();
        }

        if (Engine.Runtime.Current.Clock.UnscaledTime < _checkAt) return;
        _checkAt = Engine.Runtime.Current.Clock.UnscaledTime + CheckActiveDelay;
        if (_shownScreens.Add(SelectedTab)) TabShown.Set(StoreTabHelper.StoreTabToString(SelectedTab));
        var selected = SelectedTab == StoreTab.RealOffers
            ? _offers.Shown.ElementAtOrDefault(Widget.GetActiveItemIndexInScreen())?.OfferId
            : null;
        if (selected == _selectedOffer) return;
        _selectedOffer = selected;
        if (selected is not null) OfferShown.Set(selected);
    }

    public void UpdateRegularChest(RegularGiftKind kind, TimeSpan timeToOpen)
    {
        Widget.RegularGift.UpdateView(kind, timeToOpen);
        Widget.SetNotification(StoreTab.Bank, kind != RegularGiftKind.Unavailable);
    }

    public void UpdatePremiumTimer(TimeSpan timeLeft) => Widget.Premium.SetTimer(timeLeft);

    public void UpdateStoreRandomTimer(TimeSpan timeLeft, bool isLastPeriod) => Widget.SetFindsTimer(timeLeft, isLastPeriod);

    public void RefreshStoreRandomSlots(IReadOnlyList<StoreRandomSlotData> slots) => _finds.Show(
        slots.Where(slot => slot.IsAvailable), (card, slot) => card.Show(slot, tharnDb, () =>
        {
            Widget.SelectTab(StoreTab.StoreRandom, 0, false);
            BuyStoreRandomSlot.Set(slot.SlotIndex);
        }));

    public void SelectTab(StoreTab tab, bool instant)
    {
        var item = tab == StoreTab.AdOffers ? _offers.Shown.ToList().FindIndex(card => card.IsAdOffer) : 0;
        Widget.SelectTab(tab == StoreTab.AdOffers ? StoreTab.RealOffers : tab, Math.Max(item, 0), instant);
    }

    public void ShowTutorialFlag(TutorialFlag flag)
    {
        if (flag.Settings.Type == TutorialFlagType.VideoAds || flag.Settings.Type == TutorialFlagType.DailyGift)
            Widget.GiftTutorialFlag.Show();
    }

    public void HideAllTutorialFlags() => Widget.GiftTutorialFlag.Hide();

    public void SetHasNewOffersNotification(bool hasNew) => Widget.SetNotification(StoreTab.RealOffers, hasNew);

    public void SetHasStoreRandomNotification(bool hasNew) => Widget.SetNotification(StoreTab.StoreRandom, hasNew);

    public void SetNewAdViewCount(string offerId, int viewsDone, int viewsNeeded) =>
        _offers.Shown.FirstOrDefault(card => card.OfferId == offerId)?.SetNewAdViewCount(viewsDone, viewsNeeded);

    public void UpdateAdIsAvailable(bool isAvailable)
    {
        foreach (var card in _offers.Shown) card.UpdateAdIsAvailable(isAvailable);
    }

    public void ShowSmallMessage(string key, params object[] parameters) => Widget.MessageWidget.SendSmallMessage(key, parameters);

    public void ShowMessage(string header, string description)
    {
    }

    public override void Show()
    {
        base.Show();
        _isOpening = true;
        _shownScreens.Clear();
        _checkAt = Engine.Runtime.Current.Clock.UnscaledTime + CheckActiveDelay;
    }

    public override void Clear()
    {
        if (!IsReady) return;
        foreach (var card in _offers.All) card.Clear();
        _offers.Show<OfferData>([], static (_, _) => { });
    }

    protected override void OnWidgetInstantiate()
    {
        _offers = new CardList<OfferWidget>(GetResourceById("offer.prefab")!.GetComponent<OfferWidget>()!, Widget.Content);
        _bankProducts = new CardList<BankProductWidget>(GetResourceById("bankproduct.prefab")!.GetComponent<BankProductWidget>()!,
            Widget.BankProducts);
        _finds = new CardList<StoreRandomSlotWidget>(GetResourceById("find.prefab")!.GetComponent<StoreRandomSlotWidget>()!, Widget.Finds);
        Widget.RegularGift.Collect.Does(() =>
        {
            Widget.SelectTab(StoreTab.Bank, 0, false);
            CollectRegularChest.Set();
        });
    }

    /// <summary>What the player buys comes into full view.</summary>
    private void Buy(string id, string sku, string dbId, StoreTab tab)
    {
        Widget.SelectTab(tab, 0, false);
        Purchase.Set(id, sku, dbId, tab);
    }

    private void Buy(OfferData offer, bool canPay)
    {
        if (offer is RealOfferData real) Purchase.Set(offer.Id, real.Sku, offer.DbId, StoreTab.RealOffers);
        else if (offer is AdOfferData) WatchAd.Set(offer.Id);
        else if (canPay) HardOfferBuy.Set(offer.Id);
        else HardOfferBuyWithoutMoney.Set(((TharnCurrencyOfferData)offer).Currency);
    }
}
