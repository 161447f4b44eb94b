using Client.Samples;
using Client.Screens;

namespace Client.Tools;

public sealed class DebugLauncherSample : ScreenSample
{
    public override void Show(SampleStage stage) => stage.Open<IDebugLauncherWindow>().UpdateRoomList(
        "Game 9f0c:\nClient IsAuthenticated: True, Id:1, Name:Ada, Level: 3, League: -, Rating: 0\n"
        + "Client IsAuthenticated: True, Id:2, Name:Fern, Level: 1, League: -, Rating: 0\nGame 77aa:\n");
}
