using Session.Models;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Offers the pass of a season that has begun, and again some time later.</summary>
public sealed class BattlePassPurchaseSequenceElement(
    BattlePassUpdater offer, PurchaseUpdater purchases, RewardPopupUpdater rewards, ILobbyWindow lobbyWindow,
    IPrefsDataProvider preferences)
    : SeasonSequenceElement(preferences)
{
    public override void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        keepShowing = offer.IsShown || purchases.IsProcessing || rewards.IsShown;
        if (!keepShowing) lobbyWindow.ShowSeason(applicationModel.MetaData!, Account);
    }

    protected override bool TryShow(IMetaData metaData, Battlepass pass, bool isActive)
    {
        if (!isActive) return false;
        if (Account.LastBattlePassSeasonData is not null) Account.LastBattlePassSeasonData = null;
        if (pass.Purchased) return false;
        var (season, config, started, now) = (
            pass.SeasonDescription, metaData.Catalog.BattlepassConfig, Account.BattlePassStartedSeasonNumber, DateTimeOffset.UtcNow);
        var hasJustBegun = started == Account.BattlePassEndedSeasonNumber && started != season.Number;
        if (!offer.CanOffer(season)) return false;
        if (!hasJustBegun && now - Account.BattlePassStartedPopupShowLastTime < config.StartPopupPeriod) return false;
        // Shortly before its end nobody is asked to buy it any more.
        if (season.EndAt - metaData.MetaServerTime > config.StartTimer) offer.Offer(metaData, season, hasJustBegun);
        (Account.BattlePassStartedSeasonNumber, Account.BattlePassStartedPopupShowLastTime) = (season.Number, now);
        return true;
    }
}
