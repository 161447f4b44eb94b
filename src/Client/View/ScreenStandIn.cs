using System.Reflection;
using System.Runtime.CompilerServices;

namespace Client.View;

/// <summary>
/// Answers for a screen that nobody has built yet, so that view states run before all their screens exist. It is always ready,
/// keeps what is written to it and shows nothing. Nothing is ever pressed on it but <c>Close</c>, which is on while it is shown,
/// so that nobody waits for it.
/// </summary>
public class ScreenStandIn : DispatchProxy, IWindow, ILayerSettableWindow, IDisposable
{
    private readonly Dictionary<string, object?> _values = [];
    private bool _isShown;

    // All explicit: the class that is made at run time has members of the same names.
    bool IWindow.IsReady => true;

    bool IWindow.IsShown => _isShown;

    int ILayerSettableWindow.Layer { get; set; }

    public static T Create<T>() where T : class => Create<T, ScreenStandIn>();

    void IWindow.Show() => _isShown = true;

    void IWindow.Hide() => _isShown = false;

    void IWindow.Clear()
    {
    }

    void IDisposable.Dispose() => _isShown = false;

    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
    {
        var method = targetMethod!;
        switch (method.Name)
        {
            case "Show" or "ShowFull":
                _isShown = true;
                break;
            case "Hide":
                _isShown = false;
                return null;
            case "get_IsShown":
                return _isShown;
            case "get_IsComplete" or "get_IsInitialized":
                return true;
        }

        if (method.Name.StartsWith("set_", StringComparison.Ordinal))
        {
            _values[method.Name[4..]] = args![^1];
            return null;
        }

        var parameters = method.GetParameters();
        for (var index = 0; index < parameters.Length; index++)
        {
            if (parameters[index].IsOut) args![index] = Default(parameters[index].ParameterType.GetElementType()!);
        }

        if (method.ReturnType == typeof(void)) return null;
        var name = method.Name.StartsWith("get_", StringComparison.Ordinal) ? method.Name[4..] : method.Name;
        if (!_values.TryGetValue(name, out var value)) _values[name] = value = Answer(method.ReturnType);
        if (name == "Close" && _isShown) (value as UIMessage)?.Set();
        return value;
    }

    private static object? Default(Type type) => type.IsValueType ? RuntimeHelpers.GetUninitializedObject(type) : null;

    private static object? Answer(Type type)
    {
        if (type == typeof(string)) return "";
        if (type.IsValueType) return Nullable.GetUnderlyingType(type) is null ? Default(type) : null;
        if (type.IsGenericType && type.GetGenericArguments() is [{ } element] && type.IsAssignableFrom(element.MakeArrayType()))
            return Array.CreateInstance(element, 0);
        if (type.IsInterface) return Create(type, typeof(ScreenStandIn));
        return !type.IsAbstract && type.GetConstructor(Type.EmptyTypes) is not null ? Activator.CreateInstance(type) : null;
    }
}
