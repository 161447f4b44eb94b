using Engine;
using Tharn.Common.Logger;

namespace ReactiveBindings;

/// <summary>
/// Keeps who watches one thing and tells them, in the order in which they came, before the change returns. Who comes meanwhile is
/// told too, and who leaves is not.
/// </summary>
public sealed class Dispatcher
{
    private List<Subscription?>? _subscriptions;
    private int _count;
    private bool _isBusy;

    public IDisposable Subscribe(ISubscriber subscriber)
    {
        ArgumentNullException.ThrowIfNull(subscriber);
        var subscription = new Subscription(this, subscriber);
        (_subscriptions ??= new List<Subscription?>(4)).Add(subscription);
        _count++;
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

    /// <summary>The watched thing ends. Who still watches has forgotten to leave, which the log tells.</summary>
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

        _subscriptions = null;
        _count = 0;
    }

    private void Unsubscribe(Subscription subscription)
    {
        if (_subscriptions is null) return;
        // Its place stays until the next change, so that a running round keeps its count.
        _subscriptions[_subscriptions.IndexOf(subscription)] = null;
        _count--;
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
