using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Asks before the player leaves a survey unfinished.</summary>
public sealed class FeedbackLeavePopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), IFeedbackLeavePopup
{
    public UIMessage Leave { get; } = new();

    /// <summary>Who presses it a second time has made up his mind, and loses no answer.</summary>
    protected override UIMessage Back => Leave;

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.FeedbackLeavePopupHeader, LocalizationKeys.FeedbackLeavePopupText);
        Widget.InitializeTwoButtons(
            LocalizationKeys.LeaveGamePopupConfirm, LocalizationKeys.FeedbackLeavePopupStay, PopupButtonColor.Red, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(Leave.Set);
        Widget.SecondButton.Clicked.AddListener(Close.Set);
    }
}
