using Client.Screens;
using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Asks before the player leaves a match, and says what that costs.</summary>
public sealed class LeaveMatchPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), ILeaveMatchPopup
{
    public UIMessage Leave { get; } = new();

    public void SetData(bool eliminated)
    {
        var (first, second) = (Widget.FirstButton.Clicked, Widget.SecondButton.Clicked);
        first.RemoveAllListeners();
        second.RemoveAllListeners();
        // Who is out loses nothing by leaving, so that is the main choice then.
        first.AddListener(eliminated ? Close.Set : Leave.Set);
        second.AddListener(eliminated ? Leave.Set : Close.Set);
        if (eliminated)
        {
            Widget.InitializeBody(LocalizationKeys.LeaveMatchPopupHeaderEliminated, LocalizationKeys.LeaveMatchPopupTextEliminated);
            Widget.InitializeTwoButtons(
                LocalizationKeys.LeaveGamePopupCancel, LocalizationKeys.LeaveGamePopupConfirm,
                PopupButtonColor.Blue, PopupButtonColor.Green);
            return;
        }

        Widget.InitializeBody(LocalizationKeys.LeaveMatchPopupHeader, LocalizationKeys.LeaveMatchPopupText);
        Widget.InitializeTwoButtons(
            LocalizationKeys.LeaveGamePopupConfirm, LocalizationKeys.LeaveGamePopupCancel, PopupButtonColor.Red, PopupButtonColor.Green);
    }
}
