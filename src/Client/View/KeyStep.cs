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

    protected override void OnEnabled() => Runtime.InputPhase += Read;

    protected override void OnDisabled() => Runtime.InputPhase -= Read;

    private void Read() => _read?.Invoke();
}
