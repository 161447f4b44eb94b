using Client.Screens;
using Client.Sheets;
using Client.Texts;
using Engine;
using Tharn.Sim.Physics;
using Tharn.Startup;
using Tharnfall.Commands;
using Client.Startup;
using Workshop;

namespace Tharnfall;

/// <summary>
/// Opens what the game is made of: the authored files, and beside them what was built from their descriptions. Where the program has no such
/// folder, as with players, everything comes from the bundles that lie beside it.
/// </summary>
public static class ContentFiles
{
    /// <summary>Which build this is: the compiler's last step leaves it beside the program.</summary>
    private static readonly string BuildRecord = Path.Combine(AppContext.BaseDirectory, "BuildInfo.json");

    /// <summary>The first screen, what the device asks before the game begins, and how both are set up.</summary>
    private static readonly string[] Starters =
    [
        InitialLoadingScreen.FileName, DeviceSheet.FileName, ContentLibrary.PaletteName, LocalizationSettings.FileName, TextTable.FileName,
        "launchsettings.asset", OstrelConfig.FileName,
    ];

    public static ContentBuilder Builder => ContentBuilder.FindAbove(MapNavigation.Agents);

    /// <summary>The content comes from bundles.</summary>
    public static bool IsPacked { get; set; } = FolderSource.SeekAbove("content") is null;

    /// <summary>The files that need no building; from bundles only those that a process begins with.</summary>
    public static ContentLibrary OpenAuthored() => new(ContentCommand.Types, IsPacked ? OpenStart() : FolderSource.FindAbove("content"));

    /// <summary>Builds what is missing or out of date first: seconds the first time, nothing afterwards.</summary>
    /// <param name="halves">A headless process needs no look.</param>
    /// <param name="progress">Called on the threads that build.</param>
    public static ContentLibrary Open(ContentHalf halves, Action<BuildProgress>? progress = null)
    {
        var library = IsPacked ? OpenBundles(halves) : Builder.Open(ContentCommand.Types, halves, progress);
        if (File.Exists(BuildRecord))
        {
            library.Add(new TextSource { [Path.GetFileName(BuildRecord)] = File.ReadAllText(BuildRecord) });
            Device.BuildNumber = (int)(BuildInfo.Load(library)?.BuildNumber ?? 0);
        }

        return library;
    }

    /// <summary>Makes the bundles of what was built. Answers how many are new.</summary>
    public static int Pack()
    {
        var scripts = from file in FolderSource.FindAbove("content").Files where file.Name.StartsWith("scripts/", StringComparison.Ordinal) select file.Key;
        return new ContentPacker(Builder, Device.StreamingAssetsFolder, [.. Starters, .. scripts]).Pack(ContentCommand.Types);
    }

    private static AssetBundle OpenStart() => AssetBundle.Open(Path.Combine(Device.StreamingAssetsFolder, ContentPacker.StartBundle));

    /// <summary>All of them at once, for a process that keeps what it loads.</summary>
    private static ContentLibrary OpenBundles(ContentHalf halves)
    {
        var library = new ContentLibrary(ContentCommand.Types, OpenStart()) { HasPictures = halves.HasFlag(ContentHalf.Look) };
        foreach (var bundle in Directory.EnumerateFiles(Path.Combine(Device.StreamingAssetsFolder, "bundles"))) library.Add(AssetBundle.Open(bundle));
        return library;
    }
}
