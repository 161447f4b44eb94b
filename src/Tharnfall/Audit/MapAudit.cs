using Engine;
using Tharn.Sim.Physics.Objects;
using Workshop;

namespace Tharnfall.Audit;

/// <summary>Finds places of a map that a match would not treat as they look.</summary>
internal static class MapAudit
{
    private const float Tolerance = 0.05f;

    public static IEnumerable<ContentProblem> Run(ContentLibrary library) =>
        from key in library.Keys
        where Path.GetExtension(key) == ContentLibrary.TemplateEnding
        let root = library.Load<SceneObject>(key)
        from problem in CheckBushes(key, root)
        select problem;

    private static IEnumerable<ContentProblem> CheckBushes(string key, SceneObject root) =>
        from bush in root.GetComponentsInChildren<Bush>(true)
        let lack = FindLack(bush)
        where lack is not null
        select new ContentProblem(key, 0, $"{bush.Name} (Bush)", nameof(Bush.Size), lack);

    private static string? FindLack(Bush bush)
    {
        if (!Enum.IsDefined((BushSize)bush.Size)) return $"{bush.Size} is no size: they go from 1 to 4";
        var expected = BushPlan.RadiusFor(bush.Size);
        return bush.EffectTrigger is SphereOverlap { Radius: var radius } && MathF.Abs(radius - expected) > Tolerance
            ? $"it hides creatures up to {(BushSize)bush.Size}, and players know such a bush by a radius of {expected}, not {radius}"
            : null;
    }
}
