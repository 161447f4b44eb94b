namespace Engine;

/// <summary>Where the platform's log lines go. The game's own log installs itself here at start-up.</summary>
public interface IEngineLogTarget
{
    void Write(EngineLogLevel level, string text);

    /// <param name="context">What the line is about.</param>
    void Write(EngineLogLevel level, string text, Component? context) => Write(level, text);

    void WriteException(Exception exception) => Write(EngineLogLevel.Error, exception.ToString());

    /// <summary>The process is ending: flush and close.</summary>
    void Close()
    {
    }
}

public enum EngineLogLevel
{
    Debug,
    Info,
    Warning,
    Error,
}

/// <summary>The platform's log: usable from any thread, never throws.</summary>
public static class EngineLog
{
    private static readonly AsyncLocal<IEngineLogTarget?> Recorder = new();

    public static IEngineLogTarget Target { get; set; } = new ConsoleLogTarget();

    public static void Debug(string text, Component? context = null) => Write(EngineLogLevel.Debug, text, context);

    public static void Info(string text, Component? context = null) => Write(EngineLogLevel.Info, text, context);

    public static void Warning(string text, Component? context = null) => Write(EngineLogLevel.Warning, text, context);

    public static void Error(string text, Component? context = null) => Write(EngineLogLevel.Error, text, context);

    /// <summary>
    /// Hears of every exception that was caught so that others can go on, and writes it with <see cref="WriteException"/>. A game that counts
    /// its errors sets it.
    /// </summary>
    public static Action<Exception> Reporter { get; set; } = WriteException;

    /// <summary>For exceptions caught so that others can go on.</summary>
    public static void Report(Exception exception) => Reporter(exception);

    /// <summary>Only for the <see cref="Reporter"/>: whoever else calls it keeps the exception from those who count them.</summary>
    public static void WriteException(Exception exception)
    {
        try
        {
            (Recorder.Value ?? Target).WriteException(exception);
        }
        catch (Exception)
        {
            // A failing log must not take the program with it.
        }
    }

    public static void Close() => (Recorder.Value ?? Target).Close();

    /// <summary>Keeps the lines of the calling flow of control, away from other tests that run at the same time.</summary>
    public static LogRecorder Record()
    {
        var recorder = new LogRecorder(Recorder.Value, previous => Recorder.Value = previous);
        Recorder.Value = recorder;
        return recorder;
    }

    private static void Write(EngineLogLevel level, string text, Component? context)
    {
        try
        {
            (Recorder.Value ?? Target).Write(level, text, context);
        }
        catch (Exception)
        {
            // See above.
        }
    }

    private sealed class ConsoleLogTarget : IEngineLogTarget
    {
        public void Write(EngineLogLevel level, string text)
        {
            if (level != EngineLogLevel.Debug) (level >= EngineLogLevel.Warning ? Console.Error : Console.Out).WriteLine(text);
        }
    }
}

/// <summary>Log lines kept for a test; dispose it to give the lines back to the real target.</summary>
public sealed class LogRecorder(IEngineLogTarget? previous, Action<IEngineLogTarget?> restore) : IEngineLogTarget, IDisposable
{
    private readonly List<(EngineLogLevel Level, string Text)> _lines = [];

    public IReadOnlyList<(EngineLogLevel Level, string Text)> Lines
    {
        get
        {
            lock (_lines) return [.. _lines];
        }
    }

    public int Count => _lines.Count;

    public IEnumerable<string> Errors => Lines.Where(line => line.Level == EngineLogLevel.Error).Select(line => line.Text);

    public bool IsClosed { get; private set; }

    public void Write(EngineLogLevel level, string text)
    {
        lock (_lines) _lines.Add((level, text));
    }

    public void Close() => IsClosed = true;

    public void Dispose() => restore(previous);
}
