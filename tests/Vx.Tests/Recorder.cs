using VX.Logs.Infrastructure;

namespace Vx.Tests;

/// <summary>Remembers what a logger hands it.</summary>
internal sealed class Recorder : ILogTarget, IDisposable
{
    private readonly List<string> _messages = [];

    public volatile bool IsBroken;

    public int Batches { get; private set; }

    public string[] Messages
    {
        get
        {
            lock (_messages)
            {
                return [.. _messages];
            }
        }
    }

    public void Log(List<LogInfo> logInfos)
    {
        if (IsBroken) throw new IOException("broken");

        Batches++;
        logInfos.ForEach(Log);
    }

    public void Log(LogInfo logInfo)
    {
        lock (_messages)
        {
            _messages.Add(logInfo.Message!);
        }
    }

    public void Dispose() => Log(new LogInfo(LogLevel.Info, "closed"));

    public void Wait(int count) => Waiting.Until(() => Messages.Length == count, awaited: $"{count} messages");
}
