using Nexarch.Common.Logging;

namespace Tharn.Common.Logger;

/// <summary>Leads the backend framework's logs into <see cref="Log"/>: all of them, or errors alone.</summary>
public sealed class MetaLogFactory(bool onlyErrors) : ILogFactory
{
    public ILog Create(string name) => new MetaLog(name, onlyErrors);

    private sealed class MetaLog(string name, bool onlyErrors) : ILog
    {
        public string Name { get; } = name;

        public bool IsDebugEnabled => !onlyErrors;

        public bool IsInfoEnabled => !onlyErrors;

        public void Debug(string message) => Info(message);

        public void Info(string message)
        {
            if (!onlyErrors)
            {
                Log.Info(message);
            }
        }

        public void Warn(string message)
        {
            if (!onlyErrors)
            {
                Log.Warning(message);
            }
        }

        public void Error(string message) => Log.Error(message);

        public void Error(string message, Exception exception)
        {
            Log.Error(message);
            Log.Exception(exception);
        }
    }
}
