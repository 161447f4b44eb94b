using VX.Logs.Infrastructure;

namespace VX.Logs;

/// <summary>For which levels a message tells where it was logged.</summary>
[Flags]
public enum VerbosityLevel
{
    None = 0,
    Debug = 1,
    Info = 2,
    Warning = 4,
    Error = 8,
    All = 15,
}

public static class VerbosityLevelExtensions
{
    public static bool EnabledFor(this VerbosityLevel verbosityLevel, LogLevel logLevel) =>
        logLevel is >= LogLevel.Debug and <= LogLevel.Error && ((int)verbosityLevel & (1 << (int)logLevel)) != 0;
}
