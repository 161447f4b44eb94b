using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>The connection to the backend is lost.</summary>
public sealed class MetaNoConnectionPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), IMetaNoConnectionPopup
{
    public UIMessage Reconnect { get; } = new();

    public UIMessage Support { get; } = new();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.NoConnectionPopupHeader, LocalizationKeys.NoConnectionPopupText);
        Widget.InitializeTwoButtons(
            LocalizationKeys.MetaReconnectionPopupSupportButton, LocalizationKeys.NoConnectionPopupButton,
            PopupButtonColor.Blue, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(Support.Set);
        Widget.SecondButton.Clicked.AddListener(Reconnect.Set);
    }
}
