using Client.Purchases;
using Session.Models;

namespace Client.Lobby;

/// <summary>The lobby's ways into the store, and the marks that say what waits there.</summary>
public sealed class LobbyStoreUpdater(
    ILobbyWindow lobbyWindow, IMetaUpBarWindow bar, StoreUpdater store, OffersUpdater offersUpdater, Offerings offers,
    PopupSequenceUpdater sequence)
    : LobbyUpdater
{
    private const double HasNewOffersUpdatePeriod = 1;

    private DateTimeOffset _updateBannersAt;

    public override void Enter(IApplicationModel model) => store.Below = lobbyWindow;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (sequence.IsProcessing || store.IsOpen) return false;
        if (lobbyWindow.Bank) store.ShowStore(StoreTab.Bank, "store_button");
        else if (lobbyWindow.RealOffers) store.ShowStore(StoreTab.RealOffers, "offer_button");
        else if (lobbyWindow.AdOffers) store.ShowStore(StoreTab.AdOffers, "ad_offer_button");
        else if (lobbyWindow.Premium) store.ShowStore(StoreTab.Premium, "premium_banner_lobby");
        return store.IsOpen;
    }

    public override void Show(IMetaData metaData)
    {
        var now = metaData.MetaServerTime;
        if (now < _updateBannersAt) return;
        _updateBannersAt = now.AddSeconds(HasNewOffersUpdatePeriod);
        lobbyWindow.SetStoreButtonNotification(store.HasNotification);
        var sellsPremium = offers.PremiumProducts.Count > 0;
        bar.SellsPremium = sellsPremium;
        lobbyWindow.Banners.UpdatePremiumBanner(sellsPremium && !metaData.LatestPlayerSnapshot!.Premium.IsActing(now));
        Update(offers.SortedOffers.Where(offer => offer is not AdOfferData), now, lobbyWindow.Banners.UpdateRealOffersBanner);
        Update(offers.AdOffers, now, lobbyWindow.Banners.UpdateAdOffersBanner);
    }

    private void Update(IEnumerable<OfferData> shown, DateTimeOffset now, Action<bool, bool, int, int> update)
    {
        var all = shown.ToList();
        update(all.Count > 0, all.Exists(offersUpdater.IsNew), all.Count,
            all.Count == 0 ? 0 : (int)Math.Ceiling((all.Min(offer => offer.EndsAt) - now).TotalSeconds));
    }
}
