/*
 * Inspects a component type by reflection and caches the answers, so that creating more components
 * of the class does not repeat the search. The Component constructor asks Of, which returns the
 * stored entry or builds one. Nothing changes an entry afterwards, so components of one class
 * share it.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Which steps a component class overrides and which list tracks it; worked out once for each class.</summary>
internal sealed class ComponentClass
{
    private static readonly ConcurrentDictionary<Type, ComponentClass> Classes = new();

    private ComponentClass(Type type)
    {
        HasUpdate = Overrides(type, "OnUpdate");
        HasLateUpdate = Overrides(type, "OnLateUpdate");
        HasStart = Overrides(type, "OnStarted");
        HasRectChanged = Overrides(type, "OnRectChanged");
        // Classes derived from Graphic count as well, but a group or mask must be exactly that
        // class.
        Role = typeof(Graphic).IsAssignableFrom(type) ? UiRole.Graphic
            : type == typeof(CanvasGroup) ? UiRole.Group
            : type == typeof(RectMask) ? UiRole.Mask : UiRole.None;
        for (var candidate = type; candidate != typeof(Component) && candidate is not null; candidate = candidate.BaseType)
        {
            // The nearest marked class wins: a marked class below a marked base yields itself, not
            // the base.
            if (!candidate.IsDefined(typeof(TrackedAttribute), false)) continue;
            TrackedAs = candidate;
            break;
        }
    }

    public bool HasUpdate { get; }

    public bool HasLateUpdate { get; }

    public bool HasStart { get; }

    public bool HasRectChanged { get; }

    public UiRole Role { get; }

    public Type? TrackedAs { get; }

    public static ComponentClass Of(Type type) => Classes.GetOrAdd(type, static key => new ComponentClass(key));

    /// <summary>
    /// The lookup finds the most derived version, so a step still declared by Component was not
    /// overridden.
    /// </summary>
    private static bool Overrides(Type type, string step) =>
        type.GetMethod(step, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType
            != typeof(Component);
}

/// <summary>What a canvas has to do with a component on its walk.</summary>
internal enum UiRole
{
    None,
    Graphic,
    Group,
    Mask,
}
