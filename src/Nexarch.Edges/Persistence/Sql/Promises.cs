namespace Nexarch.Persistence.Sql;

/// <summary>What an operation has handed to the disk without waiting for it. See <see cref="SqlStorage.WithoutWaiting{T}"/>.</summary>
internal sealed class Promises
{
    private Task _kept = Task.CompletedTask;

    /// <summary>Of the operation that runs on this thread; null where it waits for the disk itself.</summary>
    [field: ThreadStatic]
    public static Promises? Current { get; private set; }

    public static (T Result, Task IsStored) Collect<T>(Func<T> operation)
    {
        var promises = Current = new();
        try
        {
            return (operation(), promises._kept);
        }
        finally
        {
            Current = null;
        }
    }

    public void Add(Task promise) => _kept = _kept.IsCompletedSuccessfully ? promise : Task.WhenAll(_kept, promise);

    /// <summary>Keeps what was promised so far, and then does this. If the disk refuses, it is never done.</summary>
    public void Then(Action action) => _kept = Do(_kept, action);

    private static async Task Do(Task kept, Action action)
    {
        await kept.ConfigureAwait(false);
        action();
    }
}
