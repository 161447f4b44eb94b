using System.Collections.Concurrent;

namespace Backend.Players;

/// <summary>
/// Where operations run: they wait for the disk, and the threads of the grains must not. More threads are started while all are busy,
/// since operations that wait together are stored together; but each thread has an interpreter of its own, which learns every formula anew.
/// </summary>
public sealed class OperationThreads : IDisposable
{
    private const int MaxThreads = 32;

    private readonly BlockingCollection<Action> _operations = [];
    private int _threads;
    private int _free;

    public Task<T> Run<T>(Func<T> operation)
    {
        var result = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        _operations.Add(() =>
        {
            try
            {
                result.SetResult(operation());
            }
            catch (Exception error)
            {
                result.SetException(error);
            }
        });
        if (Volatile.Read(ref _free) < _operations.Count && Volatile.Read(ref _threads) < MaxThreads)
        {
            Interlocked.Increment(ref _threads);
            new Thread(Work, maxStackSize: 512 * 1024) { Name = "Operation", IsBackground = true }.Start();
        }

        return result.Task;
    }

    public Task Run(Action operation) => Run(() =>
    {
        operation();
        return true;
    });

    public void Dispose() => _operations.CompleteAdding();

    private void Work()
    {
        Interlocked.Increment(ref _free);
        foreach (var operation in _operations.GetConsumingEnumerable())
        {
            Interlocked.Decrement(ref _free);
            operation();
            Interlocked.Increment(ref _free);
        }
    }
}
