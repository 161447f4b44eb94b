using Client.Screens;
using Client.View;
using Session.Models;

namespace Client.Startup;

/// <summary>Waits until the client knows its player.</summary>
public sealed class MetaConnectingViewState(BaseViewStateArgs viewArgs) : BaseViewState(viewArgs)
{
    public override string StateId => "meta_connection";

    protected override void RegisterWindows() => ViewArgs.WindowsStack.RegisterWindowForUsage<IResourcesLoadingWindow>();

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        if (applicationModel.State == ApplicationState.Idle) SetNewState(ViewArgs.ViewStateFactory!.CreateLobbyLoadingViewState());
    }
}
