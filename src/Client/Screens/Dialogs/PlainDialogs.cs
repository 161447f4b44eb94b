using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Screens;

public sealed class CommonDialogPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, PrefabNames.UniversalPopup, true), ICommonDialog
{
    public UIMessage Ok { get; } = new();

    public void SetData(string headerKey, string buttonKey, string textKey) => SetData(headerKey, textKey, buttonKey, PopupButtonColor.Yellow);

    public void SetData(string buttonKey, LocalizeData header, LocalizeData text)
    {
        Widget.InitializeBody(header, text);
        Widget.InitializeOneButton(buttonKey, PopupButtonColor.Yellow);
    }

    public void SetData(
        string headerKey, string button1Key, string button2Key, string textKey, PopupButtonColor firstButtonColor, PopupButtonColor secondButtonStyle)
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

/// <summary>Asks before the player leaves a match, and says what that costs.</summary>
public sealed class LeaveMatchPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, PrefabNames.UniversalPopup, true), ILeaveMatchPopup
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
                LocalizationKeys.LeaveGamePopupCancel, LocalizationKeys.LeaveGamePopupConfirm, PopupButtonColor.Blue, PopupButtonColor.Green);
            return;
        }

        Widget.InitializeBody(LocalizationKeys.LeaveMatchPopupHeader, LocalizationKeys.LeaveMatchPopupText);
        Widget.InitializeTwoButtons(
            LocalizationKeys.LeaveGamePopupConfirm, LocalizationKeys.LeaveGamePopupCancel, PopupButtonColor.Red, PopupButtonColor.Green);
    }
}

public sealed class FeedbackLeavePopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, PrefabNames.UniversalPopup, true), IFeedbackLeavePopup
{
    public UIMessage Leave { get; } = new();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.FeedbackLeavePopupHeader, LocalizationKeys.FeedbackLeavePopupText);
        Widget.InitializeTwoButtons(
            LocalizationKeys.LeaveGamePopupConfirm, LocalizationKeys.FeedbackLeavePopupStay, PopupButtonColor.Red, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(Leave.Set);
        Widget.SecondButton.Clicked.AddListener(Close.Set);
    }
}

/// <summary>The connection to a running match is lost.</summary>
public sealed class GameNoConnectionPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<UniversalPopupWidget>(prefabsProvider, uiRootProvider, PrefabNames.UniversalPopup, true), IGameNoConnectionPopup
{
    public UIMessage Reconnect { get; } = new();

    public UIMessage LeaveGame { get; } = new();

    public void ShowInputRequest() => Widget.ShowNoConnection();

    public void ShowReconnectionProcessCircle() => Widget.ShowReconnection();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.GameReconnectionPopupHeader, LocalizationKeys.GameReconnectionPopupText);
        Widget.InitializeTwoButtons(
            LocalizationKeys.GameReconnectionLeave, LocalizationKeys.GameReconnectionReconnect, PopupButtonColor.Red, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(LeaveGame.Set);
        Widget.SecondButton.Clicked.AddListener(Reconnect.Set);
    }
}

/// <summary>The match that the player wanted to come back to is over.</summary>
public sealed class GameNotFoundPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<UniversalPopupWidget>(prefabsProvider, uiRootProvider, PrefabNames.UniversalPopup, true), IGameNotFoundPopup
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
        Widget.InitializeOneButton(LocalizationKeys.CommonButtonOk, PopupButtonColor.Yellow);
        Widget.SecondButton.Clicked.AddListener(() => Confirmed = true);
    }
}

/// <summary>The connection to the backend is lost.</summary>
public sealed class MetaNoConnectionPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<UniversalPopupWidget>(prefabsProvider, uiRootProvider, PrefabNames.UniversalPopup, true), IMetaNoConnectionPopup
{
    public UIMessage Reconnect { get; } = new();

    public UIMessage Support { get; } = new();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.NoConnectionPopupHeader, LocalizationKeys.NoConnectionPopupText);
        Widget.InitializeTwoButtons(
            LocalizationKeys.MetaReconnectionPopupSupportButton, LocalizationKeys.NoConnectionPopupButton, PopupButtonColor.Blue, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(Support.Set);
        Widget.SecondButton.Clicked.AddListener(Reconnect.Set);
    }
}

public sealed class SignOutPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, PrefabNames.UniversalPopup, true), ISignOutPopup
{
    public UIMessage Ok { get; } = new();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.SignOutPopupHeader, LocalizationKeys.SignOutPopupText);
        Widget.InitializeTwoButtons(LocalizationKeys.CommonYes, LocalizationKeys.TutorialResetCancel, PopupButtonColor.Red, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(Ok.Set);
        Widget.SecondButton.Clicked.AddListener(Close.Set);
    }
}

public sealed class ResetTutorialPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, PrefabNames.UniversalPopup, true), IResetTutorialPopup
{
    public UIMessage Restart { get; } = new();

    protected override void OnWidgetInstantiate()
    {
        Widget.InitializeBody(LocalizationKeys.TutorialResetPopupHeader, LocalizationKeys.TutorialResetPopupText);
        Widget.InitializeTwoButtons(
            LocalizationKeys.TutorialResetReset, LocalizationKeys.TutorialResetCancel, PopupButtonColor.Blue, PopupButtonColor.Green);
        Widget.FirstButton.Clicked.AddListener(Restart.Set);
        Widget.SecondButton.Clicked.AddListener(Close.Set);
    }
}
