using System.Reflection;

namespace VX.Common.Utils;

/// <summary>Finds the types that a program has for a contract.</summary>
public static class ReflectionUtils
{
    public static List<Type> CollectImplementorTypes<T>() => CollectImplementorTypes(typeof(T));

    /// <summary>Every concrete type that implements or extends the given one. For a generic one, each form of it counts.</summary>
    public static List<Type> CollectImplementorTypes(Type baseType) =>
        [.. AppDomain.CurrentDomain.GetAssemblies().SelectMany(TypesOf).Where(type => Implements(type, baseType))];

    private static IEnumerable<Type> TypesOf(Assembly assembly)
    {
        try
        {
            return assembly.GetTypes();
        }
        catch (ReflectionTypeLoadException exception)
        {
            return exception.Types.OfType<Type>();
        }
        catch (Exception)
        {
            return [];
        }
    }

    private static bool Implements(Type type, Type baseType)
    {
        if (type == baseType || type.IsAbstract || type.IsInterface) return false;

        if (baseType.IsAssignableFrom(type) && type.GetConstructors().Length > 0) return true;

        var definition = baseType.IsGenericType ? baseType.GetGenericTypeDefinition() : baseType;
        for (var parent = type.BaseType; parent != null && parent != typeof(object); parent = parent.BaseType)
        {
            if (parent == baseType || (parent.IsGenericType && parent.GetGenericTypeDefinition() == definition)) return true;
        }

        return false;
    }
}
