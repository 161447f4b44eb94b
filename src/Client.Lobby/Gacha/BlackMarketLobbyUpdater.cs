using Client.Content;
using Client.Texts;
using Client.VideoAds;
using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>
/// The lobby's way to the black market: whether a container can be opened there, and the one that is sold for a short time.
/// </summary>
public sealed class BlackMarketLobbyUpdater(
    ILobbyWindow lobbyWindow, IVideoAdsProvider videoAdsProvider, GachaDb gachaDb, PopupSequenceUpdater sequence, IViewStateSetter view,
    BaseViewStateArgs viewArgs) : LobbyUpdater
{
    private readonly ScriptableGachaDb _gachaDb = new(gachaDb);
    private BlackMarketContainerViewData? _currentGachaScheduledContainer;
    private string _call = "";

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (sequence.IsProcessing || !lobbyWindow.Dna) return false;
        view.SetNewState(new BlackMarketViewState(viewArgs));
        return true;
    }

    public override void TakePlayer(IMetaData metaData)
    {
        lobbyWindow.SetDnaEnabled(metaData.Catalog.GachaConfig.GachaEnabled);
        _currentGachaScheduledContainer = metaData.LatestPlayerSnapshot!.Gacha.Where(line => line.Description.Schedule.IsExists)
            .Select(line => BlackMarketContainerViewData.Create(metaData, line)).LastOrDefault(container => container.IsActive);
        if (_currentGachaScheduledContainer is { } container) lobbyWindow.Banners.SetGachaBanner(container.DbId, _gachaDb);
    }

    public override void Show(IMetaData metaData)
    {
        var (player, now) = (metaData.LatestPlayerSnapshot!, metaData.MetaServerTime);
        // Keys alone are no reason to call the player away.
        var canOpen = metaData.Catalog.GachaConfig.GachaEnabled && videoAdsProvider.IsAvailable;
        var isFree = canOpen && player.Gacha.Any(line => line.IsCanSpinViaVideoAd(now) && line.TimeToReset(now) <= TimeSpan.Zero);
        var isPaid = canOpen && player.Gacha.Any(line => line.NextSpin.Price.Amount <= player.Wallet.GachaKey);
        lobbyWindow.SetDnaNotification(isFree || isPaid);
        Call(isFree ? LocalizationKeys.GachaFreeChestReady : isPaid ? LocalizationKeys.GachaChestReady : "");
        var isSold = _currentGachaScheduledContainer?.IsActuallyActiveNow(now.UtcDateTime) ?? false;
        lobbyWindow.Banners.UpdateGachaBanner(
            isSold, isSold ? _currentGachaScheduledContainer!.ScheduleEntryDateRange!.Value.End - now.UtcDateTime : TimeSpan.Zero);
    }

    private void Call(string key)
    {
        if (key == _call) return;
        _call = key;
        lobbyWindow.SetDnaTooltip(key.Length > 0, key);
    }
}
