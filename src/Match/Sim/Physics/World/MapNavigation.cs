using System.Runtime.CompilerServices;
using Engine.Navigation;
using Engine.Physics;
using Engine;
using Tharn.Meta;

namespace Tharn.Sim.Physics;

/// <summary>Which ground bears which creatures: every cell of a map is marked with the largest class that fits.</summary>
public static class NavigationAreas
{
    public const int Large = 1;
    public const int Small = 8;
    public const int Medium = 16;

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

    /// <summary>Creatures climb 45 degrees. Ways keep off what is almost too steep: there they would lose their footing.</summary>
    private const float Slope = 38f;

    private static readonly ConditionalWeakTable<SceneObject, NavigationWorld> Worlds = [];

    /// <summary>The classes of creatures for which ways are baked, the smallest first.</summary>
    public static NavigationAgent[] Agents { get; } =
    [
        Agent(NavigationAreas.Small, 0.8f, 2.4f), Agent(NavigationAreas.Medium, 1.2f, 3.5f), Agent(NavigationAreas.Large, 2.5f, 7f),
    ];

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
        NavigationBaker.Bake(ScenePhysics.GetGeometry(mapTemplate), Agents, 1 << LayerIds.Geometry, CellSize);

    private static NavigationAgent Agent(int area, float radius, float height) =>
        new(area, new CharacterShape(new Vector3(0f, height * 0.5f, 0f), radius, height, 0.5f, Slope));
}
