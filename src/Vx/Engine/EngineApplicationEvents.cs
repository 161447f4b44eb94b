namespace VX.Common.Engine;

/// <summary>Tells code outside of components when the program gains or loses the focus, pauses or ends.</summary>
public sealed class EngineApplicationEvents : SingletonBehavior<EngineApplicationEvents>
{
    public event Action<bool>? OnApplicationFocusEvent;

    public event Action<bool>? OnApplicationPauseEvent;

    public event Action? OnApplicationQuitEvent;

    protected override void OnApplicationFocus(bool hasFocus) => OnApplicationFocusEvent?.Invoke(hasFocus);

    protected override void OnApplicationPause(bool isPaused) => OnApplicationPauseEvent?.Invoke(isPaused);

    protected override void OnApplicationQuit() => OnApplicationQuitEvent?.Invoke();
}
