using Nexarch.Common.Logging;

namespace Tharn.Common.Logger;

/// <summary>Leads the backend framework's logs into <see cref="Log"/>, from a level on.</summary>
public sealed class MetaLogFactory(LogLevel least) : ILogFactory
{
    public ILog Create(string name) => new MetaLog(name, least);

    private sealed class MetaLog(string name, LogLevel least) : ILog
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
            if (least <= LogLevel.Warning) Log.Warning(message, Name);
        }

        public void Error(string message) => Log.Error(message, Name);

        public void Error(string message, Exception exception) => Log.Error(message, exception, Name);
    }
}
