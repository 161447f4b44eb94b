namespace Client.Lobby;

/// <summary>Something that is made once, and filled again when it is asked for after a change.</summary>
public sealed class LazyInitializer<T>(Func<T> factory, Action<T> initializer) where T : class
{
    private T? _lazyObject;
    private bool _isInitialized;

    public T Value
    {
        get
        {
            _lazyObject ??= factory();
            if (_isInitialized) return _lazyObject;
            initializer(_lazyObject);
            _isInitialized = true;
            return _lazyObject;
        }
    }

    /// <summary>What it holds is out of date.</summary>
    public void Reset() => _isInitialized = false;
}
