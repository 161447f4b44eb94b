using Engine;
using Tharn.Common.Logger;

namespace ReactiveBindings;

/// <summary>Is told how many watch one <see cref="Dispatcher"/>, each time that this changes.</summary>
public interface IDispatcherMonitor
{
    void OnUpdated(int subscribersCount);
}

/// <summary>
/// Keeps who watches one thing and tells them, in the order in which they came, before the change returns. Who comes meanwhile is
/// told too, and who leaves is not.
/// </summary>
public sealed class Dispatcher
{
    private List<Subscription?>? _subscriptions;
    private int _count;
    private bool _isBusy;
    private IDispatcherMonitor? _monitor;

    internal bool IsBusy => _isBusy;

    /// <param name="monitor">Null for none. It hears of a newcomer before he has his token.</param>
    public void SetMonitor(IDispatcherMonitor? monitor) => _monitor = monitor;

    public IDisposable Subscribe(ISubscriber subscriber)
    {
        ArgumentNullException.ThrowIfNull(subscriber);
        var subscription = new Subscription(this, subscriber);
        (_subscriptions ??= new List<Subscription?>(4)).Add(subscription);
        _count++;
        _monitor?.OnUpdated(_count);
        return subscription;
    }

    /// <summary>A subscriber that changes what it is being told about gets an error; it may change anything else.</summary>
    public void Dispatch()
    {
        if (_isBusy) throw new InvalidOperationException("Dispatcher busy");
        if (_subscriptions is null) return;
        _isBusy = true;
        try
        {
            // Whoever is told may end what he watches.
            for (var index = 0; index < _subscriptions?.Count; index++) _subscriptions[index]?.Subscriber.OnChanged();
        }
        finally
        {
            _isBusy = false;
        }

        if (_subscriptions?.Count > _count) _subscriptions.RemoveAll(static subscription => subscription is null);
    }

    /// <summary>For those who kept no token; the interface itself disposes of its tokens. Who came twice is still told once.</summary>
    public void Unsubscribe(ISubscriber subscriber) =>
        _subscriptions?.Find(subscription => subscription?.Subscriber == subscriber)?.Dispose();

    /// <summary>The watched thing ends, and its monitor with it. Who still watches has forgotten to leave, which the log tells.</summary>
    public void Release(object? context)
    {
        foreach (var subscription in _subscriptions ?? [])
        {
            if (subscription is null) continue;
            // What watches while its object is hidden leaves only when that ends, which may be a moment later.
            if (subscription.Subscriber is not Component { IsActiveAndEnabled: false })
                Log.Warning($"Subscription at '{context}' is leaked with '{subscription.Subscriber}'");
            subscription.Forget();
        }

        _subscriptions?.Clear();
        var (monitor, hadAny) = (_monitor, _count > 0);
        (_monitor, _count) = (null, 0);
        if (hadAny) monitor?.OnUpdated(0);
    }

    private void Unsubscribe(Subscription subscription)
    {
        // Its place stays until the next change, so that a running round keeps its count.
        _subscriptions![_subscriptions.IndexOf(subscription)] = null;
        _count--;
        _monitor?.OnUpdated(_count);
    }

    private sealed class Subscription(Dispatcher dispatcher, ISubscriber subscriber) : IDisposable
    {
        private Dispatcher? _dispatcher = dispatcher;

        public ISubscriber Subscriber => subscriber;

        public void Forget() => _dispatcher = null;

        public void Dispose()
        {
            var from = _dispatcher;
            _dispatcher = null;
            from?.Unsubscribe(this);
        }
    }
}
