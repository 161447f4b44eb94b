using ReactiveBindings;

namespace Client.Lobby;

/// <summary>Fills a part of a bound screen and answers its events, until it is disposed together with all that it retains.</summary>
public abstract class Presenter : IDisposable
{
    private readonly DisposableCollection _lifetime = new();

    protected ILifetime Lifetime => _lifetime;

    protected bool IsDisposed { get; private set; }

    public void Dispose()
    {
        IsDisposed = true;
        _lifetime.Release();
    }
}
