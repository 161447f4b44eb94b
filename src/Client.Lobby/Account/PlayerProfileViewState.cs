using Client.Content;
using Client.Screens;
using Client.View;
using ReactiveBindings;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The player himself: his name, his record, and what his account levels bring.</summary>
public sealed class PlayerProfileViewState : BaseMetaViewState
{
    private readonly IWindowView _profile;
    private readonly IPlayerProfileWindow _levelRewards;
    private readonly IWindowView _hintPopup;
    private readonly IWindowView _renamePopup;
    private readonly DisposableCollection _lifetime = new();
    private readonly DisposableCollection _record = new();

    public PlayerProfileViewState(BaseViewStateArgs viewArgs)
        : base(viewArgs, hasUpBar: true, cullingLobbyCamera: true, "profile.player.title")
    {
        _profile = viewArgs.WindowsStack.RegisterWindowViewForUsage("playerprofile.prefab", true);
        _levelRewards = Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<IPlayerProfileWindow>());
        _hintPopup = viewArgs.WindowsStack.RegisterPopupViewForUsage("playerprofilehintpopup.prefab", true);
        _renamePopup = viewArgs.WindowsStack.RegisterPopupViewForUsage("renamepopup.prefab", true);
        Use<MetaTutorialUpdater>();
    }

    public override string StateId => "meta_player_profile";

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel)
    {
        WindowActionsStack.AddAction(() => SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState()));
        var profile = new PlayerProfileProperties(_profile.ViewModel!);
        _lifetime
            .Retain(new PlayerNamePresenter(
                profile, _renamePopup, Parts.Get<BusySpinner>(), Parts.Get<Refusals>(), _hintPopup, applicationModel.MetaData!))
            .Retain(new MessagePresenter(profile));
    }

    /// <summary>A match that he has left ends without him, and counts. The name that he may be typing stays.</summary>
    protected override void OnPlayerChanged(IMetaData metaData)
    {
        var (profile, player, tharnDb) = (new PlayerProfileProperties(_profile.ViewModel!), metaData.LatestPlayerSnapshot!,
            ViewArgs.TharnDb!);
        _record.Release();
        _record
            .Retain(new PlayerExperiencePresenter(profile, player))
            .Retain(new PlayerLeaguePresenter(profile, tharnDb, player, () => SetNewState(new LeaguesViewState(ViewArgs))))
            .Retain(new PlayerStatsPresenter(profile, player))
            .Retain(new PlayerMedalsPresenter(profile, Parts.Get<AchievementDb>(), player))
            .Retain(new PlayerTharnSlotsTooltipPresenter(profile, tharnDb, player))
            .Retain(new PlayerLevelRewardsPresenter(profile, player));
        SetPlayerData(metaData);
    }

    protected override void OnExitMetaDerived()
    {
        _record.Release();
        _lifetime.Release();
    }

    private void SetPlayerData(IMetaData metaData)
    {
        var player = metaData.LatestPlayerSnapshot!;
        if (!player.Profile.Progression.TryGetValue(out var progress)) return;
        var rewards = Enumerable.Range(1, progress.Progression.MaxLevel)
            .ToDictionary(level => level, level => GetLevelReward(metaData, progress.Progression, level));
        RewardsHelper.CollectRewardsOnPlayerLevelUp(metaData, player.Experiments, rewards, isRewardPopup: false);
        _levelRewards.SetRewardsByLevel(rewards, progress.CurrentLevel, Parts.Get<ICommonTooltipPopup>());
    }

    /// <summary>The first level is what everybody begins with.</summary>
    private static List<BaseRewardContent> GetLevelReward(IMetaData metaData, PlayerProgression progression, int level) =>
        level == 1
            ? [.. metaData.Catalog.Raw.Currencies.Where(currency => currency.InitialAmount > 0)
                .Select(currency => RewardParser.CreateCurrencyWithShardReward(metaData, currency.Currency, currency.InitialAmount))]
            : progression.GetLevelEntry(level - 1).RewardContent.TryGetValue(out var content)
                ? RewardParser.ParseWellKnownLootBox(metaData, content)
                : [];
}
