using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>The match that the player wanted to come back to is over.</summary>
public sealed class GameNotFoundPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), IGameNotFoundPopup
{
    public bool Confirmed => Close.TryGet();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.GameNotFoundPopupHeader, LocalizationKeys.GameNotFoundPopupText);
        Widget.InitializeOneButton(LocalizationKeys.CommonButtonOk, PopupButtonColor.Green);
        Widget.SecondButton.Clicked.AddListener(Close.Set);
    }
}
