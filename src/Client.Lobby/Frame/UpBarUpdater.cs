using Client.View;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Keeps the bar along the top true: who plays, what he owns, where he is.</summary>
public sealed class UpBarUpdater(
    IMetaUpBarWindow bar, Place place, IViewStateSetter view, BaseViewStateArgs viewArgs, PopupSequenceUpdater sequence)
    : LobbyUpdater
{
    private bool _showsPremium;

    /// <summary>What the bar shows of the leagues.</summary>
    private LeagueData? _standing;

    /// <summary>What the player has bought is still being opened.</summary>
    public bool HoldsAmounts { get; set; }

    private bool IsLobby => place.NameKey.Length == 0;

    public override void Enter(IApplicationModel model)
    {
        bar.Show();
        bar.SetLobbyState(IsLobby);
        bar.ShowsWindowName = true;
        bar.SetWindowName(place.NameKey);
        if (model.MetaData is not { LatestPlayerSnapshot: not null } metaData) return;
        // What has changed since he saw it last moves only when nothing lies over it any more.
        var seen = viewArgs.PrefsDataProvider?.AccountData?.LeagueData is { LeagueId: not null } last ? last : LeagueStanding.Of(metaData);
        ShowLeague(seen, seen);
    }

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (bar.Back)
        {
            WindowActionsStack.PlayLast();
            return true;
        }

        if (sequence.IsProcessing || !bar.ToBattle) return false;
        operations.StartGameSearching();
        view.SetNewState(viewArgs.ViewStateFactory.CreateGameSearchingViewState());
        return true;
    }

    public override void TakePlayer(IMetaData metaData)
    {
        ShowPremium(metaData);
        var profile = metaData.LatestPlayerSnapshot!.Profile;
        if (profile.Progression.TryGetValue(out var level))
            bar.SetPlayerInfo(profile.Name, true, level.CurrentLevel, level.CurrentLevel >= level.Progression.MaxLevel);
        // Also where the backend is out of reach already.
        Show(metaData);
    }

    /// <summary>While something is shown that the player gets, the amounts wait.</summary>
    public override void Show(IMetaData metaData)
    {
        // It runs out without a word from the backend.
        if (HasPremium(metaData) != _showsPremium) ShowPremium(metaData);
        if (sequence.IsGiving || HoldsAmounts) return;
        var wallet = metaData.LatestPlayerSnapshot!.Wallet;
        bar.SetCurrency(wallet[TharnCurrency.Soft], wallet[TharnCurrency.Hard]);
        if (metaData.LatestPlayerSnapshot.Profile.Premium.ActingUntil.TryGetValue(out var end) && end > metaData.MetaServerTime)
            bar.UpdatePremiumTimer(end - metaData.MetaServerTime);
        bar.SetKeyCurrency(place.StateId == "meta_black_market", wallet[TharnCurrency.GachaKey]);
        // It changes here too: a season ends, or an operator gives back what a fault has cost.
        if (!IsLobby || !sequence.IsDone) return;
        if (LeagueStanding.Of(metaData) is var standing && standing != _standing) ShowLeague(_standing ?? standing, standing);
    }

    private static bool HasPremium(IMetaData metaData) => metaData.LatestPlayerSnapshot!.Profile.Premium.IsActing(metaData.MetaServerTime);

    private void ShowLeague(LeagueData before, LeagueData now)
    {
        _standing = now;
        bar.SetLeagueData(before, now);
    }

    private void ShowPremium(IMetaData metaData)
    {
        var premium = metaData.Catalog.PremiumConfig;
        _showsPremium = HasPremium(metaData);
        bar.SetPremiumData(_showsPremium, premium.BattleChestBonusEnabled, premium.GachaKeyBonusSize, premium.PostcombatSoft);
    }
}
