using System.Text;

namespace Nexarch.Common.Logging;

/// <summary>What can name itself in a log message by one name and value.</summary>
public interface ILoggable
{
    LogPair ToLogPair();
}

/// <summary>One name and value of a log message.</summary>
public sealed class LogPair(string name, string value) : ILoggable
{
    public string Name { get; } = name;

    public string Value { get; } = value;

    public LogPair ToLogPair() => this;
}

/// <summary>
/// Context of a log message, printed as "name=value;name=value". Appending makes a new entry and leaves the old one as it was.
/// </summary>
public sealed class LogEntry(LogEntry? parent, ILoggable loggableEntry)
{
    private readonly LogEntry? _parent = parent;
    private readonly ILoggable _loggableEntry = loggableEntry;

    public static LogEntry With(ILoggable loggable) => new(null, loggable);

    public static LogEntry With(string name, string value) => With(new LogPair(name, value));

    public LogEntry And(ILoggable loggable) => new(this, loggable);

    public LogEntry And(string name, int value) => And(new LogPair(name, value.ToString()));

    public LogEntry And(string name, TimeSpan value) => And(new LogPair(name, $"{value.TotalMilliseconds:0.00}ms"));

    public void PrintTo(StringBuilder builder)
    {
        if (_parent is not null)
        {
            _parent.PrintTo(builder);
            builder.Append(';');
        }

        var pair = _loggableEntry.ToLogPair();
        builder.Append(pair.Name).Append('=').Append(pair.Value);
    }

    public override string ToString()
    {
        var builder = new StringBuilder();
        PrintTo(builder);
        return builder.ToString();
    }
}
