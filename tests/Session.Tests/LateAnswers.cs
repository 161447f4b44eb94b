using System.Collections.Concurrent;
using Session.Models;

namespace Session.Tests;

/// <summary>As on a busy machine: a link is lost, and the client hears of that only on the next one.</summary>
internal sealed class LateAnswers : SynchronizationContext
{
    private readonly ConcurrentQueue<Action> _answers = [];
    private volatile bool _areIn;

    /// <summary>Asks on the link that is lost.</summary>
    public static Task<T> Ask<T>(TestPlayer player, Func<Task<T>> question)
    {
        var (late, usual) = (new LateAnswers(), Current);
        player.Meta.Disconnect();
        SetSynchronizationContext(late);
        var answer = question();
        SetSynchronizationContext(usual);
        player.Until(() => player.State != ApplicationState.Idle);
        player.Until(() => player.State == ApplicationState.Idle);
        late.Arrive();
        return answer;
    }

    public override void Post(SendOrPostCallback d, object? state)
    {
        _answers.Enqueue(() => d(state));
        if (_areIn) Arrive();
    }

    private void Arrive()
    {
        _areIn = true;
        while (_answers.TryDequeue(out var answer)) answer();
    }
}
