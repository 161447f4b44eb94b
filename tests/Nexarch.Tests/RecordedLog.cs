using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Nexarch.Common.Logging;

namespace Nexarch.Tests;

/// <summary>Keeps every line that the test which made it logs, exceptions whole, and none of other tests.</summary>
internal sealed class RecordedLog : ILog
{
    private static readonly AsyncLocal<RecordedLog?> Own = new();

    private readonly ConcurrentQueue<string> _lines = new();

    public RecordedLog() => Own.Value = this;

    public bool IsDebugEnabled => true;

    public bool IsInfoEnabled => true;

    public string Text => string.Join('\n', _lines);

    /// <summary>It fails at each line.</summary>
    public bool IsBroken { get; init; }

    [ModuleInitializer]
    internal static void Install() => LogSetup.SetLogFactory(new Factory());

    public void Debug(string message) => Add(message);

    public void Info(string message) => Add(message);

    public void Warn(string message) => Add(message);

    public void Error(string message) => Add(message);

    public void Error(string message, Exception exception) => Add($"{message} {exception}");

    private void Add(string line)
    {
        if (IsBroken) throw new IOException("The disk is full.");
        _lines.Enqueue(line);
    }

    private sealed class Factory : ILogFactory
    {
        public ILog Create(string name) => Own.Value ?? (ILog)NullLog.Instance;
    }
}
