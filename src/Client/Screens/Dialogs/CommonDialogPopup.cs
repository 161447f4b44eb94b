using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <inheritdoc cref="ICommonDialog"/>
public sealed class CommonDialogPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), ICommonDialog
{
    public UIMessage Ok { get; } = new();

    public void SetData(string headerKey, string buttonKey, string textKey) =>
        SetData(headerKey, textKey, buttonKey, PopupButtonColor.Green);

    public void SetData(string buttonKey, LocalizeData header, LocalizeData text)
    {
        Widget.InitializeBody(header, text);
        Widget.InitializeOneButton(buttonKey, PopupButtonColor.Green);
    }

    public void SetData(
        string headerKey, string button1Key, string button2Key, string textKey,
        PopupButtonColor firstButtonColor, PopupButtonColor secondButtonStyle)
    {
        Widget.InitializeBody(headerKey, textKey);
        Widget.InitializeTwoButtons(button1Key, button2Key, firstButtonColor, secondButtonStyle);
    }

    public void SetData(string headerKey, string textKey, string button1Key, PopupButtonColor firstButtonColor)
    {
        Widget.InitializeBody(headerKey, textKey);
        Widget.InitializeOneButton(button1Key, firstButtonColor);
    }

    public void SetData(string button1, string button2, LocalizeData header, LocalizeData text)
    {
        Widget.InitializeBody(header, text);
        Widget.InitializeTwoButtons(button1, button2, PopupButtonColor.Red, PopupButtonColor.Green);
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.FirstButton.Clicked.AddListener(Ok.Set);
        Widget.SecondButton.Clicked.AddListener(Close.Set);
    }
}
