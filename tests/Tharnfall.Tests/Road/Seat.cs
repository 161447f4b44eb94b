using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;

namespace Tharnfall.Tests.Road;

/// <summary>A player with a thread of his own, to which all belongs that his client consists of. Only one works at a time.</summary>
internal sealed class Seat : IDisposable
{
    private readonly BlockingCollection<Action> _orders = [];
    private readonly Thread _thread;

    public Seat()
    {
        _thread = new Thread(() =>
        {
            foreach (var order in _orders.GetConsumingEnumerable()) order();
        });
        _thread.Start();
    }

    public Player? Player { get; set; }

    public Hearsay? Reader { get; set; }

    public uint Avatar { get; set; }

    /// <summary>Waits until it is done.</summary>
    public void Do(Action action)
    {
        using var isDone = new ManualResetEventSlim();
        ExceptionDispatchInfo? failure = null;
        _orders.Add(() =>
        {
            try
            {
                action();
            }
            catch (Exception thrown)
            {
                failure = ExceptionDispatchInfo.Capture(thrown);
            }

            isDone.Set();
        });
        isDone.Wait();
        failure?.Throw();
    }

    public void Dispose()
    {
        try
        {
            Do(() => Player?.Dispose());
        }
        finally
        {
            _orders.CompleteAdding();
            _thread.Join();
            _orders.Dispose();
        }
    }
}
