using Client.Kit;
using Client.Screens;
using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Asks before the player leaves a match, and says what that costs.</summary>
public sealed class LeaveMatchPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), ILeaveMatchPopup
{
    private double _askedAt;

    public UIMessage Leave { get; } = new();

    public bool IsRead => IsShown && Now - _askedAt >= PriceButton.SecondsToRead;

    private double Now => Widget.SceneObject.Runtime.Clock.Time;

    public void SetData(bool eliminated)
    {
        var (first, second) = (Widget.FirstButton.Clicked, Widget.SecondButton.Clicked);
        first.RemoveAllListeners();
        second.RemoveAllListeners();
        // Who is out loses nothing by leaving, so that is the main choice then.
        first.AddListener(eliminated ? Close.Set : Confirm);
        second.AddListener(eliminated ? Confirm : Close.Set);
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

    protected override void OnShow() => _askedAt = Now;

    /// <summary>The question comes up under the pointer.</summary>
    private void Confirm()
    {
        if (IsRead) Leave.Set();
    }
}
