using Engine;
using Tharn.Sim.Physics;
using Tharn.Startup;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall;

/// <summary>Opens what the game is made of: the authored files, and beside them what was built from their descriptions.</summary>
public static class ContentFiles
{
    /// <summary>Which build this is: the compiler's last step leaves it beside the program.</summary>
    private static readonly string BuildRecord = Path.Combine(AppContext.BaseDirectory, "BuildInfo.json");

    public static ContentBuilder Builder => ContentBuilder.FindAbove(MapNavigation.Agents);

    /// <summary>Builds what is missing or out of date first: seconds the first time, nothing afterwards.</summary>
    /// <param name="halves">A headless process needs no look.</param>
    /// <param name="progress">Called on the threads that build.</param>
    public static ContentLibrary Open(ContentHalf halves, Action<BuildProgress>? progress = null)
    {
        var library = Builder.Open(ContentCommand.Types, halves, progress);
        if (File.Exists(BuildRecord))
        {
            library.Add(new TextSource { [Path.GetFileName(BuildRecord)] = File.ReadAllText(BuildRecord) });
            Device.BuildNumber = (int)(BuildInfo.Load(library)?.BuildNumber ?? 0);
        }

        return library;
    }
}
