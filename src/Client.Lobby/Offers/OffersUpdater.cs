using System.Diagnostics.CodeAnalysis;
using Client.Content;
using Client.Purchases;
using Client.Screens;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Purchases;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Offers wherever they are shown: sells those for videos and the game's own money, and marks those that are new.</summary>
public sealed class OffersUpdater(
    ISingleOfferPopup singleOfferPopup, IStoreWindow storeWindow, RewardPopupUpdater rewards, VideoRewardUpdater videos,
    BusySpinner spinner, Refusals refusals,
    ICommonTooltipPopup tooltipPopup, INotifyHelper notify, ICommonDialog dialog, StoreDb storeDb, IMetaUpBarWindow bar, Offerings offers,
    PurchaseUpdater purchases, StoreUpdater store, IMetaData metaData, IPaymentFunnel? funnel = null)
    : LobbyUpdater
{
    private readonly ScriptableStoreDb _storeDb = new(storeDb);

    /// <summary>There is one that the player has not been shown.</summary>
    public bool CanShowOffer => offers.SortedOffers.Any(IsNew);

    /// <summary>Shows the first offer that is new to the player; each only once, and none for which he has too little.</summary>
    public bool TryShowOfferPopup([NotNullWhen(true)] out string? offerId)
    {
        offerId = null;
        var payable = offers.SortedOffers.Where(IsPayable);
        if (payable.FirstOrDefault(offer => notify.OffersNotifications.AddShownOffer(offer.Id)) is not { } offer) return false;
        offerId = offer.Id;
        singleOfferPopup.ShowOffer(offer, metaData.LatestPlayerSnapshot!.Wallet, tooltipPopup);
        singleOfferPopup.Show();
        return true;
    }

    public bool IsNew(OfferData offer) => !notify.OffersNotifications.WasOfferShown(offer.Id);

    /// <summary>The player has enough of the game's own money.</summary>
    public bool IsPayable(OfferData offer) =>
        offer is not TharnCurrencyOfferData { Currency: var currency, Price: var price }
        || metaData.LatestPlayerSnapshot!.Wallet[currency] >= price;

    /// <summary>Whoever has too little is led to more.</summary>
    public void Buy(TharnCurrencyOfferData offer)
    {
        if (IsPayable(offer)) spinner.Run(() => ProcessHardOfferBuyAsync(offer.Id));
        else LeadToMore(offer.Currency);
    }

    public override void Enter(IApplicationModel model) => purchases.Delivered += singleOfferPopup.Hide;

    public override void Exit() => purchases.Delivered -= singleOfferPopup.Hide;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (singleOfferPopup.Close.TryGet()) singleOfferPopup.Hide();
        if (singleOfferPopup.Purchase.TryGet(out var id, out var sku, out var dbId)) purchases.Buy(id, sku, dbId, offers.FindPrice(id));
        if (storeWindow.WatchAd.TryGet(out var offerId) || singleOfferPopup.WatchAd.TryGet(out offerId)) Watch(offerId);
        if (storeWindow.HardOfferBuy.TryGet(out offerId) || singleOfferPopup.HardOfferBuy.TryGet(out offerId))
            spinner.Run(() => ProcessHardOfferBuyAsync(offerId));

        if (storeWindow.HardOfferBuyWithoutMoney.TryGet(out var currency)) ShowLack(currency);
        if (singleOfferPopup.HardOfferBuyWithoutMoney.TryGet(out currency))
        {
            // The bar and its way to more lie below it.
            singleOfferPopup.Hide();
            LeadToMore(currency);
        }

        return false;
    }

    public override void Show(IMetaData metaData)
    {
        singleOfferPopup.Update(offers.SortedOffers, metaData.LatestPlayerSnapshot!.Wallet, metaData.MetaServerTime);
        // Its offer may have run out just now.
        if (singleOfferPopup.Close.TryGet()) singleOfferPopup.Hide();
        var canWatch = videos.IsAvailable && !metaData.LatestPlayerSnapshot!.OfferVideoAd.IsLimitReachedAt(metaData.MetaServerTime);
        if (singleOfferPopup.IsShown) singleOfferPopup.UpdateAdIsAvailable(canWatch);
        if (!storeWindow.IsShown) return;
        storeWindow.UpdateAdIsAvailable(canWatch);
        storeWindow.SetHasNewOffersNotification(CanShowOffer);
    }

    private void LeadToMore(Currency currency)
    {
        if (currency == TharnCurrency.Hard) store.ShowAmber("single_offer");
        else ShowLack(currency);
    }

    private void ShowLack(Currency currency) =>
        bar.SetHaveNoMoney((int)(currency == TharnCurrency.Hard ? CurrencyType.Hard : CurrencyType.Soft));

    private void Watch(string offerId)
    {
        var player = metaData.LatestPlayerSnapshot!;
        if (FindOffer(offerId) is not { Price: AdPrice price } offer) return;
        funnel?.SendTapEvent(offerId, CountBuys(offerId), "videoad", price.TargetViewsCount, price.CurrentViewsCount);
        videos.Watch(player.OfferVideoAd.Placement, () => RegisterOfferAdViewAsync(offer));
    }

    private async Task<bool> RegisterOfferAdViewAsync(Offer offer)
    {
        var id = offer.Id.Value;
        var response = await metaData.RegisterOfferAdView(id);
        var content = RewardParser.ParseAdOffer(offer, response, metaData, out var price, out var isCompensation);
        price ??= offer.Price as AdPrice;
        SendResult(response, id, "videoad", price?.TargetViewsCount ?? 0, price?.CurrentViewsCount ?? 0);
        if (!refusals.IsDone(response, isFree: true)) return false;
        ShowOfferContent(offer, content, isCompensation);
        if (price is null) return true;
        storeWindow.SetNewAdViewCount(id, price.CurrentViewsCount, price.TargetViewsCount);
        if (singleOfferPopup.IsShown) singleOfferPopup.SetNewAdViewCount(price.CurrentViewsCount, price.TargetViewsCount);
        return true;
    }

    private async Task ProcessHardOfferBuyAsync(string offerId)
    {
        var offer = FindOffer(offerId);
        var response = await metaData.BuyHardOffer(offerId);
        singleOfferPopup.Hide();
        var content = RewardParser.ParseHardOffer(offer, response, metaData, out var price, out var isCompensation);
        SendResult(response, offerId, "hardOffer", response.IsSuccess ? price?.Price.Amount ?? 0 : 0, 0);
        if (refusals.IsDone(response)) ShowOfferContent(offer!, content, isCompensation);
    }

    private void ShowOfferContent(Offer offer, List<BaseRewardContent> content, bool isCompensation)
    {
        if (content.Count == 0) return;
        if (isCompensation)
        {
            if (_storeDb.GetOfferSettings(offer.OfferDbId) is { } settings) CompensationDialog.Show(dialog, settings, content);
            return;
        }

        notify.RegisterNewItems(content);
        rewards.ShowNewItems(content, "bigwindow.congrats", "common.your.reward", disable3dViewOnClose: true);
    }

    private Offer? FindOffer(string offerId) =>
        metaData.LatestPlayerSnapshot!.Shop.Offers.FirstOrDefault(offer => offer.Id.Value == offerId);

    private void SendResult(MetaResponse response, string id, string priceType, int price, int videos) => funnel?.SendResultEvent(
        response.IsSuccess ? "success" : "meta_server_error", id, "", CountBuys(id), priceType, price, videos);

    private int CountBuys(string id) => metaData.LatestPlayerSnapshot!.Profile.GetBuyCount(ProductId.ValueOf(id));
}
