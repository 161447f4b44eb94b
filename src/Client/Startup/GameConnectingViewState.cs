using Client.Screens;
using Client.View;
using Session.Models;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>The straight way into a match on a known server: connects, loads the map and opens the battle.</summary>
public sealed class GameConnectingViewState(BaseViewStateArgs viewArgs) : WayInViewState(viewArgs)
{
    private readonly IGameConnectingWindow _gameConnectingWindow = viewArgs.WindowsStack.RegisterWindowForUsage<IGameConnectingWindow>();
    private bool _shouldLoadMap = true;

    public override string StateId => "game_connection";

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        base.OnPreModelUpdateDerived(modelOperations, applicationModel);
        if (_gameConnectingWindow.Cancel.TryGet()) modelOperations.Disconnect();
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        var world = ViewArgs.World3DView!;
        if (!WatchConnection(applicationModel) || applicationModel.State != ApplicationState.InGame || world.IsLoading) return;
        if (_shouldLoadMap)
        {
            _shouldLoadMap = false;
            world.LoadWorldAsync(applicationModel.InterpolatedState!.RuleBook.Map[SingletonUtils.EntityId]!.PrefabId);
            return;
        }

        SetNewState(Factory.CreateBattleViewState());
    }
}
