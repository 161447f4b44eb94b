using Client.Screens;
using Client.Sound;
using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>The slides that explain the game.</summary>
public sealed class TutorialViewState : BaseMetaViewState
{
    public TutorialViewState(BaseViewStateArgs viewArgs) : base(viewArgs, hasUpBar: false, cullingLobbyCamera: true) =>
        viewArgs.WindowsStack.RegisterWindowForUsage<ITutorialWindow>();

    public override string StateId => "meta_tutorial";

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel)
    {
        WindowActionsStack.AddAction(() => SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState()));
        Parts.Get<INotifyHelper>().Tutorial = false;
        AudioWrapper.SetMetaMusicState(MetaMusicState.Tutorial);
    }

    protected override void OnExitMetaDerived() => AudioWrapper.SetMetaMusicState(MetaMusicState.Default);
}
