using System.Text;
using Client.Content;
using Client.Startup;
using Client.Texts;
using Engine;
using Tharn.Sim.Physics;
using Tharn.Startup;
using Tharnfall.Commands;
using Tharnfall.Packing;
using Tharnfall.Play;
using VX.IntegrationsManager.Core;
using VX.ResourceSystem;
using Workshop;

namespace Tharnfall;

/// <summary>
/// Opens what the game is made of: the authored files, and beside them what was built from their descriptions. Where the program has no
/// such folder, as with players, everything comes from the bundles that lie beside it.
/// </summary>
public static class ContentFiles
{
    /// <summary>Which build this is: the compiler's last step leaves it beside the program.</summary>
    private static readonly string BuildRecord = Path.Combine(AppContext.BaseDirectory, "BuildInfo.json");

    /// <summary>What a process reads before it can open bundles: how it is set up, and the first screens.</summary>
    private static readonly string[] Starters =
    [
        ContentLibrary.PaletteName, LocalizationSettings.FileName, "launchsettings.asset", OstrelConfig.FileName,
        ZendeskSettings.FileName, GdprConfig.FileName, "terms.txt",
    ];

    private static readonly string[] StarterFolders = ["ui/passage/", "scripts/"];

    public static ContentBuilder Builder => ContentBuilder.FindAbove(MapNavigation.Agents);

    /// <summary>The content comes from bundles. A player may have a folder "content" of something else above the program.</summary>
    public static bool IsPacked { get; set; } = FolderSource.SeekAbove("content/catalog") is null;

    /// <summary>Where the bundles come from, if not only from the program's own folder.</summary>
    public static PublishedContent? Published { get; set; }

    /// <summary>The program came with all that a game needs, and not only with what it begins with.</summary>
    public static bool HasShippedBundles => Directory.Exists(ShippedBundles);

    /// <summary>What this program reads.</summary>
    public static ContentLanguage Language =>
        new(AuthoredWords.MarkOf(ContentCommand.Types), (int)(BuildInfo.Load(OpenAuthored())?.BuildNumber ?? 0));

    private static string ShippedBundles => Path.Combine(Device.StreamingAssetsFolder, "bundles");

    /// <summary>The files that need no building; from bundles only those that a process begins with.</summary>
    public static ContentLibrary OpenAuthored() =>
        AddBuildRecord(new(ContentCommand.Types, IsPacked ? OpenStart() : [FolderSource.FindAbove("content")]));

    /// <summary>Builds what is missing or out of date first: seconds the first time, nothing afterwards.</summary>
    /// <param name="halves">A headless process needs no look.</param>
    /// <param name="progress">Called on the threads that build.</param>
    /// <param name="builder">Null for one that builds all of it.</param>
    public static ContentLibrary Open(ContentHalf halves, Action<BuildProgress>? progress = null, ContentBuilder? builder = null) =>
        AddBuildRecord(IsPacked ? OpenBundles(halves) : (builder ?? Builder).Open(ContentCommand.Types, halves, progress));

    /// <summary>The catalog and the texts, for a backend: nothing of them has to be built.</summary>
    public static ContentLibrary OpenRules() =>
        IsPacked ? OpenBundles(ContentHalf.Physics) : new(ContentCommand.Types, FolderSource.FindAbove("content")) { HasPictures = false };

    /// <summary>Makes the bundles of what was built, ready to be published. Answers how many are new.</summary>
    public static int Pack()
    {
        var early = from file in FolderSource.FindAbove("content").Files where StarterFolders.Any(file.Name.StartsWith) select file.Key;
        var packer = new ContentPacker(Builder, Device.StreamingAssetsFolder, [.. Starters, .. early])
        {
            Language = Language,
            Strip = static (key, file) => key == OstrelConfig.FileName ? BasePresetsConfig.ClearPresets(file) : file,
            Copies = { [FirstTexts.FileName] = TextTable.FileName },
        };
        var count = packer.Pack(ContentCommand.Types);
        var settings = Directory.CreateDirectory(Path.Combine(Device.StreamingAssetsFolder, "config")).FullName;
        File.WriteAllBytes(Path.Combine(settings, "coppa.json"), FolderSource.FindAbove("content").Read("coppa.json")!);
        PublishedContent.Announce(Device.StreamingAssetsFolder);
        return count;
    }

    private static ContentLibrary AddBuildRecord(ContentLibrary library)
    {
        if (!File.Exists(BuildRecord)) return library;
        library.Add(new TextSource { [Path.GetFileName(BuildRecord)] = File.ReadAllText(BuildRecord) });
        Device.BuildNumber = (int)(BuildInfo.Load(library)?.BuildNumber ?? 0);
        return library;
    }

    /// <summary>
    /// Published screens bring what they are built on, and it goes before what the program came with; how the program is set up stays its
    /// own.
    /// </summary>
    private static IContentSource[] OpenStart()
    {
        var path = Path.Combine(Device.StreamingAssetsFolder, ContentPacker.StartBundle);
        if (!File.Exists(path))
            throw new IOException($"There is no {path}. In a folder with content, \"{Command.Program} content build\" makes it.");
        var own = OpenBundle(path);
        if (Published?.Find(ContentPacker.SharedBundle) is not { } shared) return [own];

        var settings = new TextSource();
        foreach (var (key, name) in own.Files)
        {
            if (!BundlePlan.IsShared(name)) settings[key] = Encoding.UTF8.GetString(own.Read(key)!);
        }

        return [settings, OpenBundle(shared), own];
    }

    private static AssetBundle OpenBundle(string path)
    {
        try
        {
            return AssetBundle.Open(path);
        }
        catch (InvalidDataException damage)
        {
            throw new IOException($"{path} is damaged, and has to be copied anew: {damage.Message}", damage);
        }
    }

    /// <summary>All of them at once, for a process that keeps what it loads.</summary>
    private static ContentLibrary OpenBundles(ContentHalf halves)
    {
        var library = new ContentLibrary(ContentCommand.Types, OpenStart()) { HasPictures = halves.HasFlag(ContentHalf.Look) };
        var bundles = Published?.Bundles ?? PublishedContent.BundlesIn(Device.StreamingAssetsFolder);
        foreach (var bundle in bundles) library.Add(OpenBundle(bundle));
        return library;
    }
}
