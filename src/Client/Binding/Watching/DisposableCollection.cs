namespace ReactiveBindings;

/// <summary>Takes over tokens, to end them with its owner.</summary>
public interface ILifetime
{
    /// <summary>Ignores an absent token. Answers itself.</summary>
    ILifetime Retain(IDisposable? subscription);
}

/// <summary>Tokens that end together, the last one first. It can be filled again.</summary>
public sealed class DisposableCollection : ILifetime, IDisposable
{
    private readonly List<IDisposable> _tokens = [];

    public int Count => _tokens.Count;

    public ILifetime Retain(IDisposable? subscription)
    {
        if (subscription is not null) _tokens.Add(subscription);
        return this;
    }

    /// <summary>All of them end, even if some fail; what they threw comes together at the end.</summary>
    public void Release()
    {
        List<Exception>? errors = null;
        for (var index = _tokens.Count - 1; index >= 0; index--)
        {
            try
            {
                _tokens[index].Dispose();
            }
            catch (Exception error)
            {
                (errors ??= []).Add(error);
            }
        }

        _tokens.Clear();
        if (errors is not null) throw new AggregateException("Exceptions occured while releasing a lifetime", errors);
    }

    public void Dispose() => Release();
}

public static class LifetimeExtensions
{
    /// <summary>Watches for as long as the lifetime lasts; does nothing where one of the two is absent.</summary>
    public static ILifetime Retain(this ILifetime lifetime, IReactive? reactive, ISubscriber? subscriber) =>
        reactive is null || subscriber is null ? lifetime : lifetime.Retain(reactive.Subscribe(subscriber));

    public static T DisposeWith<T>(this T disposable, ILifetime lifetime) where T : IDisposable
    {
        lifetime.Retain(disposable);
        return disposable;
    }
}
