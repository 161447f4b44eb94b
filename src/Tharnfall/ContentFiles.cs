using Engine;
using Tharn.Sim.Physics;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall;

/// <summary>Opens what the game is made of: the authored files, and beside them what was built from their descriptions.</summary>
public static class ContentFiles
{
    private const string FolderName = "content";

    /// <summary>Builds what is missing or out of date first: seconds the first time, nothing afterwards.</summary>
    /// <param name="halves">A headless process needs no look.</param>
    /// <param name="progress">Called on the threads that build.</param>
    public static ContentLibrary Open(ContentHalf halves, Action<BuildProgress>? progress = null)
    {
        var authored = FolderSource.FindAbove(FolderName);
        var builder = CreateBuilder(authored.Folder);
        builder.Build(halves, progress);
        return new ContentLibrary(ContentCommand.Types, authored, new FolderSource(builder.CacheFolder));
    }

    /// <summary>The cache lies beside the content folder.</summary>
    public static ContentBuilder CreateBuilder(string? contentFolder = null)
    {
        contentFolder ??= FolderSource.FindAbove(FolderName).Folder;
        return new ContentBuilder(contentFolder, Path.Combine(contentFolder, "..", "cache", "content"), MapNavigation.Agents);
    }
}
