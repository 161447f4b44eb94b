using Client.Purchases;
using Client.Screens;
using Client.View;
using Nexarch.Domain.Model.Bundles;
using Session.Models;

namespace Client.Lobby;

/// <summary>Opens the store over any place of the lobby, keeps it true, and sells amber, premium and the daily gift there.</summary>
public sealed class StoreUpdater(
    IStoreWindow storeWindow, IMetaUpBarWindow bar, Place place, PurchaseUpdater purchases, Offerings offers, INotifyHelper notify,
    ICommonTooltipPopup tooltipPopup, IMetaData metaData, RegularGiftUpdater gift, StoreRandomUpdater finds,
    IStoreRandomPopup findPopup, PopupSequenceUpdater sequence, IPaymentFunnel? funnel = null)
    : LobbyUpdater
{
    private const string GiftAmountSetting = "regular_gift/display_hard";

    private StoreTab? _storeTabToOpen;

    /// <summary>Those that it shows. Null once anything else in it may be other.</summary>
    private IReadOnlyList<BankProductData>? _bankProducts;
    private bool _showsPremium;

    /// <summary>The place's own window, which the store covers.</summary>
    public IExtendedWindow? Below { get; set; }

    public bool IsOpen { get; private set; }

    /// <summary>Null while it is closed.</summary>
    public StoreTab? ShownTab => IsOpen ? storeWindow.SelectedTab : null;

    /// <summary>Something in it can be had or seen for the first time.</summary>
    public bool HasNotification => gift.IsAvailable || gift.VideoAdIsAvailable || finds.HasNotification;

    private bool SellsAmber => purchases.BankProducts.Count > 0;

    /// <param name="tab">Where it opens; one that is empty leads to amber.</param>
    /// <param name="from">What was pressed, for statistics.</param>
    public void ShowStore(StoreTab tab, string from)
    {
        funnel?.SendOpenEvent(from, place.StateId);
        if (IsOpen)
        {
            storeWindow.SelectTab(tab, false);
            return;
        }

        (IsOpen, _storeTabToOpen) = (true, tab);
        Below?.Hide();
        bar.SetLobbyState(false);
        bar.ShowsWindowName = false;
        storeWindow.Show();
        WindowActionsStack.AddAction(HideStore);
        purchases.CheckPendingPurchases();
        Fill();
    }

    /// <summary>The player has too little amber for what he wants. Where none is sold he hears what else brings some.</summary>
    /// <param name="from">What was pressed, for statistics.</param>
    public void ShowAmber(string from)
    {
        ShowStore(StoreTab.Bank, from);
        TellWhatBringsAmber();
    }

    public void HideStore()
    {
        if (!IsOpen) return;
        IsOpen = false;
        WindowActionsStack.Remove(HideStore);
        storeWindow.Hide();
        bar.SetLobbyState(place.NameKey.Length == 0);
        bar.ShowsWindowName = true;
        Below?.Show();
        funnel?.SendCloseEvent("store");
    }

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (!sequence.IsProcessing && bar.Bank) ShowStore(StoreTab.Bank, "plus_hard");
        if (!sequence.IsProcessing && bar.Premium) ShowStore(StoreTab.Premium, "premium");
        if (!IsOpen) return false;
        if (findPopup.GoToBank.TryGet())
        {
            storeWindow.SelectTab(StoreTab.Bank, false);
            TellWhatBringsAmber();
        }

        if (storeWindow.Purchase.TryGet(out var id, out var sku, out var dbId, out _)) purchases.Buy(id, sku, dbId, offers.FindPrice(id));
        return false;
    }

    /// <summary>Also what the player can pay may be other now.</summary>
    public override void TakePlayer(IMetaData metaData) => Refresh();

    public override void Show(IMetaData metaData)
    {
        bar.SellsHard = SellsAmber;
        if (!IsOpen) return;
        var player = metaData.LatestPlayerSnapshot!;
        var hasPremium = player.Premium.IsActing(metaData.MetaServerTime);
        // It runs out without a word from the backend.
        if (hasPremium != _showsPremium) Refresh();
        if (_bankProducts != purchases.BankProducts && !purchases.IsProcessing) Fill();
        storeWindow.UpdateView(offers.SortedOffers, player.Wallet, metaData.MetaServerTime);
        HearWhatIsSeen();
        if (hasPremium) storeWindow.UpdatePremiumTimer(player.Premium.ActingUntil.Value - metaData.MetaServerTime);
    }

    /// <summary>The window has found out just now; in the next frame it is no news any more.</summary>
    private void HearWhatIsSeen()
    {
        if (storeWindow.TabShown.TryGet(out var tab)) funnel?.SendTabShowEvent(tab);
        if (storeWindow.OfferShown.TryGet(out var offer))
        {
            // Not only the one in the middle: the others stand beside it, and few bring each of them there.
            foreach (var one in offers.SortedOffers) notify.OffersNotifications.AddShownOffer(one.Id);
            funnel?.SendOfferShowEvent(offer);
        }

        if (storeWindow.ForceUpdate.TryGet()) Refresh();
    }

    private void TellWhatBringsAmber()
    {
        if (!SellsAmber) bar.SetHaveNoMoney((int)CurrencyType.Hard);
    }

    private void Refresh() => _bankProducts = null;

    private void Fill()
    {
        _bankProducts = purchases.BankProducts;
        var (player, shop) = (metaData.LatestPlayerSnapshot!, metaData.StoreRandom);
        _showsPremium = player.Premium.IsActing(metaData.MetaServerTime);
        storeWindow.Initialize(
            new StoreView(
                _bankProducts, shop.IsClosed ? [] : shop.Slots, offers.PremiumProducts,
                _showsPremium, metaData.Catalog.PremiumConfig, offers.SortedOffers, player.Wallet,
                metaData.Catalog.Raw.Settings.GetIntOptional(GiftAmountSetting).GetOrElse(0)),
            tooltipPopup);
        if (_storeTabToOpen is { } tab) storeWindow.SelectTab(tab, true);
        _storeTabToOpen = null;
    }
}
