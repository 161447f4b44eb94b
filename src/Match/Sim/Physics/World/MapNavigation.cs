using Engine;
using Engine.Navigation;
using Engine.Physics;

namespace Tharn.Sim.Physics;

/// <summary>How the creatures of a match walk a map: the areas by size class, and the way from a map's template to its paths.</summary>
public static class MapNavigation
{
    public const int LargeArea = 1;
    public const int SmallArea = 8;
    public const int MediumArea = 16;

    private static readonly NavigationAgent[] Agents =
    [
        Agent(SmallArea, 0.8f, 2.4f), Agent(MediumArea, 1.2f, 3.5f), Agent(LargeArea, 2.5f, 7f),
    ];

    /// <summary>The areas that fit a creature of the size.</summary>
    public static int GetAreaMask(TharnSize size) => size switch
    {
        TharnSize.S => LargeArea | MediumArea | SmallArea,
        TharnSize.M => LargeArea | MediumArea,
        _ => LargeArea,
    };

    /// <summary>Takes a moment for a large map: do it once in a process.</summary>
    public static NavigationGrid Bake(SceneObject mapTemplate) =>
        NavigationBaker.Bake(ScenePhysics.GetGeometry(mapTemplate), Agents, 1 << LayerIds.Geometry, 0.8f);

    private static NavigationAgent Agent(int area, float radius, float height) =>
        new(area, new CharacterShape(new Vector3(0f, height * 0.5f, 0f), radius, height, 0.5f, 45f));
}
