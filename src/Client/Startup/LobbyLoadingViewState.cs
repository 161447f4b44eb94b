using Client.Screens;
using Client.View;
using Session.Models;

namespace Client.Startup;

/// <summary>Every way to the lobby leads through here, so whatever is left of a match ends here: its connection and its map.</summary>
public sealed class LobbyLoadingViewState(BaseViewStateArgs viewArgs) : BaseViewState(viewArgs)
{
    public override string StateId => "lobby_loading";

    protected override void RegisterWindows() => ViewArgs.WindowsStack.RegisterWindowForUsage<IResourcesLoadingWindow>();

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        ViewArgs.Lobby3DView?.SetActive(true);
        if (applicationModel.MetaData is { } metaData) ViewArgs.TutorialModel?.RefreshTutorial(metaData);
    }

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel) =>
        modelOperations.Disconnect();

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        var world = ViewArgs.World3DView!;
        if (world.IsLoading || applicationModel.State != ApplicationState.Idle) return;
        world.UnloadWorld();
        SetNewState(ViewArgs.ViewStateFactory!.CreateLobbyViewState(null, true));
    }
}
