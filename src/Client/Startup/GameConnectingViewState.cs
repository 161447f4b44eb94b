using Client.Screens;
using Client.View;
using Session.Models;

namespace Client.Startup;

/// <summary>The straight way into a match on a known server: connects, loads the map and opens the battle.</summary>
public sealed class GameConnectingViewState(BaseViewStateArgs viewArgs) : WayInViewState(viewArgs)
{
    private readonly IGameConnectingWindow _gameConnectingWindow = viewArgs.WindowsStack.RegisterWindowForUsage<IGameConnectingWindow>();
    private readonly MatchMapLoader _mapLoader = new(viewArgs);

    public override string StateId => "game_connection";

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        base.OnPreModelUpdateDerived(modelOperations, applicationModel);
        if (_gameConnectingWindow.Cancel.TryGet()) modelOperations.Disconnect();
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        if (!WatchConnection(applicationModel) || applicationModel.State != ApplicationState.InGame || ViewArgs.World3DView!.IsLoading)
            return;
        if (_mapLoader.Load(applicationModel, null, out var isLeft)) SetNewState(Factory.CreateBattleViewState());
        else if (isLeft) SetNewState(Factory.CreateLobbyLoadingViewState());
    }
}
