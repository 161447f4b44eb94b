using System.Collections;
using Engine;

namespace Session.Models;

/// <summary>
/// Steps that follow each other: each is waited for only once the one before has succeeded. A step that fails ends the sequence.
/// Start one with <see cref="CallbackExecutorExtensions.CreateSequence"/>.
/// </summary>
public sealed class SequenceBuilder(CallbackExecutor executor)
{
    private Element? _current;

    public SequenceBuilder ContinueWith(Func<AsyncResultType> resultFunc, Action onSuccess)
    {
        var (previous, next) = (_current, new Element());
        next.OnSuccess = () =>
        {
            next.IsComplete = true;
            onSuccess();
        };
        if (previous is null or { IsComplete: true }) Begin();
        else previous.OnSuccess += Begin;
        _current = next;
        return this;

        // What is appended later hangs on the step, so it is read when the step is done.
        void Begin() => executor.AddCallback(new CustomCallbackContainer(resultFunc, () => next.OnSuccess()));
    }

    public SequenceBuilder ContinueWith(Func<bool> resultFunc, Action onSuccess) =>
        ContinueWith(() => resultFunc() ? AsyncResultType.Complete : AsyncResultType.InProgress, onSuccess);

    /// <param name="initializeAction">Runs once, when the step's turn has come.</param>
    public SequenceBuilder ContinueWith(Action initializeAction, Func<bool> resultFunc, Action? onSuccess = null)
    {
        var isInitialized = false;
        return ContinueWith(
            () =>
            {
                if (!isInitialized)
                {
                    isInitialized = true;
                    initializeAction();
                }

                return resultFunc();
            },
            onSuccess ?? (static () => { }));
    }

    /// <summary>Goes one element on at each look, until there are no more.</summary>
    public SequenceBuilder ContinueWith(Func<IEnumerable> action)
    {
        var routine = action().GetEnumerator();
        return ContinueWith(() => !routine.MoveNext(), static () => { });
    }

    private sealed class Element
    {
        public Action OnSuccess { get; set; } = null!;

        public bool IsComplete { get; set; }
    }
}

public static class CallbackExecutorExtensions
{
    public static SequenceBuilder CreateSequence(this CallbackExecutor executor, Func<AsyncResultType> resultFunc, Action onSuccess) =>
        new SequenceBuilder(executor).ContinueWith(resultFunc, onSuccess);

    public static SequenceBuilder CreateEmptySequence(this CallbackExecutor executor) =>
        executor.CreateSequence(static () => AsyncResultType.Complete, static () => { });
}
