namespace ReactiveBindings;

/// <summary>Room for one token, for components that watch one thing at a time.</summary>
public struct Subscription
{
    private IDisposable? _subscription;

    /// <summary>Ends the one before it.</summary>
    public void Retain(IDisposable? subscription)
    {
        Release();
        _subscription = subscription;
    }

    public void Release()
    {
        var ended = _subscription;
        _subscription = null;
        ended?.Dispose();
    }
}
