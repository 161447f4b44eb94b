/*
 * Each PostUpdate first copies what was changed in the window into the stored preferences, then
 * moves the camera, then looks for the screenshot key. Free flight takes precedence over following
 * a player, and with neither on the camera is left alone. Keys and wheel change the same settings
 * and tell the window, so that both show one value. OnEnter hands the window the stored settings
 * and starts with both modes off.
 */
using System.Numerics;
using Engine;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Leads the camera for those who film: in free flight or after any player. It keeps what they set in their window.</summary>
public sealed class VideoProdUpdater(
    IVideoProdSettingsWindow window, IBattleCameraView battleCamera, BattleCameraUpdater cameraUpdater, ICommonData preferences)
    : IVideoProdUpdater
{
    private const float DegreesPerPixel = 0.1f;
    /// <summary>
    /// Upper bound for the camera's speed as well as for its field of view.
    /// </summary>
    private const float Most = 100;
    private const float NarrowestView = 5;

    /// <summary>Pictures are that much wider and higher than the window.</summary>
    private const int PictureScale = 2;

    private readonly InputState _input = Runtime.Current.Input;
    private readonly KeyboardControls _keyboardControls = new(Runtime.Current.Input);
    private readonly FreeCamera _freeCamera = new(battleCamera.BattleCamera);
    private int _spectatorId;

    public bool FreeCameraMode { get; private set; }

    public bool Spectator { get; private set; }

    /// <summary>
    /// Every change goes through the setter with a whole new value, so the preferences hold it at
    /// once.
    /// </summary>
    private VideoProdSettings Settings
    {
        get => preferences.VideoProdSettings;
        set => preferences.VideoProdSettings = value;
    }

    public void OnEnter()
    {
        FreeCameraMode = Spectator = false;
        window.Init(Settings);
    }

    public void PostUpdate(GameState gs, double deltaTime)
    {
        // Read before the keyboard, so that a switched WASD setting counts in the same frame.
        ReadWindow();
        _keyboardControls.Update(Settings.WASD);
        var avatars = gs.WorldState.Avatar;
        // A number outside the list, such as 4 with four avatars, moves nothing.
        if (FreeCameraMode) Fly((float)deltaTime);
        else if (Spectator && _spectatorId >= 0 && _spectatorId < avatars.Count)
            cameraUpdater.PostUpdate(gs, avatars.IdAt(_spectatorId), spectator: true);
        if (_input.WasPressed(Key.F1)) TakeScreenshot();
    }

    private void ReadWindow()
    {
        if (window.Stiffness.TryGet(out var value)) Settings = Settings with { CameraStiffness = value };
        if (window.AngularStiffness.TryGet(out value)) Settings = Settings with { AngularStiffness = value };
        if (window.CameraSpeed.TryGet(out value)) Settings = Settings with { CameraSpeed = value };
        if (window.CameraAngularSpeed.TryGet(out value)) Settings = Settings with { AngularSpeed = value };
        if (window.Zoom.TryGet(out value)) Settings = Settings with { Zoom = value };
        if (window.ZoomScroll.TryGet(out var isOn)) Settings = Settings with { ZoomScroll = isOn };
        if (window.WASD.TryGet(out isOn)) Settings = Settings with { WASD = isOn };
        if (window.Path.TryGet(out var path)) Settings = Settings with { ScreenshotsPath = path };
        if (window.SpectatorMode.TryGet(out isOn, out var number)) (Spectator, _spectatorId) = (isOn, number);
        // Nothing may follow this block without care: the method returns here whenever the switch
        // has no news.
        if (!window.FreeCamera.TryGet(out isOn)) return;
        window.CameraControlWidget.SceneObject.Active = FreeCameraMode = isOn;
        _freeCamera.Start();
    }

    private void Fly(float seconds)
    {
        // Held keys are scaled by time, so the frame rate does not change their effect. The wheel
        // is added unscaled.
        var steps = seconds * FreeCamera.StepRate;
        var wheel = _keyboardControls.ScrollWheel;
        ChangeSpeed((Axis(Key.LeftBracket, Key.RightBracket) * steps) + (Settings.ZoomScroll ? 0 : wheel));
        if (Settings.ZoomScroll && wheel != 0)
        {
            // Turning the wheel up narrows the view: 60 with a wheel of 2 gives 58, and 6 with 2
            // stops at 5.
            Settings = Settings with { Zoom = Math.Clamp(Settings.Zoom - wheel, NarrowestView, Most) };
            window.SetZoom(Settings.Zoom);
        }

        // A pointer that is free works the window, and drags the view beside it.
        var mouse = (_input.WantsMouseCaptured ? _keyboardControls.Rotation : window.CameraControlWidget.InputDelta) * DegreesPerPixel;
        // Up and down gives pitch, sideways gives yaw, and Q and E roll. Only the roll is
        // multiplied by steps, since the pointer already reports a distance.
        var turn = new Vector3(-mouse.Y, mouse.X, Axis(Key.E, Key.Q) * steps) * Settings.AngularSpeed;
        if (_input.WasPressed(Key.R)) _freeCamera.SetRollZero();
        _freeCamera.Update(
            Vectors.Normalize(_keyboardControls.Direction3D) * Settings.CameraSpeed, turn, !_input.IsDown(Key.MouseLeft), seconds,
            Settings.CameraStiffness, Settings.AngularStiffness);
        // Clamped again, because a zoom from the window or the preferences has not passed the
        // wheel's clamp.
        battleCamera.BattleCamera.FieldOfView = Math.Clamp(Settings.Zoom, NarrowestView, Most);
    }

    private void ChangeSpeed(float change)
    {
        if (change == 0) return;
        Settings = Settings with { CameraSpeed = Math.Clamp(Settings.CameraSpeed + change, 0, Most) };
        window.SetCameraSpeed(Settings.CameraSpeed);
    }

    /// <summary>
    /// With both keys held, the second one wins.
    /// </summary>
    private int Axis(Key less, Key more) => _input.IsDown(more) ? 1 : _input.IsDown(less) ? -1 : 0;

    private void TakeScreenshot()
    {
        var file = Path.GetFullPath(Path.Combine(Settings.ScreenshotsPath, $"Screenshot_{DateTime.UtcNow:H_m_s}.png"));
        try
        {
            // Once the frame is drawn, a folder that takes no file would end the game.
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            // The empty file proves that the place can be written before the engine is asked for
            // the picture.
            File.Create(file).Dispose();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No picture: {fault.Message}");
            return;
        }

        Runtime.Current.Outside.SaveScreenshot(file, PictureScale);
        Log.Debug(file + " CREATED");
    }
}
