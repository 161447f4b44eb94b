using System.Diagnostics;
using Tharn.Sim.Physics;

namespace Workshop;

/// <summary>
/// The workshop alone: grows all content in whatever time others leave. What a first game needs comes first, while the game itself is still
/// compiled, and the rest while it is played.
/// </summary>
internal static class Program
{
    private static int Main()
    {
        // Before there are other threads, which are as patient as the one that began them.
        using (var process = Process.GetCurrentProcess()) process.PriorityClass = ProcessPriorityClass.BelowNormal;
        try
        {
            var builder = ContentBuilder.FindAbove(Walkers.All);
            builder.LeaveRest();
            builder.Build(ContentHalf.Both);
            ContentBuilder.FindAbove(Walkers.All).Build(ContentHalf.Both);
            return 0;
        }
        catch (Exception fault) when (fault is DescriptionException or IOException or UnauthorizedAccessException)
        {
            // Mistakes in descriptions and a full disk are told by the game, which meets them again.
            return 1;
        }
    }
}
