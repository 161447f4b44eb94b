/*
 * Turns the controls of the filming panel into messages that others read. OnWidgetInstantiate
 * connects buttons and toggles, while the slider messages are those of the sliders themselves.
 * ProcessKeyboardInput has to be called regularly, because it handles the keys and also finds
 * changes in the two text fields by comparing them with the values last reported.
 */
using Client.View;
using Engine;
using Session.Preferences;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The panel of those who film. It only reports what they do; its keys also work while it is hidden.</summary>
public sealed class VideoProdSettingsWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<VideoProdSettingsWidget>(prefabsProvider, uiRootProvider, "VideoProdSettings.prefab", true), IVideoProdSettingsWindow
{
    private string _path = "";
    /// <summary>
    /// The number last reported, or 1 at first.
    /// </summary>
    private int _spectatorNum = 1;

    public UIMessage Close { get; } = new();

    public UIMessage<bool> UI { get; } = new();

    public UIMessage<bool> ZoomScroll { get; } = new();

    public UIMessage<bool> WASD { get; } = new();

    public UIMessage<bool> FreeCamera { get; } = new();

    public UIMessage<bool, int> SpectatorMode { get; } = new();

    public UIMessage<string> Path { get; } = new();

    public UIMessage<float> Stiffness => Widget.CameraStiffness.Changed;

    public UIMessage<float> AngularStiffness => Widget.AngularStiffness.Changed;

    public UIMessage<float> Zoom => Widget.Zoom.Changed;

    public UIMessage<float> CameraSpeed => Widget.CameraSpeed.Changed;

    public UIMessage<float> CameraAngularSpeed => Widget.AngularSpeed.Changed;

    public VideoProdCameraControlWidget CameraControlWidget => Widget.CameraControlWidget;

    public void Init(VideoProdSettings videoProdSettings)
    {
        Widget.Init(videoProdSettings);
        // Equal to what the field now shows, so the stored path is not reported as a change.
        _path = videoProdSettings.ScreenshotsPath;
    }

    public void ProcessKeyboardInput()
    {
        var input = Runtime.Current.Input;
        if (input.WasPressed(Key.F9)) Switch(Widget.UI, !Widget.UI.IsOn);
        if (input.WasPressed(Key.F8)) Switch(Widget.FreeCamera, !Widget.FreeCamera.IsOn);
        if (Widget.Path.Value != _path) Path.Set(_path = Widget.Path.Value);
        // Empty or unreadable text counts as 0, and that is reported like any other number.
        var number = int.TryParse(Widget.Spectator.Value, out var typed) ? typed : 0;
        // The number is sent even while the mode is off, together with that state. Typing 3 over 1
        // with the toggle off sends false and 3, once.
        if (number != _spectatorNum) SpectatorMode.Set(Widget.SpectatorMode.IsOn, _spectatorNum = number);
    }

    public void SetZoom(float zoom) => Widget.Zoom.Show(zoom);

    public void SetCameraSpeed(float cameraSpeed) => Widget.CameraSpeed.Show(cameraSpeed);

    public void SetActive(bool active) => Widget.Settings.Active = active;

    protected override void OnWidgetInstantiate()
    {
        // Shows the remembered number, so that the first comparison finds no change.
        Widget.Spectator.SetValueWithoutNotify($"{_spectatorNum}");
        Widget.Close.Clicked.AddListener(Close.Set);
        Widget.UI.Changed.AddListener(UI.Set);
        Widget.ZoomScroll.Changed.AddListener(ZoomScroll.Set);
        Widget.WASD.Changed.AddListener(WASD.Set);
        Widget.FreeCamera.Changed.AddListener(isOn =>
        {
            // Free camera and spectator mode exclude each other. The other one's off message goes
            // out before this one's on message, and as its listener acts only on true, the two do
            // not call each other in a circle.
            if (isOn) Switch(Widget.SpectatorMode, false);
            FreeCamera.Set(isOn);
        });
        Widget.SpectatorMode.Changed.AddListener(isOn =>
        {
            if (isOn) Switch(Widget.FreeCamera, false);
            SpectatorMode.Set(isOn, _spectatorNum);
        });
    }

    /// <summary>A hidden toggle tells nobody by itself.</summary>
    private static void Switch(Toggle toggle, bool isOn)
    {
        // A toggle that already stands right sends no message.
        if (toggle.IsOn == isOn) return;
        toggle.SetIsOnWithoutNotify(isOn);
        toggle.Changed.Invoke(isOn);
    }
}
