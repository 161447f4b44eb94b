namespace Tharn.Common.Logger;

/// <summary>
/// Leads the socket library's log into <see cref="Log"/>. Trouble on a network is no fault of the program, so it counts as debug.
/// </summary>
public sealed class VelocketsLoggerWrapper : Velockets.DebugTools.ILogger
{
    public void Info(string message) => Log.Info(message);

    public void Warning(string message) => Log.Debug(message);

    public void Error(string message) => Log.Debug(message);

    public void Exception(Exception exception) => Log.Debug(exception.ToString());
}
