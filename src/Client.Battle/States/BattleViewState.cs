using Client.Analytics;
using Client.Screens;
using Client.Sound;
using Client.Startup;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>The client's place during a match. It runs one battle state at a time, from the first choice to the result.</summary>
public sealed class BattleViewState : BaseViewState, IBattleStateSetter
{
    private const long TechnicalSendPeriod = 60000;

    private readonly GameNotFoundPopupUpdater _gameNotFoundPopupUpdater;
    private readonly IBattleUpdatersFactory _updatersFactory;
    private readonly Func<BattleWindows, IPremiumUpdater>? _createPremium;
    private IBattleUpdaters? _battleUpdaters;
    private IBattleStateFactory? _factory;
    private IBattleState? _currentState;
    private long _technicalStatisticSendTime;
    private int _currentPeriod;

    /// <summary>The player has closed the window: he is asked as if he left, and if he does, the program ends with the match.</summary>
    private bool _isClosing;

    /// <param name="updatersFactory">Makes what a match is seen with.</param>
    /// <param name="createPremium">Makes what sells premium after a match, where there is a store.</param>
    /// <param name="isFilmed">The screens of those who film are there too.</param>
    public BattleViewState(
        BaseViewStateArgs viewArgs, IBattleUpdatersFactory updatersFactory, Func<BattleWindows, IPremiumUpdater>? createPremium = null,
        bool isFilmed = false)
        : base(viewArgs)
    {
        (_updatersFactory, _createPremium) = (updatersFactory, createPremium);
        _technicalStatisticSendTime = viewArgs.Time!.ElapsedMilliseconds + TechnicalSendPeriod;
        Windows = new BattleWindows(viewArgs.WindowsStack, isFilmed);
        viewArgs.TechnicalStatisticCollector?.Clear();
        _gameNotFoundPopupUpdater = new GameNotFoundPopupUpdater(viewArgs.WindowsStack.RegisterPopupForUsage<IGameNotFoundPopup>());
    }

    public override string StateId => "BattleViewState";

    public BattleWindows Windows { get; }

    /// <summary>What the player is at; null before the battle has begun.</summary>
    public BattleState? CurrentState => _currentState?.State;

    protected override bool AreResourcesLoaded => base.AreResourcesLoaded && ViewArgs.World3DView is not { IsLoading: true };

    public void SetNewState(IBattleState state)
    {
        Log.Debug($"[BattleViewState]: {_currentState?.State.ToString() ?? "Null"} to {state.State}");
        _currentState?.OnExit();
        ViewArgs.WindowsStack.HideAll();
        _currentState = state;
        state.OnEnter();
        ViewArgs.HeatmapHelper?.ChangeWindow(state.State.ToString());
    }

    public void SendTechnicalStatistic(string gameId)
    {
        var period = $"minute_{++_currentPeriod}";
        ViewArgs.TechnicalStatisticCollector?.SendStatisticsAsync(gameId, period);
        Log.Info("view send " + period);
        _technicalStatisticSendTime = ViewArgs.Time!.ElapsedMilliseconds + TechnicalSendPeriod;
    }

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        var factory = ViewArgs.ViewStateFactory;
        if (ViewArgs.World3DView!.GetComponentInMainScene<Map>() is not { } map)
        {
            SetNewState(factory.CreateLobbyLoadingViewState());
            Log.Error("There is no map in the level ");
            return;
        }

        if (applicationModel.State != ApplicationState.InGame)
        {
            SetNewState(factory.CreateGameSearchingViewState());
            return;
        }

        if (ViewArgs.PrefsDataProvider?.AccountData is { } account) account.MatchCount++;
        _battleUpdaters = _updatersFactory.Create(Windows, applicationModel.GameStateModel!, map);
        var args = new BattleStateArgs(this, Windows, _battleUpdaters, ViewArgs) { CreatePremium = _createPremium };
        _factory = args.BattleStateFactory;
        var analytics = ViewArgs.AnalyticsService;
        analytics?.SendMatchmakingFunnelEvent(MatchmakingFunnelEvent.GameLoaded, MatchmakingFunnelEvent.ConnectedToGame);
        AudioWrapper.StartMusic(MusicThemeType.Battle);
        UiAnalyticsService.SetScreenName("battle_hud");
        WindowActionsStack.ClearAll();
        Runtime.Current.AsksBeforeClosing = AskBeforeClosing;
        SetNewState(_factory.CreateTharnSelectingState());
        // The match that begins is not counted yet.
        if (applicationModel.MetaData?.GamesCount is (1 or 4) and var count) analytics?.SendMarketingEvent($"battle_count_{count + 1}");
    }

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        // Another state of the match hides the question, and it comes back until there is an answer.
        if (_isClosing && !Windows.LeaveMatchPopup.IsShown) (_currentState as BaseBattleViewState)?.AskToLeave(applicationModel);
        var state = _currentState;
        state?.OnPreModelUpdate(modelOperations, applicationModel);
        if (state == _currentState) _isClosing &= Windows.LeaveMatchPopup.IsShown || state is DisposingState;
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        if (_currentState is null) return;
        _currentState.OnPostModelUpdate(applicationModel);
        _gameNotFoundPopupUpdater.PostModelUpdate(applicationModel.GameNotFound, out var skipTheRest, out var confirmed);
        if (confirmed) SetNewState(_factory!.CreateDisposingState());
        if (confirmed || skipTheRest) return;
        if (_currentState.State == BattleState.Disposed)
        {
            if (_isClosing)
            {
                Runtime.Current.Quit();
                return;
            }

            var (factory, isIdle) = (ViewArgs.ViewStateFactory, applicationModel.State == ApplicationState.Idle);
            SetNewState(isIdle ? factory.CreateLobbyLoadingViewState() : factory.CreateMetaConnectingViewState());
        }
        else if (ViewArgs.Time!.ElapsedMilliseconds >= _technicalStatisticSendTime
            && _currentState.State is not (BattleState.Result or BattleState.Disposing))
        {
            SendTechnicalStatistic(applicationModel.GameId);
        }
    }

    protected override void OnExitDerived()
    {
        Runtime.Current.AsksBeforeClosing = null;
        _battleUpdaters?.Dispose();
        // The next battle needs a whole map, even if it is the same.
        ViewArgs.World3DView?.UnloadWorld();
    }

    /// <summary>Who has read the question and closes the window again means it. Without a line he leaves nobody alone.</summary>
    private bool AskBeforeClosing()
    {
        if (Windows.LeaveMatchPopup.IsRead || _currentState is not BaseBattleViewState { IsConnected: true }) return false;
        return _isClosing = true;
    }
}
