using System.Collections.Concurrent;

namespace Session.Tests;

/// <summary>As on a busy machine: what was asked is answered long ago, and the client hears it only when it is let in.</summary>
internal sealed class LateAnswers : SynchronizationContext
{
    private readonly ConcurrentQueue<Action> _answers = [];
    private volatile bool _areIn;

    public Task<T> To<T>(Func<Task<T>> question)
    {
        var usual = Current;
        SetSynchronizationContext(this);
        var answer = question();
        SetSynchronizationContext(usual);
        return answer;
    }

    public override void Post(SendOrPostCallback d, object? state)
    {
        _answers.Enqueue(() => d(state));
        if (_areIn) Arrive();
    }

    public void Arrive()
    {
        _areIn = true;
        while (_answers.TryDequeue(out var answer)) answer();
    }
}
