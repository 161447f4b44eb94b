using Session.Models;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>
/// Tells that a season has begun and offers its pass, and the pass again some time later. Where it costs the game's own money, whoever has
/// too little isn't asked before he has enough.
/// </summary>
public sealed class BattlePassPurchaseSequenceElement(
    BattlePassUpdater offer, PurchaseUpdater purchases, StoreUpdater store, BusySpinner spinner, RewardPopupUpdater rewards,
    ILobbyWindow lobbyWindow, IPrefsDataProvider preferences)
    : SeasonSequenceElement(preferences), IPopupSequenceElement
{
    public bool IsOffer => true;

    public override void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        keepShowing = offer.IsShown || spinner.IsBusy || rewards.IsShown;
        if (!keepShowing) lobbyWindow.ShowSeason(applicationModel.MetaData!, Account);
    }

    protected override bool TryShow(IMetaData metaData, Battlepass pass, bool isActive)
    {
        if (!isActive) return false;
        if (Account.LastBattlePassSeasonData is not null) Account.LastBattlePassSeasonData = null;
        // He hears of the last one's end first.
        if (FindUntoldEnd(metaData, pass, isActive) is not null) return false;
        var (season, config, now) = (pass.SeasonDescription, metaData.Catalog.BattlepassConfig, DateTimeOffset.UtcNow);
        // From now on he has met it, whether or not its pass can be offered.
        if (Account.BattlePassStartedSeasonNumber != season.Number)
            (Account.BattlePassStartedSeasonNumber, Account.BattlePassStartedPopupShowLastTime) = (season.Number, default);
        var hasJustBegun = Account.BattlePassStartedPopupShowLastTime == default;
        // A store that is still on its way may ask for money.
        if (pass.Purchased || !purchases.IsIdle || store.IsOpen || !offer.IsPayable(season)) return false;
        if (!hasJustBegun && now - Account.BattlePassStartedPopupShowLastTime < config.StartPopupPeriod) return false;
        // Shortly before its end nobody is asked to buy it any more.
        if (season.EndAt - metaData.MetaServerTime > config.StartTimer) offer.Offer(metaData, season, hasJustBegun);
        Account.BattlePassStartedPopupShowLastTime = now;
        return true;
    }
}
