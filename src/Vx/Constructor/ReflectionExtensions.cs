using System.Reflection;

namespace VX.Common.Utils;

public static class ReflectionExtensions
{
    /// <summary>Such as "Target(Int32 count, List&lt;String&gt; names)".</summary>
    public static string GetName(this ConstructorInfo constructor)
    {
        var parameters = constructor.GetParameters().Select(parameter => $"{NameOf(parameter.ParameterType)} {parameter.Name}");
        return $"{constructor.DeclaringType!.Name}({string.Join(", ", parameters)})";
    }

    /// <summary>What the parameter has when nobody names a value.</summary>
    public static object? GetDefaultValue(this ParameterInfo parameter)
    {
        var type = parameter.ParameterType;
        if (parameter.IsOptional) return parameter.DefaultValue ?? (type.IsValueType ? Activator.CreateInstance(type) : null);

        if (type.IsEnum)
        {
            // Listed by value, negative ones last.
            return Enum.GetValues(type) is { Length: > 0 } values ? values.GetValue(0) : Activator.CreateInstance(type);
        }

        return type.IsValueType || (!type.IsAbstract && type.GetConstructor(Type.EmptyTypes) != null)
            ? Activator.CreateInstance(type)
            : null;
    }

    private static string NameOf(Type type) =>
        type.IsGenericType ? $"{type.Name.Split('`')[0]}<{type.GetGenericArguments()[0].Name}>" : type.Name;
}
