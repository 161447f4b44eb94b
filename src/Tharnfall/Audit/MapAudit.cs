using Engine;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;
using Tharn.Sim.Systems;
using Workshop;
using Rules = Tharn.Common.RuleBook.DamageZone;
using Zone = Tharn.Common.WorldState.DamageZone;

namespace Tharnfall.Audit;

/// <summary>Finds places of a map that a match would not treat as they look.</summary>
internal static class MapAudit
{
    private const float Tolerance = 0.05f;

    public static IEnumerable<ContentProblem> Run(ContentLibrary library) =>
        from key in library.Keys
        where Path.GetExtension(key) == ContentLibrary.TemplateEnding
        let root = library.Load<SceneObject>(key)
        from problem in CheckBushes(key, root).Concat(CheckZones(key, root))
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

    private static IEnumerable<ContentProblem> CheckZones(string key, SceneObject root) =>
        from zone in root.GetComponentsInChildren<DamageZone>(true)
        where !Returns(zone)
        select new ContentProblem(
            key, 0, $"{zone.Name} (DamageZone)", nameof(DamageZone.Duration),
            $"in steps of {zone.Speed:0.#####} a tick it misses its height and moves on for ever: take a duration that gives round steps");

    /// <summary>Sends it to its second height and back, rounded in each tick as a match does it.</summary>
    private static bool Returns(DamageZone place)
    {
        var rules = new Rules
        {
            FirstStateHeight = place.FirstStateHeight, SecondStateHeight = place.SecondStateHeight,
            Speed = place.Speed
        };
        rules.Repack();
        var zone = new Zone { Height = place.FirstStateHeight };
        return Arrives(true) && Arrives(false);

        bool Arrives(bool isActive)
        {
            zone.isActive = isActive;
            for (var tick = 0; tick <= place.Duration * GameState.Hz; tick++)
            {
                if (!DamageZonesMovingSystem.Move(zone, rules)) return true;
                zone.Repack();
            }

            return false;
        }
    }
}
