using System.Globalization;
using System.Reflection;
using System.Text;
using RuntimeConstructor = System.Reflection.ConstructorInfo;

namespace VX.Common.Utils.Constructor;

/// <summary>
/// A storable description of an object: its type, the arguments of its constructor and the values of its properties. Values are
/// brought to the type that they are for when the object is made.
/// </summary>
public class ConstructorInfo
{
    private string _typeName = "";
    private Type? _type;

    /// <summary>The described constructor as a reader sees it.</summary>
    public string ConstructorName { get; set; } = "";

    /// <summary>In the order of the constructor's parameters.</summary>
    public OrderedDictionary<string, object?> Params { get; } = [];

    public Dictionary<string, Type> ParamTypes { get; } = [];

    public OrderedDictionary<string, object?> Properties { get; } = [];

    public Dictionary<string, Type> PropTypes { get; } = [];

    /// <summary>
    /// Setting it keeps the stored values that still fit. Where no such type exists, the description stays without one, values and all.
    /// </summary>
    public string TypeName
    {
        get => _typeName;
        set
        {
            if (_typeName == value) return;

            _typeName = value;
            _type = FindType(value);
            if (_type != null)
            {
                UpdateProperties();
                SetupValues();
            }
        }
    }

    /// <summary>Setting another type starts its description anew, with the first public constructor.</summary>
    public Type? Type
    {
        set
        {
            if (_type == value) return;

            _type = value;
            _typeName = value?.AssemblyQualifiedName ?? "";
            Properties.Clear();
            PropTypes.Clear();
            if (value?.GetConstructors().FirstOrDefault() is { } constructor) SetupConstructorInfo(constructor);
            else ClearConstructorInfo();

            UpdateProperties();
        }
    }

    public Type? GetConstructorType() => _type;

    /// <summary>Keeps the stored arguments when it is the constructor already described.</summary>
    public void SetupConstructorInfo(RuntimeConstructor constructor)
    {
        var name = constructor.GetName();
        if (ConstructorName == name) return;

        ClearConstructorInfo();
        ConstructorName = name;
        foreach (var parameter in constructor.GetParameters())
        {
            Params.Add(parameter.Name!, parameter.GetDefaultValue());
            ParamTypes.Add(parameter.Name!, parameter.ParameterType);
        }
    }

    /// <summary>The properties that a description can set.</summary>
    public IEnumerable<PropertyInfo> GetProperties() =>
        _type?.GetProperties(BindingFlags.Public | BindingFlags.Instance)
            .Where(static property => property.SetMethod is { IsPublic: true } && property.GetIndexParameters().Length == 0) ?? [];

    public virtual T? CreateInstance<T>()
        where T : class => typeof(T).IsAssignableFrom(_type) ? CreateInstance() as T : null;

    public virtual object CreateInstance()
    {
        if (_type == null) throw new InvalidOperationException($"There is no type '{_typeName}' to make an object of");

        SetupValues();
        var instance = Construct(_type, [.. Params.Values]);
        var report = new StringBuilder();
        foreach (var (name, value) in Properties)
        {
            if (_type.GetProperty(name) is { } property) property.SetValue(instance, value);
            else report.Append($"Can't find property '{name}' in type '{_type.Name}'\n");
        }

        return report.Length == 0
            ? instance
            : throw new Exception($"Can't fill properties for instance of class '{_type.Name}'\n{report}");
    }

    /// <summary>What an object in this place must at least be.</summary>
    public virtual Type? GetBaseType()
    {
        var type = _type;
        while (type?.BaseType is { } parent && parent != typeof(object)) type = parent;

        return type;
    }

    private static Type? FindType(string name)
    {
        try
        {
            return System.Type.GetType(name);
        }
        catch (Exception)
        {
            return null;
        }
    }

    private object Construct(Type type, object?[] arguments)
    {
        var described = type.GetConstructors().FirstOrDefault(constructor => constructor.GetName() == ConstructorName);
        return described != null
            ? described.Invoke(BindingFlags.DoNotWrapExceptions, null, arguments, null)
            : Activator.CreateInstance(type, arguments)!;
    }

    private void ClearConstructorInfo()
    {
        ConstructorName = "";
        Params.Clear();
        ParamTypes.Clear();
    }

    private void UpdateProperties()
    {
        var known = new HashSet<string>();
        foreach (var property in GetProperties())
        {
            var (name, type) = (property.Name, property.PropertyType);
            known.Add(name);
            if (PropTypes.GetValueOrDefault(name) != type || !Properties.ContainsKey(name))
            {
                PropTypes[name] = type;
                Properties[name] = type.IsValueType ? Activator.CreateInstance(type) : null;
            }
        }

        foreach (var gone in Properties.Keys.Where(name => !known.Contains(name)).ToArray())
        {
            Properties.Remove(gone);
            PropTypes.Remove(gone);
        }
    }

    private void SetupValues()
    {
        SetupValues(ParamTypes, Params);
        SetupValues(PropTypes, Properties);
    }

    private static void SetupValues(Dictionary<string, Type> types, OrderedDictionary<string, object?> values)
    {
        foreach (var (name, type) in types)
        {
            var value = values[name];
            if (value == null || type.IsInstanceOfType(value)) continue;

            var target = Nullable.GetUnderlyingType(type) ?? type;
            values[name] = target.IsEnum
                ? Enum.Parse(target, value.ToString()!)
                : Convert.ChangeType(value, target, CultureInfo.InvariantCulture);
        }
    }
}

/// <summary>Describes an object that must be a <typeparamref name="T"/>.</summary>
public sealed class ConstructorInfo<T> : ConstructorInfo
{
    public override Type GetBaseType() => typeof(T);
}
