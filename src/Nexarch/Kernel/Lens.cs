namespace Nexarch.Common;

/// <summary>Reads one part of an immutable whole, and makes a new whole with that part replaced.</summary>
public sealed class Lens<TObject, TValue>(Func<TObject, TValue> get, Func<TObject, TValue, TObject> set)
{
    public readonly Func<TObject, TValue> Get = get;
    public readonly Func<TObject, TValue, TObject> Set = set;
}

/// <summary>Joins a lens onto a part and a lens into that part.</summary>
public static class Lens
{
    public static Lens<TOuter, TValue> Compose<TOuter, TInner, TValue>(Lens<TOuter, TInner> outer, Lens<TInner, TValue> inner) =>
        new(whole => inner.Get(outer.Get(whole)), (whole, value) => outer.Set(whole, inner.Set(outer.Get(whole), value)));
}
