using Client.Screens;
using Client.View;
using Session.Models;

namespace Client.Startup;

/// <summary>The client's first place: its own loading screen takes over from the one that the window opened with.</summary>
public sealed class InitViewState(BaseViewStateArgs viewArgs) : BaseViewState(viewArgs)
{
    public override string StateId => "resources_loading";

    protected override void RegisterWindows() => ViewArgs.WindowsStack.RegisterWindowForUsage<IResourcesLoadingWindow>();

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        ViewArgs.Lobby3DView?.SetActive(true);
        ViewArgs.InitialLoadingScreen?.Destroy();
    }

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel) =>
        SetNewState(ViewArgs.ViewStateFactory.CreateMetaConnectingViewState());
}
