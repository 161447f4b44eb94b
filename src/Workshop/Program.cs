using System.Diagnostics;
using Tharn.Sim.Physics;

namespace Workshop;

/// <summary>
/// The workshop alone: grows all content in whatever time others leave. What a first game needs comes first, while the game itself is still
/// compiled, and the rest while it is played.
/// </summary>
internal static class Program
{
    private static void Main()
    {
        // Before there are other threads, which are as patient as the one that began them.
        using (var process = Process.GetCurrentProcess()) process.PriorityClass = ProcessPriorityClass.BelowNormal;
        var builder = ContentBuilder.FindAbove(Walkers.All);
        builder.LeaveRest();
        // Mistakes in descriptions are told by the game, which meets them again.
        builder.Build(ContentHalf.Both);
        ContentBuilder.FindAbove(Walkers.All).Build(ContentHalf.Both);
    }
}
