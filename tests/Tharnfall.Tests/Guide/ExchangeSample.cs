using Client.Samples;

namespace Client.Lobby;

public sealed class ExchangeSample : ScreenSample
{
    public override void Show(SampleStage stage) =>
        stage.Open<IExchangeWindow>().SetRates([new Rate(100, 5, true), new Rate(1000, 50, true), new Rate(50_000, 2500, false)]);
}
