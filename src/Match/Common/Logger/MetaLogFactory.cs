using Nexarch.Common.Logging;

namespace Tharn.Common.Logger;

/// <summary>Leads the backend framework's logs into <see cref="Log"/>, from a level on.</summary>
public sealed class MetaLogFactory(LogLevel least, TimeProvider? time = null) : ILogFactory
{
    private readonly RepeatedLines _repeated = new(time ?? TimeProvider.System);

    public ILog Create(string name) => new MetaLog(name, least, _repeated);

    private sealed class MetaLog(string name, LogLevel least, RepeatedLines repeated) : ILog
    {
        public string Name { get; } = name;

        public bool IsDebugEnabled => least <= LogLevel.Debug;

        public bool IsInfoEnabled => least <= LogLevel.Info;

        public void Debug(string message)
        {
            if (IsDebugEnabled) Log.Info(message, Name);
        }

        public void Info(string message)
        {
            if (IsInfoEnabled) Log.Info(message, Name);
        }

        public void Warn(string message)
        {
            if (least <= LogLevel.Warning && IsDue(message, ref message)) Log.Warning(message, Name);
        }

        public void Error(string message)
        {
            if (IsDue(message, ref message)) Log.Error(message, Name);
        }

        public void Error(string message, Exception exception)
        {
            if (!IsDue($"{exception.GetType()} {exception.Message}", ref message)) return;
            Log.Error(message, Name);
            Log.Exception(exception, Name);
        }

        private bool IsDue(string trouble, ref string message)
        {
            if (!repeated.IsDue((RepeatedLines.WithoutNumbers(trouble), 0), 1, out var hidden)) return false;
            message += RepeatedLines.Describe(hidden);
            return true;
        }
    }
}
