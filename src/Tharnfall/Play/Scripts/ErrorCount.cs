using Engine;

namespace Tharnfall.Play;

/// <summary>Counts the errors on their way into the log, for runs that nobody watches.</summary>
internal sealed class ErrorCount : IEngineLogTarget, IDisposable
{
    private readonly IEngineLogTarget _next = EngineLog.Target;
    private int _count;

    public ErrorCount() => EngineLog.Target = this;

    public int Count => _count;

    /// <summary>What is less than this never reaches the log.</summary>
    public EngineLogLevel Least { get; init; }

    public void Write(EngineLogLevel level, string text)
    {
        if (level == EngineLogLevel.Error) Interlocked.Increment(ref _count);
        if (level >= Least) _next.Write(level, text);
    }

    public void Close() => _next.Close();

    public void Dispose() => EngineLog.Target = _next;
}
