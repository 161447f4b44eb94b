using Engine.Navigation;
using Engine.Physics;

namespace Tharn.Sim.Physics;

/// <summary>
/// The classes of creatures that walk an arena. The workshop compiles this file too: it bakes their ways before there is a room of the
/// match.
/// </summary>
internal static class Walkers
{
    public const int Large = 1;
    public const int Small = 8;
    public const int Medium = 16;

    /// <summary>Creatures climb 45 degrees. Ways keep off what is almost too steep: there they would lose their footing.</summary>
    private const float Slope = 38f;

    /// <summary>The smallest first.</summary>
    public static NavigationAgent[] All { get; } =
        [Walker(Small, 0.8f, 2.4f, 0.58f), Walker(Medium, 1.2f, 3.5f, 1.08f), Walker(Large, 2.5f, 7f, 1.15f)];

    private static NavigationAgent Walker(int area, float radius, float height, float slimmest) =>
        new(area, new CharacterShape(new Vector3(0f, height * 0.5f, 0f), radius, height, 0.5f, Slope), slimmest);
}
