using System.Runtime.CompilerServices;
using Engine;
using Engine.Navigation;
using Engine.Physics;
using Tharn.Meta;

namespace Tharn.Sim.Physics;

/// <summary>Which ground bears which creatures: every cell of a map is marked with the largest class that fits.</summary>
public static class NavigationAreas
{
    public const int Large = Walkers.Large;
    public const int Small = Walkers.Small;
    public const int Medium = Walkers.Medium;

    public static int GetMask(TharnSize size) => size switch
    {
        TharnSize.S => Large | Medium | Small,
        TharnSize.M => Large | Medium,
        _ => Large,
    };
}

/// <summary>Works out where the creatures can walk on a map.</summary>
public static class MapNavigation
{
    private const float CellSize = 0.8f;

    private static readonly ConditionalWeakTable<SceneObject, NavigationWorld> Worlds = [];

    /// <summary>The classes of creatures for which ways are baked, the smallest first.</summary>
    public static NavigationAgent[] Agents => Walkers.All;

    /// <summary>
    /// The ways over one map at its own place, as they were baked with the content. For a template without them the first call takes a
    /// moment. All matches share the answer.
    /// </summary>
    public static NavigationWorld GetWorld(SceneObject mapTemplate)
    {
        lock (Worlds)
        {
            if (!Worlds.TryGetValue(mapTemplate, out var world))
            {
                world = new NavigationWorld();
                world.Add(mapTemplate.GetComponent<NavigationSurface>()?.Grid ?? Bake(mapTemplate), Vector3.Zero);
                Worlds.Add(mapTemplate, world);
            }

            return world;
        }
    }

    public static NavigationGrid Bake(SceneObject mapTemplate) =>
        NavigationBaker.Bake(ScenePhysics.GetGeometry(mapTemplate), Agents, LayerIds.WalkMask, CellSize);
}
