using Client.Screens;
using Client.Sound;
using Client.Startup;
using Client.View;
using Engine;
using Session.Analytics;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>The player's home between two matches, where his team stands: from here he goes everywhere else.</summary>
public class LobbyViewState : BaseMetaViewState, IRewardShowHandler
{
    /// <summary>Seconds for which a press on the play button waits for a backend that is out of reach.</summary>
    private const double Patience = 20;

    /// <summary>Seconds after which automated play goes on.</summary>
    private const double AutoMMDelayToBattle = 5;

    /// <summary>Metres from the camera: the court ends there, and a map's longer reach would only make its shadows coarser.</summary>
    private const float ShadowReach = 45;

    private readonly ILobbyWindow _lobbyWindow;
    private readonly ICommonDialog _quitPopup;
    private readonly int? _withSlotFadeIn;
    private readonly bool _withCameraMove;
    private readonly double _autoMMTimeToBattle;
    private double _wantsToPlaySince = double.NegativeInfinity;

    /// <param name="viewArgs">The client's services.</param>
    /// <param name="withSlotFadeIn">A slot that has just got its creature, which walks in; counted from 0.</param>
    /// <param name="withCameraMove">The camera comes in from afar, as after a match.</param>
    public LobbyViewState(BaseViewStateArgs viewArgs, int? withSlotFadeIn, bool withCameraMove)
        : base(viewArgs, hasUpBar: true, cullingLobbyCamera: false)
    {
        (_withSlotFadeIn, _withCameraMove) = (withSlotFadeIn, withCameraMove);
        _autoMMTimeToBattle = viewArgs.PrefsDataProvider is { CommonData.DebugData.AutoMM: true }
            ? Now + AutoMMDelayToBattle
            : double.PositiveInfinity;
        _lobbyWindow = Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<ILobbyWindow>());
        _quitPopup = viewArgs.WindowsStack.RegisterPopupForUsage<ICommonDialog>();
        Parts.Add(new LobbyEntrance(IsAfterMatch: withCameraMove && withSlotFadeIn is null));
        // While the screens load, so that the creature room opens at once.
        if (viewArgs.FindService(typeof(IProfile3DView)) is IProfile3DView { State: Profile3DState.Unloaded } stage) stage.LoadViewAsync();
        Use<TeamUpdater>();
        Use<BattleChestUpdater>();
        Use<LobbyStoreUpdater>();
        Use<BlackMarketLobbyUpdater>();
        Use<CinemaUpdater>();
        Use<BattlePassUpdater>();
        Use<SeasonLobbyUpdater>();
        Use<SquadsLobbyUpdater>();
        Use<TutorialWelcomeBackUpdater>();
        Use<LobbyTutorialUpdater>();
        Use<RateUsUpdater>();
        // What comes first in the list is shown first, whatever has come up meanwhile.
        PopupSequenceUpdater.SetSequence(
        [
            new LeaveGameSequenceElement(_quitPopup),
            new LobbyCameraMovingSequenceElement(viewArgs.Lobby3DView!, withSlotFadeIn is not null),
            Parts.Get<ChangeLeaguePopupSequenceElement>(),
            Parts.Get<NonClassifiedRewardPopupSequenceElement>(),
            Parts.Get<RewardContainerSequenceElement>(),
            Parts.Get<AutoCraftSequenceElement>(),
            Parts.Get<LeagueResetSequenceElement>(),
            Parts.Get<ExpChangeSequenceElement>(),
            Parts.Get<LevelUpSequenceElement>(),
            Parts.Get<CompensationSequenceElement>(),
            Parts.Get<RateUsSequenceElement>(),
            Parts.Get<BattlePassPurchaseSequenceElement>(),
            Parts.Get<BattlePassSoonEndingSequenceElement>(),
            Parts.Get<BattlePassOverSequenceElement>(),
            Parts.Get<ShowOfferSequenceElement>(),
            Parts.Get<StorePendingPurchaseSequenceElement>(),
            Parts.Get<NewsSequenceElement>(),
            Parts.Get<TutorialWelcomeBackSequenceElement>(),
        ]);
    }

    public override string StateId => "meta_lobby";

    /// <summary>Nobody can leave for a map while another scene is on its way.</summary>
    protected override bool AreResourcesLoaded => base.AreResourcesLoaded && ViewArgs.World3DView is not { IsLoading: true };

    private double Now => ViewArgs.Time!.UnscaledTime;

    /// <summary>Whoever has bought a slot wants to fill it.</summary>
    public void OnEndShow(IApplicationModel applicationModel, RewardCollection rewards)
    {
        if (rewards is { Origin: RewardOrigin.DropTeamSlotPurchase, Contents: [TharnSlotRewardContent slot, ..] })
            SetNewState(new ProfileViewState(ViewArgs, slot.Id));
    }

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel)
    {
        WindowActionsStack.AddAction(ShowQuitGamePopup);
        _lobbyWindow.SetFeedbackTooltip(
            applicationModel.MetaData is { GamesCount: > 1 } && ViewArgs.PrefsDataProvider?.AccountData is { SurveyCount: 0 });
        _lobbyWindow.Open(isDelayed: _withSlotFadeIn is not null);
        ShowTeam();
        if (Runtime.Current.Graphics.Pipeline is GGXRenderPipelineAsset) GGXRenderSettings.ShadowDistance = ShadowReach;
        AudioWrapper.StartMusic(MusicThemeType.Meta);
        AudioWrapper.SetMetaMusicState(MetaMusicState.Default);
        ViewArgs.AnalyticsService?.SendAppLaunchFunnelEvent(AppLaunchFunnelEvent.LobbyLoaded, default);
        Log.Info($"Lobby loaded on: {Runtime.Current.Clock.UnscaledTime}");
    }

    protected override void OnPreModelUpdateMetaDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        ViewArgs.Lobby3DView?.Update();
        AnswerQuitPopup();
        if (_lobbyWindow.Court) ViewArgs.Lobby3DView?.Tap(Runtime.Current.Input.MousePosition);
        // Automated play waits for no popup.
        var goesOn = Now > _autoMMTimeToBattle;
        if (IsBusy && !goesOn) return;
        if (goesOn || _lobbyWindow.Play || Now - _wantsToPlaySince < Patience)
        {
            modelOperations.StartGameSearching();
            SetNewState(ViewArgs.ViewStateFactory.CreateGameSearchingViewState());
        }
        else if (_lobbyWindow.Help)
        {
            ViewArgs.SupportWrapper.OpenSupportWindow();
        }
        else if (FindWay() is { } way)
        {
            SetNewState(way);
        }
    }

    protected override void OnPressedWhileConnecting()
    {
        if (_lobbyWindow.Play && !IsBusy) _wantsToPlaySince = Now;
    }

    protected override void OnPlayerChanged(IMetaData metaData)
    {
        ViewArgs.Lobby3DView?.ShowTeam(metaData.LatestPlayerSnapshot!.DropTeam);
        // An answer comes with the player's data.
        ViewArgs.SupportWrapper.SetNotification(_lobbyWindow.SetSupportNotify);
        var (catalog, player) = (metaData.Catalog, metaData.LatestPlayerSnapshot!);
        if (!player.Profile.Progression.TryGetValue(out var progression)) return;
        var level = progression.CurrentLevel;
        _lobbyWindow.SetQuestsEnabled(catalog.QuestConfig.Enabled && catalog.QuestConfig.CheckRequirements(level));
        _lobbyWindow.SquadAvailable(catalog.SquadConfig.Enabled && level >= catalog.SquadConfig.PlayerRequiredLevel);
        _lobbyWindow.ShowSeason(metaData, ViewArgs.PrefsDataProvider?.AccountData);
    }

    protected override void OnExitMetaDerived() => ViewArgs.SupportWrapper.ResetNotificationAction();

    /// <summary>Each place of the lobby has its button here. Null where none was pressed.</summary>
    private BaseViewState? FindWay() => _lobbyWindow switch
    {
        { Tutorial: true } => new TutorialViewState(ViewArgs),
        { Feedback: true } => new FeedbackViewState(ViewArgs),
        _ => null,
    };

    private void ShowTeam()
    {
        if (_withSlotFadeIn is not { } slot)
        {
            ViewArgs.Lobby3DView?.InitCameraBaseTransition(immediately: !_withCameraMove);
            return;
        }

        Parts.Get<IMetaUpBarWindow>().BuySlot();
        ViewArgs.Lobby3DView?.InitSlotFadeInTransition(slot);
    }

    private void AnswerQuitPopup()
    {
        if (_quitPopup.Ok.TryGet()) Runtime.Current.Quit();
        if (!_quitPopup.Close.TryGet()) return;
        _quitPopup.Hide();
        WindowActionsStack.AddAction(ShowQuitGamePopup);
    }

    private void ShowQuitGamePopup()
    {
        _quitPopup.SetData(
            "common.leavegame", "common.button.leave", "common.button.stay", "", PopupButtonColor.Red, PopupButtonColor.Green);
        _quitPopup.Show();
    }
}
