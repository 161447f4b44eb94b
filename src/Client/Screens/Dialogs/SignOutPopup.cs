using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Asks before the player signs out.</summary>
public sealed class SignOutPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), ISignOutPopup
{
    public UIMessage Ok { get; } = new();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.SignOutPopupHeader, LocalizationKeys.SignOutPopupText);
        Widget.InitializeTwoButtons(
            "settings.account.signout", LocalizationKeys.LeaveGamePopupCancel, PopupButtonColor.Red, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(Ok.Set);
        Widget.SecondButton.Clicked.AddListener(Close.Set);
    }
}
