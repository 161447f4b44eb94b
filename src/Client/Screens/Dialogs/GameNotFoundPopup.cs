using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>The match that the player wanted to come back to is over.</summary>
public sealed class GameNotFoundPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), IGameNotFoundPopup
{
    public bool Confirmed { get; private set; }

    public override void Show()
    {
        Confirmed = false;
        base.Show();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.GameNotFoundPopupHeader, LocalizationKeys.GameNotFoundPopupText);
        Widget.InitializeOneButton(LocalizationKeys.CommonButtonOk, PopupButtonColor.Green);
        Widget.SecondButton.Clicked.AddListener(() => Confirmed = true);
    }
}
