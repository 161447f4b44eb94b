using Engine;

namespace Tharnfall.Audit;

/// <summary>Finds parts that code will touch and that a template does not name: fields that are never null by their declaration.</summary>
internal static class PartAudit
{
    public static IEnumerable<ContentProblem> Run(ContentLibrary library) =>
        from key in library.Keys
        where Path.GetExtension(key) == ContentLibrary.TemplateEnding
        from component in library.Load<SceneObject>(key).GetComponentsInChildren<Component>(true)
        from member in AuthoredType.Of(component.GetType()).Members
        where IsPart(member.Type) && member.IsRequired && member.Get(component) is null
        select new ContentProblem(key, 0, $"{component.Name} ({component.GetType().Name})", member.Name, "is not set");

    private static bool IsPart(Type type) => typeof(Component).IsAssignableFrom(type) || type == typeof(SceneObject);
}
