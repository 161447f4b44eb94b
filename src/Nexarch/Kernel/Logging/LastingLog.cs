namespace Nexarch.Common.Logging;

/// <summary>
/// The log that a type or a long-lived object keeps. It asks the installed factory each time that it writes: whoever was there before
/// the factory is heard all the same. A log that fails must not change what its owner answers.
/// </summary>
public sealed class LastingLog(string name) : ILog
{
    public bool IsDebugEnabled => Try(static log => log.IsDebugEnabled);

    public bool IsInfoEnabled => Try(static log => log.IsInfoEnabled);

    public static ILog Of<T>() => Of(typeof(T));

    /// <summary>For static classes.</summary>
    public static ILog Of(Type owner) => new LastingLog(owner.FullName ?? owner.Name);

    public void Debug(string message) => Write(log => log.Debug(message));

    public void Info(string message) => Write(log => log.Info(message));

    public void Warn(string message) => Write(log => log.Warn(message));

    public void Error(string message) => Write(log => log.Error(message));

    public void Error(string message, Exception exception) => Write(log => log.Error(message, exception));

    private void Write(Action<ILog> write) => Try(log =>
    {
        write(log);
        return true;
    });

    private bool Try(Func<ILog, bool> use)
    {
        try
        {
            return use(LogManager.Create(name));
        }
        catch (Exception)
        {
            // There is no other place where it could be told.
            return false;
        }
    }
}
