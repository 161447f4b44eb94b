using Engine;

namespace Tharnfall.Play;

/// <summary>Counts the errors, and all lines, on their way into the log, for runs that nobody watches.</summary>
internal sealed class ErrorCount : IEngineLogTarget, IDisposable
{
    private readonly IEngineLogTarget _next = EngineLog.Target;
    private int _count;
    private int _lines;

    public ErrorCount() => EngineLog.Target = this;

    public int Count => _count;

    /// <summary>Of any level.</summary>
    public int Lines => _lines;

    /// <summary>What is less than this never reaches the log.</summary>
    public EngineLogLevel Least { get; init; }

    public void Write(EngineLogLevel level, string text) => Write(level, text, null);

    public void Write(EngineLogLevel level, string text, Component? context)
    {
        Interlocked.Increment(ref _lines);
        if (level == EngineLogLevel.Error) Interlocked.Increment(ref _count);
        if (level >= Least) _next.Write(level, text, context);
    }

    public void Close() => _next.Close();

    public void Dispose() => EngineLog.Target = _next;
}
