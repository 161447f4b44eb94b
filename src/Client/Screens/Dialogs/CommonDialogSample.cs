using Client.Samples;
using Client.Texts;

namespace Client.Screens;

/// <summary>A question with two answers.</summary>
public sealed class CommonDialogSample : ScreenSample
{
    public override void Show(SampleStage stage) => stage.Open<ICommonDialog>().SetData(
        LocalizationKeys.LeaveGamePopupHeader, LocalizationKeys.LeaveGamePopupConfirm, LocalizationKeys.LeaveGamePopupCancel,
        "", PopupButtonColor.Red, PopupButtonColor.Green);
}

/// <summary>Something to know, with one button.</summary>
public sealed class CommonDialogNoticeSample : ScreenSample
{
    public override void Show(SampleStage stage) => stage.Open<ICommonDialog>().SetData(
        LocalizationKeys.DeleteAccountResultHeader, LocalizationKeys.CommonButtonOk, LocalizationKeys.DeleteAccountResultText);
}
