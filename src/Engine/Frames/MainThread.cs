using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// Brings work from other threads to the main thread. An <c>await</c> on the main thread resumes through it, with and without
/// a window.
/// </summary>
public sealed class MainThread : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> _calls = new();
    private readonly int _threadId = Environment.CurrentManagedThreadId;

    public bool IsCurrent => Environment.CurrentManagedThreadId == _threadId;

    public void Post(Action action) => _calls.Enqueue((static state => ((Action)state!)(), action));

    /// <summary>At once where it may be, and otherwise in the next frame.</summary>
    public void Run(Action action)
    {
        if (IsCurrent) action();
        else Post(action);
    }

    public override void Post(SendOrPostCallback d, object? state) => _calls.Enqueue((d, state));

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (IsCurrent)
        {
            d(state);
            return;
        }

        using var done = new ManualResetEventSlim();
        Exception? failure = null;
        Post(() =>
        {
            try
            {
                d(state);
            }
            catch (Exception exception)
            {
                failure = exception;
            }

            done.Set();
        });
        done.Wait();
        if (failure is not null) throw new AggregateException(failure);
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Runs what was waiting at the call; what that adds waits for the next frame.</summary>
    internal void Pump()
    {
        for (var count = _calls.Count; count > 0 && _calls.TryDequeue(out var call); count--)
        {
            try
            {
                call.Call(call.State);
            }
            catch (Exception exception)
            {
                EngineLog.Report(exception);
            }
        }
    }
}
