using Client.Battle.States;
using Client.Models;
using Client.Screens;
using Client.View.States;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>The straight way into a match, without a lobby: connects, loads the map and opens the battle.</summary>
public sealed class GameConnectingViewState : BaseViewState
{
    private readonly IGameConnectingWindow _gameConnectingWindow;
    private readonly GameNotFoundPopupUpdater _gameNotFoundPopupUpdater;
    private bool _shouldLoadMap = true;

    public GameConnectingViewState(BaseViewStateArgs viewArgs) : base(viewArgs)
    {
        _gameConnectingWindow = viewArgs.WindowsStack.RegisterWindowForUsage<IGameConnectingWindow>();
        _gameNotFoundPopupUpdater = new GameNotFoundPopupUpdater(viewArgs.WindowsStack.RegisterPopupForUsage<IGameNotFoundPopup>());
    }

    public override string StateId => "game_connection";

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (!_gameConnectingWindow.Cancel.TryGet()) return;
        if (applicationModel.State == ApplicationState.GameSearching) modelOperations.FinishGameSearching();
        else modelOperations.Disconnect();
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        _gameNotFoundPopupUpdater.PostModelUpdate(applicationModel.GameNotFound, out var skipTheRest, out var confirmed);
        if (skipTheRest) return;
        var (factory, world) = (ViewArgs.ViewStateFactory!, ViewArgs.World3DView!);
        var isOnTheWay = applicationModel.State is ApplicationState.ConnectingToGame or ApplicationState.GameSearching;
        if (confirmed || (applicationModel.State != ApplicationState.InGame && !isOnTheWay)) SetNewState(factory.CreateLobbyLoadingViewState());
        else if (isOnTheWay || world.IsLoading) return;
        else if (!_shouldLoadMap) SetNewState(factory.CreateBattleViewState());
        else
        {
            _shouldLoadMap = false;
            world.LoadWorldAsync(applicationModel.InterpolatedState!.RuleBook.Map[SingletonUtils.EntityId]!.PrefabId);
        }
    }
}
