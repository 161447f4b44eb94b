using Client.Screens;
using Client.Support;
using Client.View;
using Session.Models;

namespace Client.Startup;

/// <summary>
/// Tells the player when the backend is out of reach, calmly: nothing for a moment's gap, then that the client is trying, and only after
/// that a question. The session itself connects again without being asked.
/// </summary>
public sealed class ReconnectionViewUpdater(
    IMetaNoConnectionPopup noConnectionPopup, IMetaReconnectionPopup reconnectionPopup, IWindowsStack windowsStack, ISupportWrapper support)
{
    private const double NoConnectionDelay = 5;
    private const double ConnectingDuration = 10;

    private MetaReconnectionPopupState _popupState;
    private double _noMetaConnectionTimer;

    /// <summary>The player is asked because of the connection alone, and not because something that he wanted got lost.</summary>
    private bool _asksForConnection;

    private enum MetaReconnectionPopupState
    {
        Hidden = 0,
        InProgress = 1,
        Success = 2,
        Failure = 3,
        NoConnection = 4,
    }

    /// <summary>The player is asked what to do, so he does not expect anything of what he pressed before.</summary>
    public bool Asks => _popupState == MetaReconnectionPopupState.NoConnection;

    /// <summary>Call it once a frame. True when the backend can be asked, and nothing here covers the screen.</summary>
    /// <param name="deltaTime">Unscaled seconds.</param>
    public bool IsConnected(IApplicationModel applicationModel, double deltaTime)
    {
        if (applicationModel.MetaData is { AsksPlayer: true })
        {
            _noMetaConnectionTimer = 0;
            return false;
        }

        _noMetaConnectionTimer += deltaTime;
        if (_popupState == MetaReconnectionPopupState.Hidden && applicationModel.MetaData is { IsValidSinceLastRequest: false })
        {
            _asksForConnection = false;
            ShowDialog();
            return false;
        }

        var isConnecting = applicationModel.State == ApplicationState.ConnectingToMeta;
        switch (_popupState)
        {
            case MetaReconnectionPopupState.Hidden when !isConnecting:
                _noMetaConnectionTimer = 0;
                return true;
            case MetaReconnectionPopupState.Hidden when _noMetaConnectionTimer > NoConnectionDelay:
                ShowProgress();
                break;
            case MetaReconnectionPopupState.InProgress when !isConnecting:
                SetState(MetaReconnectionPopupState.Success);
                reconnectionPopup.ShowSuccess();
                break;
            case MetaReconnectionPopupState.InProgress when _noMetaConnectionTimer > ConnectingDuration:
                SetState(MetaReconnectionPopupState.Failure);
                reconnectionPopup.ShowFailure();
                break;
            case MetaReconnectionPopupState.Success when !isConnecting:
                if (!reconnectionPopup.IsShown || !reconnectionPopup.IsComplete) break;
                SetState(MetaReconnectionPopupState.Hidden);
                reconnectionPopup.Hide();
                break;
            case MetaReconnectionPopupState.Success or MetaReconnectionPopupState.Failure:
                ShowNoConnection();
                break;
            case MetaReconnectionPopupState.NoConnection when _asksForConnection && !isConnecting:
                // The question has answered itself.
                noConnectionPopup.Hide();
                ShowProgress();
                break;
            case MetaReconnectionPopupState.NoConnection:
                Answer(isConnecting);
                break;
        }

        return false;
    }

    /// <summary>Once the outcome could be read.</summary>
    public void ShowNoConnection()
    {
        if (!reconnectionPopup.IsComplete) return;
        reconnectionPopup.Hide();
        _asksForConnection = true;
        ShowDialog();
    }

    private void Answer(bool isConnecting)
    {
        if (noConnectionPopup.Reconnect.TryGet())
        {
            noConnectionPopup.Hide();
            if (isConnecting) ShowProgress();
            else SetState(MetaReconnectionPopupState.Hidden);
        }

        if (noConnectionPopup.Support.TryGet()) support.OpenSupportWindow();
    }

    private void ShowDialog()
    {
        SetState(MetaReconnectionPopupState.NoConnection);
        windowsStack.ShowPopup(noConnectionPopup);
    }

    private void ShowProgress()
    {
        SetState(MetaReconnectionPopupState.InProgress);
        windowsStack.ShowPopup(reconnectionPopup);
        reconnectionPopup.ShowProgress();
    }

    private void SetState(MetaReconnectionPopupState state) => (_popupState, _noMetaConnectionTimer) = (state, 0);
}
