using Client.Purchases;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>
/// Sells the season's pass wherever it is offered, and keeps the time that the season still has. Where nothing is sold for money the store
/// may have the pass for the game's own.
/// </summary>
public sealed class BattlePassUpdater(
    IBattlePassPurchasePopup purchasePopup, IBattlePassTechPopup techPopup, PurchaseUpdater purchases, Offerings offerings,
    OffersUpdater offers, INotifyHelper notify, Place place, IPaymentFunnel? funnel = null) : LobbyUpdater
{
    private BattlePassProductData? _product;
    private TharnCurrencyOfferData? _offer;

    public bool IsShown => purchasePopup.IsShown;

    public bool CanOffer(BattlepassSeasonDescription season) => Find(season) is not null || offerings.PassOffer is not null;

    /// <summary>The platform sells this pass, or the player has enough of the game's own money.</summary>
    public bool IsPayable(BattlepassSeasonDescription season) =>
        Find(season) is not null || (offerings.PassOffer is { } offer && offers.IsPayable(offer));

    /// <summary>Opens the popup.</summary>
    /// <param name="hasJustBegun">The player hears of this season for the first time.</param>
    /// <returns>False when nobody sells this pass.</returns>
    public bool Offer(IMetaData metaData, BattlepassSeasonDescription season, bool hasJustBegun)
    {
        (_product, _offer) = (Find(season), offerings.PassOffer);
        if (_product is not null)
        {
            purchasePopup.Init(_product.PriceString);
        }
        else if (_offer is not null)
        {
            purchasePopup.Init(_offer.Currency, _offer.Price, offers.IsPayable(_offer));
            notify.OffersNotifications.AddShownOffer(_offer.Id);
        }
        else
        {
            return false;
        }

        purchasePopup.SetSeasonHeader(season.DbId.GetOrElse(0), season.Number, hasJustBegun);
        purchasePopup.InitTharnPhotos(Find(season.TharnDbId1), Find(season.TharnDbId2));
        purchasePopup.UpdateTimer(season.EndAt - metaData.MetaServerTime);
        purchasePopup.Show();
        funnel?.SendTabShowEvent("bp_popup", place.StateId);
        return true;
    }

    public override void Enter(IApplicationModel model) => purchases.Delivered += purchasePopup.Hide;

    public override void Exit() => purchases.Delivered -= purchasePopup.Hide;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (!purchasePopup.IsShown) return false;
        if (purchasePopup.Purchase.TryGet()) Buy();
        if (!purchasePopup.Close.TryGet()) return false;
        purchasePopup.Hide();
        funnel?.SendCloseEvent("bp_popup");
        return false;
    }

    /// <summary>What is offered goes with its season.</summary>
    public override void Show(IMetaData metaData)
    {
        if (!purchasePopup.IsShown && !techPopup.IsShown) return;
        if (!metaData.BattlePassIsActive)
        {
            purchasePopup.Hide();
            return;
        }

        var left = metaData.LatestPlayerSnapshot!.BattlepassManager.Battlepass.Value.SeasonDescription.EndAt - metaData.MetaServerTime;
        if (purchasePopup.IsShown) purchasePopup.UpdateTimer(left);
        if (techPopup.IsShown) techPopup.UpdateTimer(left);
    }

    private void Buy()
    {
        if (_product is { } product)
        {
            purchases.Buy(product.Id, product.Sku, product.Id, product.Price);
            return;
        }

        // The bar and its way to more lie below it.
        purchasePopup.Hide();
        offers.Buy(_offer!);
    }

    private BattlePassProductData? Find(BattlepassSeasonDescription season) =>
        offerings.BattlePassProducts.FirstOrDefault(product => product.Sku == season.Sku);

    private static int? Find(Nexarch.Common.Option<int> tharn) => tharn.TryGetValue(out var id) ? id : null;
}
