/*
 * Two caches act as one here: a read-only one that is asked first and a writable one that takes
 * all changes. Lookups and loads go through GetFileCache(FileInfo), which picks the side that
 * holds the file. Adding and removing reach the write cache alone. Initialize must fill both sides
 * before it can drop downloads that the read cache also holds. The static GetFileCache decides
 * whether a pair is needed at all.
 */
using Engine;

namespace VX.ResourceSystem;

/// <summary>Puts files that came with the program, which nobody may change, before those that were downloaded.</summary>
public sealed class ReadWriteFileCache(
    string readCacheFolder,
    string writeCacheFolder,
    ReadWriteFileCache.InitFileCacheInstance<FileCache> initFileCacheInstance,
    HashMethod hashMethod = HashMethod.MD5) : FileCache
{
    /// <summary>Makes one of the caches.</summary>
    public delegate T InitFileCacheInstance<out T>(string cacheFolder, FileCacheMode cacheMode, HashMethod hashMethod);

    public FileCache ReadFileCache { get; } = initFileCacheInstance(readCacheFolder, FileCacheMode.ReadOnly, hashMethod);

    public FileCache WriteFileCache { get; } = initFileCacheInstance(writeCacheFolder, FileCacheMode.ReadWrite, hashMethod);

    /// <summary>A single cache where the first folder can be written.</summary>
    public static FileCache GetFileCache(
        string readCacheFolder,
        string writeCacheFolder,
        InitFileCacheInstance<FileCache> initFileCacheInstance,
        HashMethod hashMethod = HashMethod.MD5)
    {
        // The delegate has to throw when it can't open the first folder for writing; that
        // exception is the signal to build the pair.
        try
        {
            return initFileCacheInstance(readCacheFolder, FileCacheMode.ReadWrite, hashMethod);
        }
        catch (Exception)
        {
            return new ReadWriteFileCache(readCacheFolder, writeCacheFolder, initFileCacheInstance, hashMethod);
        }
    }

    /// <summary>Also removes downloads of what came with the program meanwhile.</summary>
    public override void Initialize(bool checkHashes)
    {
        ReadFileCache.Initialize(checkHashes);
        WriteFileCache.Initialize(checkHashes);
        // Needs both caches initialized, as it tests each entry of the write cache against the
        // read cache.
        WriteFileCache.Remove(ReadFileCache.Contains);
    }

    /// <summary>
    /// A file that neither side holds falls to the write cache, which then reports the miss.
    /// </summary>
    public FileCache GetFileCache(FileInfo fileInfo) => ReadFileCache.Contains(fileInfo) ? ReadFileCache : WriteFileCache;

    public override string GetCacheFolder() => WriteFileCache.GetCacheFolder();

    public override bool Contains(FileInfo fileInfo) => ReadFileCache.Contains(fileInfo) || WriteFileCache.Contains(fileInfo);

    public override void Add(string sourcePath, FileInfo fileInfo, bool external)
    {
        // A file that came with the program is not stored a second time.
        if (!Contains(fileInfo)) WriteFileCache.Add(sourcePath, fileInfo, external);
    }

    public override FileCacheRequest<byte[]> LoadData(FileInfo fileInfo, OnProgress onProgress, OnResponse<byte[]> onResponse) =>
        GetFileCache(fileInfo).LoadData(fileInfo, onProgress, onResponse);

    public override FileCacheRequest<AssetBundle> LoadBundle(
        FileInfo fileInfo, OnProgress onProgress, OnResponse<AssetBundle> onResponse) =>
        GetFileCache(fileInfo).LoadBundle(fileInfo, onProgress, onResponse);

    public override CacheInfo? GetCachedVersion(FileInfo fileInfo)
    {
        // Without a hash code any version will do, so a download is preferred to the shipped file.
        // With one that the read cache holds, the write cache is skipped. In the remaining case
        // the read cache is still the fallback.
        var mayBeNewer = string.IsNullOrEmpty(fileInfo.HashCode) || !ReadFileCache.Contains(fileInfo);
        return (mayBeNewer ? WriteFileCache.GetCachedVersion(fileInfo) : null) ?? ReadFileCache.GetCachedVersion(fileInfo);
    }

    public override string GetCachePath(FileInfo fileInfo) => GetFileCache(fileInfo).GetCachePath(fileInfo);

    /// <summary>
    /// A shipped file stays, so Contains can still be true after a removal.
    /// </summary>
    public override bool Remove(FileInfo fileInfo) => WriteFileCache.Remove(fileInfo);

    public override int Remove(Predicate<CacheInfo> condition) => WriteFileCache.Remove(condition);
}
