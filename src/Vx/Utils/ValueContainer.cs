using System.Reflection;

namespace VX.Common.Utils;

/// <summary>One value, read and written the same way whether it stands alone or is a member of an object.</summary>
public sealed class ValueContainer
{
    private readonly Action<object?> _setter;
    private readonly Func<object?> _getter;

    private ValueContainer(
        Type type, bool readOnly, string name, ICustomAttributeProvider? provider, Func<object?> getter, Action<object?> setter)
    {
        (Type, ReadOnly, Name, CustomAttributeProvider) = (type, readOnly, name, provider);
        (_getter, _setter) = (getter, setter);
    }

    public bool ReadOnly { get; }

    public Type Type { get; set; }

    public string Name { get; }

    /// <summary>Whose annotations describe the value.</summary>
    public ICustomAttributeProvider? CustomAttributeProvider { get; }

    /// <summary>Writing does nothing where the value is read-only.</summary>
    public object? Value
    {
        get => _getter();
        set
        {
            if (!ReadOnly) _setter(value);
        }
    }

    public static ValueContainer Create(object? value, Type? type, bool readOnly, string name, ICustomAttributeProvider? provider)
    {
        var held = value;
        return new ValueContainer(type ?? value?.GetType() ?? typeof(object), readOnly, name, provider, () => held, next => held = next);
    }

    public static ValueContainer Create(object parent, string memberName)
    {
        const BindingFlags Public = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static;
        const BindingFlags Hidden = BindingFlags.NonPublic | BindingFlags.Instance;
        var type = parent.GetType();
        if ((type.GetProperty(memberName, Public) ?? type.GetProperty(memberName, Hidden)) is { } property) return Create(parent, property);
        if ((type.GetField(memberName, Public) ?? type.GetField(memberName, Hidden)) is { } field) return Create(parent, field);
        throw new Exception($"Can't find FieldInfo or PropertyInfo with name '{memberName}' in type '{type.FullName}'");
    }

    public static ValueContainer Create(object parent, FieldInfo field) =>
        new(field.FieldType, field.IsInitOnly, field.Name, field, () => field.GetValue(parent), value => field.SetValue(parent, value));

    public static ValueContainer Create(object parent, PropertyInfo property) => new(
        property.PropertyType, !property.CanWrite, property.Name, property, () => property.GetValue(parent),
        value => property.SetValue(parent, value));
}
