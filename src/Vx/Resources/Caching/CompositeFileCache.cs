using Engine;

namespace VX.ResourceSystem;

/// <summary>Keeps groups of files in folders of their own. A content names its group in its custom info.</summary>
public sealed class CompositeFileCache(
    string cacheFolder,
    IEnumerable<string> cacheGroups,
    FileCache.FileCacheMode cacheMode = FileCache.FileCacheMode.Automatic,
    string forcedExtension = "",
    HashMethod hashMethod = HashMethod.MD5) : FileCache
{
    public const string GroupKey = "group";

    /// <summary>For all that is of no group.</summary>
    public FileCache DefaultFileCache { get; } = new(cacheFolder, cacheMode, forcedExtension, hashMethod);

    public Dictionary<string, FileCache> CacheParts { get; } = cacheGroups.Distinct().ToDictionary(
        static group => group,
        group => new FileCache(Path.Combine(cacheFolder, group), cacheMode, forcedExtension, hashMethod));

    /// <summary>A file that its group lacks may come from the default cache, in any version.</summary>
    public bool AllowUseDefaultFileCacheVersion { get; set; }

    public override void Initialize(bool checkHashes)
    {
        DefaultFileCache.Initialize(checkHashes);
        foreach (var (group, cache) in CacheParts)
        {
            cache.Initialize(checkHashes);
            cache.GetAll().ForEach(cached => Tag(cached, group));
        }
    }

    public FileCache GetFileCache(FileInfo fileInfo) =>
        CacheParts.GetValueOrDefault(fileInfo.GetCustomInfo(GroupKey) ?? "", DefaultFileCache);

    /// <summary>Takes the version off the description where another one may do.</summary>
    public FileCache? GetFileCacheContainingFileInfo(FileInfo fileInfo)
    {
        var cache = GetFileCache(fileInfo);
        if (cache.Contains(fileInfo)) return cache;

        if (!AllowUseDefaultFileCacheVersion) return null;

        fileInfo.HashCode = "";
        return DefaultFileCache.Contains(fileInfo) ? DefaultFileCache : null;
    }

    public override string GetCacheFolder() => DefaultFileCache.GetCacheFolder();

    public override bool Contains(FileInfo fileInfo) => GetFileCacheContainingFileInfo(fileInfo) != null;

    public override void Add(string sourcePath, FileInfo fileInfo, bool external) =>
        GetFileCache(fileInfo).Add(sourcePath, fileInfo, external);

    public override FileCacheRequest<byte[]> LoadData(FileInfo fileInfo, OnProgress onProgress, OnResponse<byte[]> onResponse) =>
        (GetFileCacheContainingFileInfo(fileInfo) ?? DefaultFileCache).LoadData(fileInfo, onProgress, onResponse);

    public override FileCacheRequest<AssetBundle> LoadBundle(
        FileInfo fileInfo, OnProgress onProgress, OnResponse<AssetBundle> onResponse) =>
        (GetFileCacheContainingFileInfo(fileInfo) ?? DefaultFileCache).LoadBundle(fileInfo, onProgress, onResponse);

    public override CacheInfo? GetCachedVersion(FileInfo fileInfo)
    {
        var cached = GetFileCache(fileInfo).GetCachedVersion(fileInfo);
        return cached != null && GetFileCache(fileInfo) != DefaultFileCache ? Tag(cached, fileInfo.GetCustomInfo(GroupKey)!) : cached;
    }

    public override string GetCachePath(FileInfo fileInfo) => GetFileCache(fileInfo).GetCachePath(fileInfo);

    public override bool Remove(FileInfo fileInfo) => GetFileCache(fileInfo).Remove(fileInfo);

    public override int Remove(Predicate<CacheInfo> condition) =>
        DefaultFileCache.Remove(condition) + CacheParts.Sum(part => part.Value.Remove(cached => condition(Tag(cached, part.Key))));

    private static CacheInfo Tag(CacheInfo cached, string group)
    {
        (cached.CustomInfo ??= [])[GroupKey] = group;
        return cached;
    }
}
