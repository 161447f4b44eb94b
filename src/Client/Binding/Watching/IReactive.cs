namespace ReactiveBindings;

/// <summary>Something that can be watched: a property, an event, a collection or a computed value.</summary>
public interface IReactive
{
    /// <summary>Disposing the token ends it. What never changes answers no token.</summary>
    IDisposable? Subscribe(ISubscriber subscriber);
}

/// <summary>Is told of changes, and reads by itself what it needs.</summary>
public interface ISubscriber
{
    void OnChanged();
}
