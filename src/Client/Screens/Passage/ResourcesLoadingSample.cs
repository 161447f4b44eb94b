/*
 * Opens the loading window with its update popup and with the sign that support has answered.
 */
using Client.Samples;

namespace Client.Screens;

/// <summary>This version is too old.</summary>
public sealed class ResourcesLoadingSample : ScreenSample
{
    public override void Show(SampleStage stage)
    {
        var window = stage.Open<IResourcesLoadingWindow>();
        window.ShowUpdatePopup("https://example.org");
        window.SetSupportNotify(true);
    }
}
