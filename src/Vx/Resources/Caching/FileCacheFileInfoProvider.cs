namespace VX.ResourceSystem;

/// <summary>
/// Sorts cached files into a folder for each kind of content, named by its class: <c>BundleInfo</c> goes to "bundles". Keys come from
/// manifests and servers: one that leads out of the cache is refused here, before anything is written or read.
/// </summary>
public sealed class FileCacheFileInfoProvider : IFileCacheFileInfoProvider
{
    private static readonly string[] ServiceWords = ["data", "info", "model", "container"];

    public FileInfo GetFileInfo(LoadableContent content)
    {
        var folder = ServiceWords.Aggregate(
            content.GetType().Name.ToLowerInvariant(), static (name, word) => name.Replace(word, "", StringComparison.Ordinal)) + "s";
        var file = new FileInfo($"{folder}/{content.GetKey()}", content.HashCode, content.Hash, content.CustomInfo);
        CacheFileName.EnsureStaysInside(file);
        return file;
    }
}
