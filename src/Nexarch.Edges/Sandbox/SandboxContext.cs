using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Infrastructure;

namespace Nexarch.Sandbox;

/// <summary>One operation of the sandbox: its requests share a prefix by which the backend's log shows them together.</summary>
internal sealed class SandboxContext(string name)
{
    private static readonly ILog Log = new LastingLog("Nexarch.Sandbox.SandboxLifecycle");

    private readonly RequestId _requestId = RequestId.Generate();
    private int _lastRequest;

    public SandboxLifecycle Lifecycle => field ??= new(new(Log, LogEntry.With("name", name).And(_requestId)));

    /// <summary>The operation's id with 1, 2 and so on behind it.</summary>
    public RequestId GetNextRequestIdForTrack() => new($"{_requestId.Value}_{Interlocked.Increment(ref _lastRequest)}");

    /// <summary>Runs a whole operation. Refusals are told to the caller and are no errors of this program.</summary>
    public static async Task<T> Run<T>(string name, Func<SandboxContext, Task<T>> operation)
    {
        var context = new SandboxContext(name);
        context.Lifecycle.Begin();
        try
        {
            return await operation(context).ConfigureAwait(false);
        }
        catch (Exception error)
        {
            context.Lifecycle.Fail(error);
            throw;
        }
        finally
        {
            context.Lifecycle.End();
        }
    }
}

/// <summary>The steps of one operation as the log names them.</summary>
internal sealed class SandboxLifecycle(Lifecycle lifecycle)
{
    public void Begin() => lifecycle.Begin();

    public void End() => lifecycle.End();

    public void Fail(Exception error) => Debug($"Failed: {error.Message}");

    public void Debug(string step) => lifecycle.RegisterStep(step, Option.Some(LogLevel.Debug));

    public void Warn(string step) => lifecycle.RegisterStep(step, Option.Some(LogLevel.Warning));

    public void PlayerDataInconsistencyDetected(int missedEventsCount)
    {
        lifecycle.RegisterStep("PlayerDataInconsistencyDetected");
        lifecycle.Log.Warn($"PlayerDataInconsistencyDetected ({lifecycle.LogEntry.And("missed_events_count", missedEventsCount)})");
    }
}
