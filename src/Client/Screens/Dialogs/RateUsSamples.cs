using Client.Samples;

namespace Client.Screens;

public sealed class RateUsPopupSample : ScreenSample
{
    public override void Show(SampleStage stage) => stage.Make<IRateUsPopup>().Show(skipFirstStep: true);
}

public sealed class PushNotificationsPopupSample : ScreenSample
{
    public override void Show(SampleStage stage) => stage.Open<IPushNotificationsPopup>();
}
