using System.Reflection;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.View;

/// <summary>
/// The only place where screens are made. A screen's class is found by the interface that it implements, and its constructor gets
/// the services that it asks for: to add a screen, write its class. Screens without a class get a <see cref="ScreenStandIn"/>.
/// </summary>
public sealed class WindowFactory : IWindowFactory
{
    private readonly Dictionary<Type, ConstructorInfo> _screens = [];
    private readonly HashSet<Assembly> _assemblies;
    private readonly object[] _services;

    /// <param name="assemblies">Where screens and their interfaces are looked for.</param>
    /// <param name="isDebugBuild">Testers' screens do something.</param>
    /// <param name="services">Whatever screens may need, such as templates, the canvas, databases and pools. Each is found by its
    /// type.</param>
    public WindowFactory(IReadOnlyCollection<Assembly> assemblies, bool isDebugBuild, params object[] services)
    {
        _services = services;
        _assemblies = [.. assemblies];
        foreach (var type in assemblies.SelectMany(assembly => assembly.GetTypes()))
        {
            if (type.IsAbstract || !typeof(IExtendedWindow).IsAssignableFrom(type) || !typeof(IWindow).IsAssignableFrom(type)) continue;
            foreach (var screen in type.GetInterfaces())
            {
                if (screen == typeof(IExtendedWindow) || !typeof(IExtendedWindow).IsAssignableFrom(screen)) continue;
                // Some screens have a second class for released builds, which does nothing.
                var fits = type.Name.StartsWith("Fake", StringComparison.Ordinal) != isDebugBuild;
                if (fits || !_screens.ContainsKey(screen)) _screens[screen] = type.GetConstructors().Single();
            }
        }
    }

    public IWindowView CreateWindowView(string screenName, bool blockRaycast) =>
        new WindowView(_services.OfType<IPrefabsProvider>().First(), _services.OfType<IUiRootProvider>().First(), screenName, blockRaycast);

    public IExtendedWindow? CreateWindow<T>() where T : class, IExtendedWindow
    {
        if (!_assemblies.Contains(typeof(T).Assembly))
        {
            Log.Error("WindowFactory - Cant find window with type = " + typeof(T).FullName);
            return null;
        }

        if (!_screens.TryGetValue(typeof(T), out var constructor)) return ScreenStandIn.Create<T>();
        var parameters = constructor.GetParameters();
        var arguments = new object?[parameters.Length];
        for (var index = 0; index < parameters.Length; index++)
        {
            var parameter = parameters[index];
            arguments[index] = Array.Find(_services, parameter.ParameterType.IsInstanceOfType);
            if (arguments[index] is not null) continue;
            if (parameter.HasDefaultValue)
            {
                arguments[index] = parameter.DefaultValue;
                continue;
            }

            Log.Error($"{constructor.DeclaringType!.Name} can't be made: nobody gave the window factory a {parameter.ParameterType.Name}.");
            return ScreenStandIn.Create<T>();
        }

        return (IExtendedWindow)constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }
}
