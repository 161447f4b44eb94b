namespace Nexarch.Common.Threading;

/// <summary>A cell whose value several threads read and replace.</summary>
public sealed class ThreadSafe<T>
{
    private readonly Holder _holder = new();

    public ThreadSafe()
    {
    }

    public ThreadSafe(T value) => _holder.Value = value;

    public T? Get()
    {
        lock (_holder)
        {
            return _holder.Value;
        }
    }

    public void Set(T value)
    {
        lock (_holder)
        {
            _holder.Value = value;
        }
    }

    /// <summary>Runs the action under the lock; it must not wait for another thread that uses this cell.</summary>
    public void Update(Action<T?> action)
    {
        lock (_holder)
        {
            action(_holder.Value);
        }
    }

    private sealed class Holder
    {
        public T? Value;
    }
}
