using System.Reflection;

namespace Client.View;

/// <summary>
/// What one view state is made of. Ask for a class, and its constructor gets what it asks for in turn: a screen, which is registered as a
/// popup; one of the client's services; or another class, which is made once and shared by all that ask for it.
/// </summary>
public sealed class ViewParts(BaseViewStateArgs viewArgs, params IEnumerable<object> parts)
{
    private static readonly MethodInfo RegisterPopup = typeof(IWindowsStack).GetMethod(nameof(IWindowsStack.RegisterPopupForUsage))!;

    private readonly List<object> _parts = [viewArgs, .. parts];
    private readonly List<IExtendedWindow> _popups = [];

    public T Get<T>() where T : class =>
        (T)(Find(typeof(T)) ?? throw new InvalidOperationException($"Nobody gave the view state a {typeof(T).Name}."));

    /// <summary>For what the view state makes by itself, such as its main window. Do it before anybody asks for it.</summary>
    public T Add<T>(T part) where T : class
    {
        _parts.Add(part);
        return part;
    }

    /// <summary>From now on touches count for this place, and for a popup while that is shown.</summary>
    public void TrackHeatmap(string place)
    {
        if (viewArgs.HeatmapHelper is not { } heatmap) return;
        heatmap.ChangeWindow(place);
        foreach (var popup in _popups) popup.TrackHeatmap(heatmap, place);
    }

    private object? Find(Type type)
    {
        if (_parts.Find(type.IsInstanceOfType) is { } part) return part;
        part = typeof(IExtendedWindow).IsAssignableFrom(type) ? Register(type) : viewArgs.FindService(type) ?? Make(type);
        if (part is not null) _parts.Add(part);
        return part;
    }

    private object Register(Type screen)
    {
        var popup = RegisterPopup.MakeGenericMethod(screen).Invoke(
            viewArgs.WindowsStack, BindingFlags.DoNotWrapExceptions, null,
            [PopupPriority.Default, true], null)!;
        _popups.Add((IExtendedWindow)popup);
        return popup;
    }

    private object? Make(Type type)
    {
        if (type.IsAbstract || type.GetConstructors() is not [var constructor]) return null;
        var arguments = constructor.GetParameters().Select(parameter => Find(parameter.ParameterType) ?? (parameter.HasDefaultValue
            ? parameter.DefaultValue
            : throw new InvalidOperationException($"{type.Name} can't be made: nobody gave the view state a {parameter.ParameterType.Name}.")));
        return constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, [.. arguments], null);
    }
}
