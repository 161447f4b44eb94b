namespace ReactiveBindings;

public static class ReactiveExtensions
{
    /// <summary>The default also where it is no property of that type.</summary>
    public static T? GetValueOrDefault<T>(this IReactive? reactive, T? defaultValue = default) =>
        reactive is IProperty<T> property ? property.Value : defaultValue;

    public static IDisposable? Subscribe(this IReactive reactive, Action callback)
    {
        ArgumentNullException.ThrowIfNull(reactive);
        return reactive.Subscribe(new AnonymousSubscriber(callback));
    }

    /// <summary>The callback gets each new value, but not the present one.</summary>
    public static IDisposable? Subscribe<T>(this IProperty<T> property, Action<T> callback)
    {
        ArgumentNullException.ThrowIfNull(property);
        return property.Subscribe(new AnonymousSubscriber(() => callback(property.Value)));
    }
}

/// <summary>Lets a callback watch, or nobody.</summary>
public sealed class AnonymousSubscriber(Action? action) : ISubscriber
{
    public void OnChanged() => action?.Invoke();
}
