using Client.Screens;
using Client.Sound;
using Client.Startup;
using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>The player's home between two matches, where his team stands: from here he goes everywhere else.</summary>
public sealed class LobbyViewState : BaseMetaViewState
{
    private readonly ILobbyWindow _lobbyWindow;
    private readonly ICommonDialog _quitPopup;
    private readonly int? _withSlotFadeIn;
    private readonly bool _withCameraMove;

    /// <param name="viewArgs">The client's services.</param>
    /// <param name="withSlotFadeIn">A slot that has just got its creature, which walks in; counted from 0.</param>
    /// <param name="withCameraMove">The camera comes in from afar, as after a match.</param>
    public LobbyViewState(BaseViewStateArgs viewArgs, int? withSlotFadeIn, bool withCameraMove) : base(viewArgs, true, false)
    {
        (_withSlotFadeIn, _withCameraMove) = (withSlotFadeIn, withCameraMove);
        _lobbyWindow = Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<ILobbyWindow>());
        _quitPopup = viewArgs.WindowsStack.RegisterPopupForUsage<ICommonDialog>();
        Parts.Get<RewardContainer>();
        Use<RewardPopupUpdater>();
        Use<TeamUpdater>();
        Use<LobbyStoreUpdater>();
        Use<BlackMarketLobbyUpdater>();
        Use<CinemaUpdater>();
        PopupSequenceUpdater.SetSequence([Parts.Get<RewardContainerSequenceElement>()]);
    }

    public override string StateId => "meta_lobby";

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel)
    {
        WindowActionsStack.AddAction(ShowQuitGamePopup);
        _lobbyWindow.Open(isDelayed: _withSlotFadeIn is not null);
        if (_withSlotFadeIn is { } slot) ViewArgs.Lobby3DView?.InitSlotFadeInTransition(slot);
        else ViewArgs.Lobby3DView?.InitCameraBaseTransition(immediately: !_withCameraMove);
        AudioWrapper.StartMusic(MusicThemeType.Meta);
        AudioWrapper.SetMetaMusicState(MetaMusicState.Default);
    }

    protected override void OnPreModelUpdateMetaDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        ViewArgs.Lobby3DView?.Update();
        if (!IsBusy && _lobbyWindow.Play)
        {
            modelOperations.StartGameSearching();
            SetNewState(ViewArgs.ViewStateFactory!.CreateGameSearchingViewState());
            return;
        }

        if (_quitPopup.Ok.TryGet()) Engine.Runtime.Current.Quit();
        if (!_quitPopup.Close.TryGet()) return;
        _quitPopup.Hide();
        WindowActionsStack.AddAction(ShowQuitGamePopup);
    }

    protected override void OnPlayerChanged(IMetaData metaData) =>
        ViewArgs.Lobby3DView?.ShowTeam(metaData.LatestPlayerSnapshot!.DropTeam);

    private void ShowQuitGamePopup()
    {
        _quitPopup.SetData(
            "common.leavegame", "common.button.leave", "common.button.stay", "", PopupButtonColor.Red, PopupButtonColor.Green);
        _quitPopup.Show();
    }
}
