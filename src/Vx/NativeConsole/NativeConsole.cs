using VX.NativeConsole.Internal;

namespace VX.NativeConsole;

/// <summary>Hands log lines to the console that a platform draws over the program, if it has one.</summary>
public sealed class NativeConsole : IDisposable
{
    private readonly INativeConsoleImplementation _consoleImplementation;

    /// <summary>Numbered as the console reads them.</summary>
    public enum LogLevel
    {
        Error = 0,
        Assert = 1,
        Warning = 2,
        Info = 3,
        Exception = 4,
    }

    /// <summary>The console of this platform, which draws none.</summary>
    public NativeConsole(NativeConsoleSettings settings)
        : this(new FakeConsole()) => SetPopupDisplayMode(settings.PopupDisplayMode);

    public NativeConsole(INativeConsoleImplementation consoleImplementation) => _consoleImplementation = consoleImplementation;

    public void Log(LogLevel logLevel, string? message, string stacktrace = "") =>
        _consoleImplementation.Log((byte)logLevel, message ?? "", stacktrace);

    public void SetPopupDisplayMode(NativeConsoleSettings.DisplayMode displayMode) =>
        _consoleImplementation.SetPopupDisplayMode(displayMode);

    public void Dispose() => _consoleImplementation.Dispose();
}
