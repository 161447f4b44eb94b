using Tharn.Sim.Physics;

namespace Workshop;

/// <summary>
/// The workshop alone: grows what a first game needs while the game itself is still compiled. Its arguments name the arenas of the first matches;
/// the others are left to that game.
/// </summary>
internal static class Program
{
    private static void Main(string[] arenas)
    {
        var builder = ContentBuilder.FindAbove(Walkers.All);
        builder.LaterArenas = [.. builder.FindNewArenas().Except(arenas)];
        // Mistakes in descriptions are told by the game, which meets them again.
        builder.Build(ContentHalf.Both);
    }
}
