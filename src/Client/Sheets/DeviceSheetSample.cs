using Client.Samples;
using VX.NativeServices;

namespace Client.Sheets;

/// <summary>A sheet with everything that it can have.</summary>
public sealed class DeviceSheetSample : ScreenSample
{
    public override void Show(SampleStage stage) => stage.OpenTemplate<DeviceSheet>(DeviceSheet.FileName).Ask(
        new SheetQuestion(
            "Your privacy", "You decide what the game may tell others. You can change it in the settings.", "Save", "Accept all", "Cancel")
        {
            Toggles = [("Advertisements", true), ("Statistics", false)], Seconds = 90,
        });
}
