using Engine;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;
using Tharn.Sim.Systems;
using Rules = Tharn.Common.RuleBook.DamageZone;
using Zone = Tharn.Common.WorldState.DamageZone;

namespace Tharnfall.Audit;

/// <summary>Finds places of a map that a match would not treat as they look.</summary>
internal static class MapAudit
{
    public static IEnumerable<ContentProblem> Run(ContentLibrary library) =>
        from key in library.Keys
        where Path.GetExtension(key) == ContentLibrary.TemplateEnding
        let root = library.Load<SceneObject>(key)
        from problem in CheckBushes(key, root).Concat(CheckZones(key, root))
        select problem;

    private static IEnumerable<ContentProblem> CheckBushes(string key, SceneObject root) =>
        from bush in root.GetComponentsInChildren<Bush>(true)
        where bush.Size < 1 || bush.Size > Enum.GetValues<TharnSize>().Length
        select new ContentProblem(key, 0, $"{bush.Name} (Bush)", nameof(Bush.Size), $"{bush.Size} is no size: they go from 1 to 4");

    private static IEnumerable<ContentProblem> CheckZones(string key, SceneObject root) =>
        from zone in root.GetComponentsInChildren<DamageZone>(true)
        where !Returns(zone)
        select new ContentProblem(
            key, 0, $"{zone.Name} (DamageZone)", nameof(DamageZone.Duration),
            $"in steps of {zone.Speed:0.#####} a tick it misses its height and moves on for ever: take a duration that gives round steps");

    /// <summary>Sends it to its second height and back, rounded in each tick as a match does it.</summary>
    private static bool Returns(DamageZone place)
    {
        var rules = new Rules { FirstStateHeight = place.FirstStateHeight, SecondStateHeight = place.SecondStateHeight, Speed = place.Speed };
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
