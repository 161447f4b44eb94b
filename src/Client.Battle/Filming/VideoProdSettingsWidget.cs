/*
 * Holds the controls of the filming panel, which VideoProdSettingsWindow listens to and switches.
 * Init fills them from the stored settings without notifying anyone, so that opening values are
 * not taken for something the user did.
 */
using Engine;
using Session.Preferences;

namespace Client.Battle;

/// <summary>The widget of <see cref="VideoProdSettingsWindow"/>.</summary>
public sealed class VideoProdSettingsWidget : Component
{
    /// <summary>The panel.</summary>
    public SceneObject Settings = null!;
    public Button Close = null!;
    public Toggle UI = null!;
    public Toggle FreeCamera = null!;
    public Toggle SpectatorMode = null!;
    public Toggle ZoomScroll = null!;
    public Toggle WASD = null!;

    /// <summary>The number of the player to follow.</summary>
    public InputField Spectator = null!;
    public InputField Path = null!;
    public VideoProdSlider CameraSpeed = null!;
    public VideoProdSlider AngularSpeed = null!;
    public VideoProdSlider CameraStiffness = null!;
    public VideoProdSlider AngularStiffness = null!;
    public VideoProdSlider Zoom = null!;
    public VideoProdCameraControlWidget CameraControlWidget = null!;

    public void Init(VideoProdSettings settings)
    {
        // These switches do not come from the settings: a session starts with the interface shown
        // and with neither the free camera nor the spectator mode on.
        UI.SetIsOnWithoutNotify(true);
        FreeCamera.SetIsOnWithoutNotify(false);
        // Matches the free camera's switch, which was just set to off.
        CameraControlWidget.SceneObject.Active = false;
        SpectatorMode.SetIsOnWithoutNotify(false);
        ZoomScroll.SetIsOnWithoutNotify(settings.ZoomScroll);
        WASD.SetIsOnWithoutNotify(settings.WASD);
        Path.SetValueWithoutNotify(settings.ScreenshotsPath);
        // Show moves the slider and its field but does not raise Changed.
        CameraSpeed.Show(settings.CameraSpeed);
        AngularSpeed.Show(settings.AngularSpeed);
        CameraStiffness.Show(settings.CameraStiffness);
        AngularStiffness.Show(settings.AngularStiffness);
        Zoom.Show(settings.Zoom);
    }
}
