using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Asks whether the device may tell the player what waits for him.</summary>
public sealed class PushNotificationsPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), IPushNotificationsPopup
{
    public UIMessage Ok { get; } = new();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody("push.header", "push.text");
        Widget.InitializeTwoButtons("rateus.later", "common.yes", PopupButtonColor.Blue, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.Background!.GetComponent<Button>()!);
        Widget.SecondButton.Clicked.AddListener(Ok.Set);
    }
}
