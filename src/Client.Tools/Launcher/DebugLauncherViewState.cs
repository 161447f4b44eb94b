using Client.Screens;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Sim.Systems;

namespace Client.Tools;

/// <summary>Takes the lobby's place for developers: they choose a game server, a match of it, or one on this machine.</summary>
/// <param name="startsLocalGame">He need not press the button for the last of these.</param>
public sealed class DebugLauncherViewState(BaseViewStateArgs viewArgs, bool startsLocalGame = false) : BaseViewState(viewArgs)
{
    private readonly IDebugLauncherWindow _debugLauncherWindow = viewArgs.WindowsStack.RegisterWindowForUsage<IDebugLauncherWindow>();
    private bool _startsLocalGame = startsLocalGame;
    private AsyncResult<string>? _asyncResult;

    public override string StateId => "debug_launcher";

    protected override void OnEnterDerived(IApplicationModel applicationModel) => ViewArgs.Lobby3DView?.SetActive(false);

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (_debugLauncherWindow.CreateAndConnect.TryGet(out var address, out var name)) modelOperations.CreateAndConnect(address, name);
        else if (_debugLauncherWindow.RefreshRoomList.TryGet(out address))
            _asyncResult = modelOperations.GameServerRequestModel.GetRoomList(address);
        else if (_debugLauncherWindow.PlayLocal.TryGet(out name)) modelOperations.StartLocalGame(name);
        else if (_debugLauncherWindow.ConnectToRoom.TryGet(out address, out var room, out name))
            modelOperations.Connect(address, room, name);
        if (!_startsLocalGame) return;
        _startsLocalGame = false;
        modelOperations.StartLocalGame("Player");
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        if (_asyncResult is { AsyncResultType: not AsyncResultType.InProgress } answer)
        {
            _asyncResult = null;
            if (answer.AsyncResultType == AsyncResultType.Complete) _debugLauncherWindow.UpdateRoomList(answer.Result ?? "");
            else Log.Error(answer.Result ?? "");
        }

        var factory = ViewArgs.ViewStateFactory;
        if (applicationModel.State == ApplicationState.ConnectingToGame) SetNewState(factory.CreateGameConnectingViewState());
        else if (applicationModel.State == ApplicationState.ConnectingToMeta) SetNewState(factory.CreateMetaConnectingViewState());
        // A match on this machine is there at once.
        else if (applicationModel.InterpolatedState is { RuleBook: var rules } state)
            SetNewState(factory.CreateGameMapLoadingViewState(rules.Map[SingletonUtils.EntityId], SingletonUtils.GetMatchMode(state)));
    }
}
