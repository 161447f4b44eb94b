namespace ReactiveBindings;

/// <summary>A value that can be watched. T is bool, int, float or string.</summary>
public interface IProperty<out T> : IReactive
{
    T Value { get; }
}

/// <summary>A value that code and controls set. Setting what it is already tells nobody.</summary>
public interface IMutableProperty<T> : IProperty<T>
{
    new T Value { get; set; }
}

/// <summary>Something that happens; it keeps nothing.</summary>
public interface IEvent : IReactive
{
    void Dispatch();
}

/// <summary>A list whose items are view models.</summary>
public interface ICollection : IReactive
{
    int Length { get; }

    IViewModel? GetItem(int index);
}

/// <summary>
/// A list that code fills: remove, insert, fill each new item, and then call <see cref="Notify"/> once. Removed items live until then.
/// </summary>
public interface IMutableCollection : ICollection
{
    void Insert(int index, int count);

    void Remove(int index, int count);

    void Notify();
}
