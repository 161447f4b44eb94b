using Client.Screens;
using Session.Models;

namespace Client.Lobby;

/// <summary>Closes the dialog in which the other updaters of a place say what went wrong.</summary>
public sealed class ErrorDialogUpdater(ICommonDialog dialog) : LobbyUpdater
{
    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (dialog.IsShown && dialog.Close.TryGet()) dialog.Hide();
        return false;
    }
}
