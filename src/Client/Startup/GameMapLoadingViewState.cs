using Client.Battle.States;
using Client.Models;
using Client.Screens;
using Client.Sound;
using Client.View.States;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>Says where the battle will be while its map loads, long enough to be read.</summary>
public sealed class GameMapLoadingViewState : BaseViewState
{
    private const double MinSeconds = 3;

    private readonly double _startTime;
    private readonly IGameMapLoadingWindow _mapLoadingWindow;
    private readonly Map? _map;
    private readonly MatchMode _matchMode;
    private readonly ReconnectPopUpUpdater _reconnectPopUpUpdater;
    private bool _shouldLoadMap = true;

    public GameMapLoadingViewState(BaseViewStateArgs viewArgs, Map? map, MatchMode matchMode) : base(viewArgs)
    {
        (_map, _matchMode, _startTime) = (map, matchMode, viewArgs.Time!.UnscaledTime);
        _mapLoadingWindow = viewArgs.WindowsStack.RegisterWindowForUsage<IGameMapLoadingWindow>();
        _reconnectPopUpUpdater = new ReconnectPopUpUpdater(
            viewArgs.WindowsStack.RegisterPopupForUsage<IGameNoConnectionPopup>(), new SimpleGameplayDisconnectionFlow(),
            viewArgs.TechnicalStatisticReport, viewArgs.AnalyticsService);
    }

    public override string StateId => "game_map_loading";

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        ViewArgs.PoolManager?.Clear();
        ViewArgs.Lobby3DView?.SetActive(false);
        if (_map is null) return;
        Fill(_map, _matchMode);
        AudioWrapper.SetMetaMusicState(MetaMusicState.BattleLoading);
    }

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel) =>
        _reconnectPopUpUpdater.PreModelUpdate(applicationModel.State, modelOperations, applicationModel);

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        var (state, factory, world) = (applicationModel.State, ViewArgs.ViewStateFactory!, ViewArgs.World3DView!);
        _reconnectPopUpUpdater.PostModelUpdate(state, applicationModel);
        if (state != ApplicationState.InGame)
        {
            if (state != ApplicationState.ConnectingToGame) SetNewState(factory.CreateLobbyLoadingViewState());
            return;
        }

        if (world.IsLoading) return;
        if (_shouldLoadMap)
        {
            _shouldLoadMap = false;
            var rules = applicationModel.InterpolatedState!.RuleBook;
            var map = rules.Map[SingletonUtils.EntityId]!;
            Fill(map, rules.Match[SingletonUtils.EntityId]!.Mode);
            world.LoadWorldAsync(map.PrefabId);
            return;
        }

        if (!_reconnectPopUpUpdater.PromptShown && ViewArgs.Time!.UnscaledTime > _startTime + MinSeconds)
            SetNewState(factory.CreateBattleViewState());
    }

    private void Fill(Map map, MatchMode mode)
    {
        if (ViewArgs.MapDb?.GetSettings(map.PrefabId) is not { } settings || ViewArgs.MatchModeDb?.GetSettings(mode) is not { } modeSettings) return;
        _mapLoadingWindow.Init(settings.MapLoadingImage, settings.MapName, modeSettings);
    }
}
