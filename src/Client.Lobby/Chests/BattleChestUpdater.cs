using Client.VideoAds;
using Session.Models;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>How the player comes to the place.</summary>
public sealed record LobbyEntrance(bool IsAfterMatch);

/// <summary>
/// Keeps a screen's chest true and opens it. Until one waits to be opened, a press tells what battles bring.
/// </summary>
public sealed class BattleChestUpdater(
    IChestScreen screen, IBattleChestPopup popup, RewardPopupUpdater rewardPopup, PopupSequenceUpdater sequence, BusySpinner spinner,
    Refusals refusals, IVideoAdsProvider videoAds, ITharnDb tharnDb, LobbyEntrance entrance) : LobbyUpdater
{
    private static readonly TimeSpan PauseAfterReset = TimeSpan.FromSeconds(10);

    private BattleChest? _chest;
    private BattleChestState _state;
    private BattleChestData _data = new();

    /// <summary>By the button; null before it shows anything.</summary>
    private BattleChestData? _shown;
    private bool _premiumIsActive;
    private bool _isResetting;
    private DateTimeOffset _nextReset;

    private IBattleChestWindow Button => screen.BattleGiftWindow;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (popup.Close.TryGet()) popup.Hide();
        if (_chest is null || sequence.IsProcessing || !Button.CollectChest.TryGet()) return false;
        if (_chest.ChestsCount == 0) popup.Show();
        else spinner.Run(() => Open(model.MetaData!));
        return false;
    }

    public override void TakePlayer(IMetaData metaData)
    {
        var (player, catalog) = (metaData.LatestPlayerSnapshot!, metaData.Catalog);
        _chest = player.BattleChest.IsDisabled ? null : player.BattleChest;
        Button.SetEnabled(_chest is not null);
        if (_chest is null) return;
        _state = _chest.ChestsCount > 0
            ? BattleChestState.Available
            : _chest.IsFinished ? BattleChestState.Locked : BattleChestState.BattleProgress;
        _premiumIsActive = player.Profile.Premium.IsActing(metaData.MetaServerTime);
        _data = BattleChestData.Create(tharnDb, catalog, player, _chest, entrance.IsAfterMatch, _premiumIsActive);
        var (group, countsAll) = (player.Profile.League.Group.Id, !catalog.BattleChest.Value.RegisterOnlyWins);
        if (_shown is null) ShowButton(metaData);
        popup.UpdateGiftState(
            _data, _chest.CurrentProgression().Select(entry => new ChestViewData(entry, catalog, _premiumIsActive)), group, countsAll);
    }

    public override void Show(IMetaData metaData)
    {
        if (_chest is null) return;
        // Behind the rewards of the last one nobody would see it change.
        if (!ReferenceEquals(_shown, _data) && !spinner.IsBusy && !rewardPopup.IsShown) ShowButton(metaData);
        var now = metaData.MetaServerTime;
        var left = _chest.TimeTillReset(now);
        Button.SetTimer(_state, left);
        popup.SetTimer(_state, left, _data.CurrentBattles);
        if (left == TimeSpan.Zero && (_chest.BattlesPlayed != 0 || _chest.Step != 1) && !_isResetting && now >= _nextReset)
            _ = Reset(metaData);
        if (metaData.LatestPlayerSnapshot!.Profile.Premium.IsActing(now) != _premiumIsActive) TakePlayer(metaData);
    }

    private void ShowButton(IMetaData metaData)
    {
        _shown = _data;
        var group = metaData.LatestPlayerSnapshot!.Profile.League.Group.Id;
        Button.UpdateGiftState(
            _state, _data, tharnDb.GetLeagueSettings(group.Value), !metaData.Catalog.BattleChest.Value.RegisterOnlyWins);
    }

    private async Task Open(IMetaData metaData)
    {
        var response = await metaData.CollectBattleGift();
        if (!refusals.IsDone(response, isFree: true)) return;
        rewardPopup.ShowNewItems(
            MetaResponseParser.Parse(
                metaData, response.Events, metaData.Catalog.PremiumConfig.BattleChestBonusEnabled, videoAds.IsAvailable),
            "chest.opened", "common.your.reward", disable3dViewOnClose: true);
    }

    /// <summary>The backend has begun the row anew. Where it has not yet, it is asked again a little later.</summary>
    private async Task Reset(IMetaData metaData)
    {
        _isResetting = true;
        try
        {
            if ((await metaData.GetPlayerSnapshot(reloadFromServer: true)).IsSuccess) popup.Hide();
        }
        finally
        {
            (_isResetting, _nextReset) = (false, metaData.MetaServerTime + PauseAfterReset);
        }
    }
}
