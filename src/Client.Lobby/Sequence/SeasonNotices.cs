using System.Diagnostics.CodeAnalysis;
using Client.Screens;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Base of what a player hears of a season: only those who have played a few matches, while the catalog has seasons.</summary>
public abstract class SeasonSequenceElement(IPrefsDataProvider preferences) : IPopupSequenceElement
{
    protected IPlayerAccountData Account => preferences.AccountData!;

    public virtual bool TryShow(IApplicationModel applicationModel)
    {
        var metaData = applicationModel.MetaData!;
        return TryGetPass(metaData, out var pass) && TryShow(metaData, pass, pass.IsActive(metaData.MetaServerTime));
    }

    public abstract void Update(IApplicationModel applicationModel, out bool keepShowing);

    /// <param name="isActive">Its season runs.</param>
    protected abstract bool TryShow(IMetaData metaData, Battlepass pass, bool isActive);

    protected static bool HasLevel(IMetaData metaData) =>
        metaData.LatestPlayerSnapshot!.Profile.Progression.TryGetValue(out var progression)
        && progression.CurrentLevel >= metaData.Catalog.BattlepassConfig.ReqLevel;

    /// <summary>The last season that the player has met, if it is over and he hasn't heard so, and is still in the catalog.</summary>
    protected BattlepassSeasonDescription? FindUntoldEnd(IMetaData metaData, Battlepass pass, bool isActive)
    {
        var met = isActive ? Account.BattlePassStartedSeasonNumber : pass.SeasonDescription.Number;
        if (met == Account.BattlePassEndedSeasonNumber || !HasLevel(metaData)) return null;
        return metaData.Catalog.BattlepassConfig.Seasons
            .LastOrDefault(season => season.Number == met && season.EndAt <= metaData.MetaServerTime);
    }

    private static bool TryGetPass(IMetaData metaData, [NotNullWhen(true)] out Battlepass? pass)
    {
        pass = null;
        var config = metaData.Catalog.BattlepassConfig;
        return config.Enabled && metaData.GamesCount >= config.StartMinBattleCount
            && metaData.LatestPlayerSnapshot!.BattlepassManager.Battlepass.TryGetValue(out pass);
    }
}

/// <summary>Reminds the player, twice at most, that a season ends soon.</summary>
public sealed class BattlePassSoonEndingSequenceElement(IBattlePassTechPopup popup, IPrefsDataProvider preferences)
    : SeasonSequenceElement(preferences)
{
    /// <summary>The notice goes with the season: the next one begins at once.</summary>
    public override void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        if (!applicationModel.MetaData!.BattlePassIsActive) popup.Hide();
        keepShowing = popup.IsShown;
    }

    protected override bool TryShow(IMetaData metaData, Battlepass pass, bool isActive)
    {
        var (season, config) = (pass.SeasonDescription, metaData.Catalog.BattlepassConfig);
        if (!isActive || !HasLevel(metaData) || pass.IsLastLevelReached || Account.BattlePassStartedSeasonNumber != season.Number)
            return false;
        var remaining = season.EndAt - metaData.MetaServerTime;
        var isLast = remaining < config.EndingTime2 && Account.BattlePassEndingSeasonNumber2 != season.Number;
        if (!isLast && (remaining >= config.EndingTime1 || Account.BattlePassEndingSeasonNumber1 == season.Number)) return false;
        popup.SetBattlePassEnding(pass.Purchased, season.DbId.GetOrElse(0), season.Number);
        popup.Show();
        Account.BattlePassEndingSeasonNumber1 = season.Number;
        // After the last reminder the first one would come too late.
        if (isLast) Account.BattlePassEndingSeasonNumber2 = season.Number;
        return true;
    }
}

/// <summary>
/// Tells that a season is over, and collects what the player has reached in it and left there. Until that is done the backend keeps him in
/// it: whoever ends the game at the notice, or loses the line, gets it when he comes again.
/// </summary>
public sealed class BattlePassOverSequenceElement(
    IBattlePassTechPopup popup, BusySpinner spinner, EarnedRewards rewards, IPrefsDataProvider preferences)
    : SeasonSequenceElement(preferences)
{
    private bool _shouldCheckRewards;
    private bool _hasFailed;
    private Task? _request;

    /// <summary>What was there before it was asked for; afterwards nothing tells any more.</summary>
    private List<BaseRewardContent>? _left;

    public override bool TryShow(IApplicationModel applicationModel) =>
        base.TryShow(applicationModel) || (_shouldCheckRewards = !_hasFailed && FindLeftSeason(applicationModel.MetaData!) is not null);

    public override void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        keepShowing = true;
        if (popup.IsShown || _request is { IsCompleted: false }) return;
        if (_shouldCheckRewards)
        {
            if (applicationModel.MetaData!.State != MetaState.Connected) return;
            _shouldCheckRewards = false;
            _request = CollectRewards(applicationModel.MetaData!);
            return;
        }

        keepShowing = false;
    }

    protected override bool TryShow(IMetaData metaData, Battlepass pass, bool isActive)
    {
        if (FindUntoldEnd(metaData, pass, isActive) is not { } over) return false;
        var season = pass.SeasonDescription;
        popup.SetBattlePassEnd(pass.Purchased, over.DbId.GetOrElse(0), over.Number, FindLeftSeason(metaData) is not null);
        popup.Show();
        // Whoever hears of its end has met it, also where he has played it on another device.
        Account.BattlePassStartedSeasonNumber = Account.BattlePassEndedSeasonNumber = over.Number;
        Account.LastBattlePassSeasonData = new LastBattlePassSeasonData
        {
            PassedLevel = pass.Level.GetOrElse(0), MaxLevel = season.Levels.Max(level => level.Level),
            SeasonDbId = season.DbId.GetOrElse(0),
            Number = season.Number, IsPurchased = pass.Purchased,
        };
        return _shouldCheckRewards = true;
    }

    /// <summary>One that is over and still holds something.</summary>
    private static Battlepass? FindLeftSeason(IMetaData metaData) => metaData.Catalog.BattlepassConfig.Enabled
        && metaData.LatestPlayerSnapshot!.BattlepassManager.Battlepass.TryGetValue(out var pass)
        && !pass.IsActive(metaData.MetaServerTime) && pass.HasUncollectedRewards() ? pass : null;

    private async Task CollectRewards(IMetaData metaData)
    {
        if (_left is null && FindLeftSeason(metaData) is { } pass)
            _left = BattlePassRewardHelper.FillAllRewards(new OfferRewardsParser(metaData), pass);
        if (_left is null) return;
        using var wait = spinner.Show();
        if ((await metaData.CollectBattlePassReward()).IsSuccess)
        {
            rewards.Contents.AddRange(_left);
            _left = null;
        }
        else
        {
            // The order may have arrived all the same: it is sent again when the link is back. What was refused waits until the player
            // comes to the lobby again.
            _shouldCheckRewards = metaData.State != MetaState.Connected;
            _hasFailed = !_shouldCheckRewards;
        }
    }
}
