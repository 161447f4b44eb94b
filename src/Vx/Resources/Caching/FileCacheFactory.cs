namespace VX.ResourceSystem;

/// <summary>Builds the usual caches. All of them know files by their MD5.</summary>
public static class FileCacheFactory
{
    public static FileCache CreateFileCache(string cacheFolder, FileCache.FileCacheMode cacheMode) => new(cacheFolder, cacheMode);

    public static ReadWriteFileCache CreateReadWriteFileCache(
        string readCacheFolder, string writeCacheFolder, ReadWriteFileCache.InitFileCacheInstance<FileCache> initFileCacheInstance) =>
        new(readCacheFolder, writeCacheFolder, initFileCacheInstance);

    /// <summary>One cache where the first folder can be written, else both.</summary>
    public static FileCache CreateAutoDetectFileCache(
        string readCacheFolder, string writeCacheFolder, ReadWriteFileCache.InitFileCacheInstance<FileCache> initFileCacheInstance) =>
        ReadWriteFileCache.GetFileCache(readCacheFolder, writeCacheFolder, initFileCacheInstance);

    public static CompositeFileCache CreateCompositeFileCache(
        string cacheFolder, IEnumerable<string> cacheGroups, FileCache.FileCacheMode cacheMode) => new(cacheFolder, cacheGroups, cacheMode);
}
