using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>The connection to a running match is lost.</summary>
public sealed class GameNoConnectionPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), IGameNoConnectionPopup
{
    public UIMessage Reconnect { get; } = new();

    public UIMessage LeaveGame { get; } = new();

    public void ShowInputRequest() => Widget.ShowNoConnection();

    public void ShowReconnectionProcessCircle() => Widget.ShowReconnection();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.GameReconnectionPopupHeader, LocalizationKeys.GameReconnectionPopupText);
        Widget.InitializeTwoButtons(
            LocalizationKeys.GameReconnectionLeave, LocalizationKeys.GameReconnectionReconnect,
            PopupButtonColor.Red, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(LeaveGame.Set);
        Widget.SecondButton.Clicked.AddListener(Reconnect.Set);
    }
}
