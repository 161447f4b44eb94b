using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Offers the hints again to a player who has been away for long.</summary>
public sealed class TutorialWelcomeBackPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<TutorialWelcomeBackPopupWidget>(prefabsProvider, uiRootProvider, "tutorialwelcomebackpopup.prefab", true),
        ITutorialWelcomeBackPopup
{
    public UIMessage Reset { get; } = new();

    public void SetDaysSinceLastLogin(int daysSinceLastLogin) =>
        Widget.Header.Localize(LocalizationKeys.TutorialRetryPopupHeader, daysSinceLastLogin);

    protected override void OnWidgetInstantiate()
    {
        Widget.Cancel.Clicked.AddListener(Close.Set);
        Widget.Close.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.CloseBG);
        Widget.Reset.Clicked.AddListener(Reset.Set);
    }
}

/// <summary>The parts of <see cref="TutorialWelcomeBackPopup"/>.</summary>
public sealed class TutorialWelcomeBackPopupWidget : Component
{
    public Button Cancel = null!;
    public Button Close = null!;
    public Button CloseBG = null!;
    public Button Reset = null!;
    public Text Header = null!;
}
