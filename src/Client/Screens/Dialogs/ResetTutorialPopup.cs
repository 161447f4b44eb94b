using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Asks before all hints come back.</summary>
public sealed class ResetTutorialPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), IResetTutorialPopup
{
    public UIMessage Restart { get; } = new();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.TutorialResetPopupHeader, LocalizationKeys.TutorialResetPopupText);
        Widget.InitializeTwoButtons(
            LocalizationKeys.TutorialResetCancel, LocalizationKeys.TutorialResetReset, PopupButtonColor.Blue, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(Close.Set);
        Widget.SecondButton.Clicked.AddListener(Restart.Set);
    }
}
