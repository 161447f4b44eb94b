/*
 * Turns an authored dictionary into a view model with fixed values, which is also its own schema.
 * Lookup and listing go through one table, built from the dictionary on first use. Its properties
 * share the one type that belongs to T, so each kind of value has its own sealed class.
 */
using Engine;

namespace ReactiveBindings;

/// <summary>Properties that never change: <c>"_values": { "key": "common.button.ok" }</c>.</summary>
public abstract class ConstantValues<T> : ViewModelBase, ISchema
{
    [Authored]
    private Dictionary<string, T> _values = [];

    private Dictionary<PropertyKey, Constant>? _constants;

    public override ISchema Schema => this;

    /// <summary>
    /// Kept once built, so entries put into _values after the first lookup or listing are not seen.
    /// </summary>
    private Dictionary<PropertyKey, Constant> Constants =>
        _constants ??= _values.ToDictionary(pair => new PropertyKey(pair.Key, PropertyTypeOf<T>.Value), pair => new Constant(pair.Value));

    /// <summary>
    /// The type is part of the key: the right name asked for with another type gives null.
    /// </summary>
    public override IReactive? LookupProperty(PropertyKey key) => Constants.GetValueOrDefault(key);

    public void GetProperties(List<PropertyKey> properties) => properties.AddRange(Constants.Keys);

    public ISchema? GetNestedSchema(PropertyKey key) => null;

    private sealed class Constant(T value) : IProperty<T>
    {
        public T Value => value;

        public IDisposable? Subscribe(ISubscriber subscriber) => null;
    }
}

public sealed class ConstantBooleans : ConstantValues<bool>;

public sealed class ConstantIntegers : ConstantValues<int>;

public sealed class ConstantFloats : ConstantValues<float>;

public sealed class ConstantStrings : ConstantValues<string>;
