using System.Collections.Concurrent;
using Nexarch.Common.Logging;

namespace Nexarch.Tests.Gateways;

/// <summary>Keeps every line of every log, exceptions whole.</summary>
internal sealed class RecordedLog : ILog, ILogFactory
{
    private readonly ConcurrentQueue<string> _lines = new();

    public bool IsDebugEnabled => true;

    public bool IsInfoEnabled => true;

    public string Text => string.Join('\n', _lines);

    public ILog Create(string name) => this;

    public void Debug(string message) => _lines.Enqueue(message);

    public void Info(string message) => _lines.Enqueue(message);

    public void Warn(string message) => _lines.Enqueue(message);

    public void Error(string message) => _lines.Enqueue(message);

    public void Error(string message, Exception exception) => _lines.Enqueue($"{message} {exception}");
}
