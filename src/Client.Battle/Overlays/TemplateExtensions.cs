using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>For screens that copy further templates.</summary>
internal static class TemplateExtensions
{
    /// <summary>
    /// The component on the root of a template; a bare one where the template is missing, so that one mistake stops no match.
    /// </summary>
    public static T GetTemplate<T>(this IWindow window, SceneObject? template) where T : Component
    {
        if (template?.GetComponent<T>() is { } found) return found;
        Tharn.Common.Logger.Log.Warning($"{window.GetType().Name} has no template with a {typeof(T).Name}.");
        return BareTemplates.Make(typeof(T)).GetComponent<T>()!;
    }
}
