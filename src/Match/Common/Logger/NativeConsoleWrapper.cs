using VX.Logs.Infrastructure;
using VX.NativeConsole;

namespace Tharn.Common.Logger;

/// <summary>Shows log records on a console that a platform draws over the program.</summary>
public sealed class NativeConsoleWrapper : ILogTarget, IDisposable
{
    private readonly NativeConsole _nativeConsole = new(new NativeConsoleSettings
    {
        TrimCount = 9999,
        OpenGesture = NativeConsoleSettings.Gesture.TwoFingersSwipeDown,
        PopupDisplayMode = NativeConsoleSettings.DisplayMode.All,
    });

    private NativeConsoleSettings.DisplayMode _displayMode = NativeConsoleSettings.DisplayMode.All;

    public NativeConsoleSettings.DisplayMode DisplayMode
    {
        get => _displayMode;
        set
        {
            _displayMode = value;
            _nativeConsole.SetPopupDisplayMode(value);
        }
    }

    public static NativeConsole.LogLevel ConvertLogLevel(LogInfo? logInfo) => logInfo?.LogLevel switch
    {
        LogLevel.Debug or LogLevel.Info => NativeConsole.LogLevel.Info,
        LogLevel.Warning => NativeConsole.LogLevel.Warning,
        _ => NativeConsole.LogLevel.Error,
    };

    public void Log(List<LogInfo> logInfos)
    {
        foreach (var logInfo in logInfos) Log(logInfo);
    }

    public void Log(LogInfo? logInfo) =>
        _nativeConsole.Log(ConvertLogLevel(logInfo), logInfo?.Message ?? "emptyMessage", logInfo?.StackTrace ?? "emptyStackTrace");

    public void Dispose() => _nativeConsole.Dispose();
}
