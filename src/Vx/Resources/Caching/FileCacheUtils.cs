/*
 * Cached files are compared here with the content that manifests list. Copy asks the source for a
 * file's path and adds that path to the target. RemoveOldContent starts from a list of old content
 * and removes it piece by piece, while DeleteOutdatedBundles walks the cache itself and so also
 * finds files that no old list mentions. Both take a missing key as outdated, and a differing hash
 * code only if removeOldVersions is set.
 */
namespace VX.ResourceSystem;

/// <summary>Moves files between caches, and finds those that no manifest lists any more.</summary>
public static class FileCacheUtils
{
    /// <summary>
    /// Must match the folder that the file info provider derives from the class name: BundleInfo
    /// becomes "bundleinfo", loses "info" and gains an "s".
    /// </summary>
    private const string BundlesFolder = "bundles/";

    /// <summary>The file leaves the source's folder.</summary>
    public static void Copy(IFileCache source, IFileCache target, FileInfo content) =>
        target.Add(source.GetCachePath(content), content, external: false);

    public static void Copy(IFileCache source, IFileCache target, LoadableContent content, IFileCacheFileInfoProvider fileInfoProvider) =>
        Copy(source, target, fileInfoProvider.GetFileInfo(content));

    public static void Copy<T>(IFileCache source, IFileCache target, IEnumerable<T> contents, IFileCacheFileInfoProvider fileInfoProvider)
        where T : LoadableContent
    {
        foreach (var content in contents) Copy(source, target, content, fileInfoProvider);
    }

    /// <summary>Answers what was removed.</summary>
    /// <param name="removeOldVersions">Also of what is still there in another version.</param>
    public static List<T> RemoveOldContent<T>(
        IFileCache fileCache,
        IFileCacheFileInfoProvider fileInfoProvider,
        IEnumerable<T> oldContent,
        IEnumerable<T> newContent,
        bool removeOldVersions)
        where T : LoadableContent
    {
        // Keys in the new content must be unique, since ToDictionary throws on a repeat, before
        // anything is removed.
        var versions = newContent.ToDictionary(static content => content.GetKey()!, static content => content.HashCode);
        // The cache is asked to remove last, so the list holds just what it reports as removed.
        // With key "a" at version 1 before and 2 now, "a" goes only if removeOldVersions is set.
        return
        [
            .. oldContent.Where(content =>
                (!versions.TryGetValue(content.GetKey()!, out var version) || (removeOldVersions && version != content.HashCode))
                && fileCache.Remove(fileInfoProvider.GetFileInfo(content))),
        ];
    }

    public static List<BundleInfo> RemoveOldBundles(
        IFileCache fileCache,
        IFileCacheFileInfoProvider fileInfoProvider,
        ResourceSystemManifest oldManifest,
        ResourceSystemManifest newManifest,
        bool removeOldVersions) =>
        RemoveOldContent(fileCache, fileInfoProvider, oldManifest.BundleInfos.Values, newManifest.BundleInfos.Values, removeOldVersions);

    public static int DeleteOutdatedBundles(
        FileCache fileCache,
        IFileCacheFileInfoProvider fileInfoProvider,
        bool removeOldVersions,
        params IEnumerable<ResourceSystemManifest> manifests) =>
        DeleteOutdatedBundles(fileCache, fileInfoProvider, out _, out _, removeOldVersions, manifests);

    /// <summary>Deletes cached bundles that none of the manifests lists, and answers how many. Other content stays.</summary>
    public static int DeleteOutdatedBundles(
        FileCache fileCache,
        IFileCacheFileInfoProvider fileInfoProvider,
        out HashSet<CacheInfo> deletedFiles,
        out FileInfo[] actualFileInfos,
        bool removeOldVersions,
        params IEnumerable<ResourceSystemManifest> manifests)
    {
        actualFileInfos = [.. manifests.SelectMany(static manifest => manifest.BundleInfos.Values).Select(fileInfoProvider.GetFileInfo)];
        // A path may occur once per group over all manifests together; a repeat throws here, while
        // the cache is still untouched.
        var versions = actualFileInfos.ToDictionary(static file => (GroupOf(file), file.Path), static file => file.HashCode);
        // A lambda can't capture an out parameter, so a local refers to the same set.
        var outdated = deletedFiles = [];
        return fileCache.Remove(cached =>
        {
            // A listed file is judged by its hash code, an unlisted one by its folder, which
            // spares other kinds of content.
            var isOutdated = versions.TryGetValue((GroupOf(cached), cached.FileInfoPath), out var version)
                ? removeOldVersions && version != cached.HashCode
                : cached.FileInfoPath.StartsWith(BundlesFolder, StringComparison.Ordinal);
            if (isOutdated) outdated.Add(cached);

            return isOutdated;
        });
    }

    /// <summary>
    /// Listed and cached files without a group get the same fallback, so they still match by path.
    /// </summary>
    private static string GroupOf(FileInfo file) => file.GetCustomInfo(CompositeFileCache.GroupKey) ?? "";
}
