namespace VX.NativeConsole.Internal;

/// <summary>Stands where no platform draws a console.</summary>
public sealed class FakeConsole : INativeConsoleImplementation
{
    public void Log(byte type, string message, string stacktrace)
    {
    }

    public void SetPopupDisplayMode(NativeConsoleSettings.DisplayMode displayMode)
    {
    }

    public void Dispose()
    {
    }
}
