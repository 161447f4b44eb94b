using Engine;

namespace Client.View;

/// <summary>
/// Lets a screen read keys while the devices report, as fingers and mouse do: whoever asks the screen later in the same frame hears of it.
/// </summary>
public sealed class KeyStep : Component
{
    private Action? _read;

    /// <summary>Call it once, when the screen is created. It reads while the screen is shown.</summary>
    public static void Add(SceneObject screen, Action read) => screen.AddComponent<KeyStep>()._read = read;

    /// <summary>Whoever goes from screen to screen by keys goes on with Space or Enter here too: they press the button.</summary>
    public static void GoOn(SceneObject screen, Button button) => Add(screen, () =>
    {
        var input = screen.Runtime.Input;
        if (input.WasPressed(Key.Space) || input.WasPressed(Key.Enter)) button.Press();
    });

    protected override void OnEnabled() => Runtime.InputPhase += Read;

    protected override void OnDisabled() => Runtime.InputPhase -= Read;

    private void Read() => _read?.Invoke();
}
