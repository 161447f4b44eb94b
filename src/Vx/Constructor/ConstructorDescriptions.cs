using System.ComponentModel;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace VX.Common.Utils.Constructor;

/// <summary>The texts that explain a constructor, its parameters and the properties of its type to whoever fills them in.</summary>
public sealed class ConstructorDescriptions
{
    public ConstructorDescriptions(Type type, System.Reflection.ConstructorInfo constructor)
    {
        Description = DescriptionOf(constructor.GetCustomAttribute<DescriptionAttribute>());
        foreach (var parameter in constructor.GetParameters())
            ParameterDescriptions[parameter.Name!] = DescriptionOf(parameter.GetCustomAttribute<DescriptionAttribute>());

        foreach (var property in type.GetProperties(BindingFlags.Public | BindingFlags.Instance))
            ParameterDescriptions[property.Name] = DescriptionOf(property.GetCustomAttribute<DescriptionAttribute>());
    }

    public string Description { get; }

    /// <summary>By name of the parameter or property.</summary>
    public Dictionary<string, string> ParameterDescriptions { get; } = [];

    public bool TryGetDescription(string parameterName, [NotNullWhen(true)] out string? description) =>
        ParameterDescriptions.TryGetValue(parameterName, out description);

    private static string DescriptionOf(DescriptionAttribute? attribute) => attribute?.Description ?? "";
}
