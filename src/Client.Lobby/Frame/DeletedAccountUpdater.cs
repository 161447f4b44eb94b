using Client.Screens;
using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>Somebody else has deleted the player's account while he was here: he is told, and begins where everybody does.</summary>
public sealed class DeletedAccountUpdater(ICommonDialog dialog, IViewStateSetter view, BaseViewStateArgs viewArgs) : LobbyUpdater
{
    private string _owner = "";
    private bool _isTold;

    public override void Enter(IApplicationModel model) => (_owner, _isTold) = (model.MetaData?.PlayerId ?? "", false);

    /// <returns>True from then on: nothing here is his.</returns>
    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        var isHis = model.MetaData is not { State: MetaState.Connected, PlayerId: var player } || player == _owner;
        if (isHis || _owner.Length == 0) return false;
        if (!_isTold)
        {
            _isTold = true;
            dialog.SetData("settings.deleteme.done.header", "common.button.ok", "settings.deleteme.done.text");
            dialog.Show();
        }
        else if (dialog.Close.TryGet())
        {
            view.SetNewState(viewArgs.ViewStateFactory.CreateMetaConnectingViewState());
        }

        return true;
    }
}
