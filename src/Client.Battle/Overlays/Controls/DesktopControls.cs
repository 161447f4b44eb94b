using Engine;

namespace Client.Battle;

/// <summary>
/// Makes keyboard and mouse the controls of the battle: the captured mouse turns the camera, its left button fires. Let it run before
/// whatever reads the controls. The wish for the mouse belongs to whoever knows which screen is open.
/// </summary>
public sealed class DesktopControls(Runtime runtime, KeyboardControls keyboardControls) : IUpdatable
{
    public void Update()
    {
        keyboardControls.Update();
        var input = runtime.Input;
        if (!input.WantsMouseCaptured) return;
        keyboardControls.FireButtonPressed |= input.IsDown(Key.MouseLeft);
        if (input.MouseDelta != System.Numerics.Vector2.Zero) CameraControlButton.Turn(input.MouseDelta);
    }

    public void OnQuit()
    {
    }

    public void OnPause(bool isPaused)
    {
    }
}
