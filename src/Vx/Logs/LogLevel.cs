/*
 * Orders severities, so levels compare by number and index LogInfo's labels.
 */
namespace VX.Logs.Infrastructure;

public enum LogLevel
{
    Debug = 0,
    Info = 1,
    Warning = 2,
    Error = 3,
}
