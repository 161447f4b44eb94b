using Engine;

namespace ReactiveBindings;

public enum PropertyType
{
    Event,
    Boolean,
    Integer,
    Float,
    String,
    Collection,
}

/// <summary>What a property is found by. Two properties may share a name if their types differ.</summary>
/// <param name="Id">The name's <see cref="NameId"/>.</param>
public readonly record struct PropertyKey(int Id, PropertyType Type)
{
    public PropertyKey(string name, PropertyType type) : this(NameId.Of(name), type)
    {
    }

    public string Name => NameId.Name(Id);

    public override string ToString() => $"{Name} ({Type})";
}

internal static class PropertyTypeOf<T>
{
    public static PropertyType Value { get; } = typeof(T) == typeof(bool) ? PropertyType.Boolean
        : typeof(T) == typeof(int) ? PropertyType.Integer
        : typeof(T) == typeof(float) ? PropertyType.Float
        : typeof(T) == typeof(string) ? PropertyType.String
        : throw new ArgumentException("Invalid property type", "propertyType");
}
