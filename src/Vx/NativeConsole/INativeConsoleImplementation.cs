namespace VX.NativeConsole.Internal;

/// <summary>The console that a platform draws over the program.</summary>
public interface INativeConsoleImplementation : IDisposable
{
    void Log(byte type, string message, string stacktrace);

    void SetPopupDisplayMode(NativeConsoleSettings.DisplayMode displayMode);
}
