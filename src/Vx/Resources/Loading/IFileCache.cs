using Engine;

namespace VX.ResourceSystem;

/// <summary>Keeps files by their description. Answers come once, as a result or an error.</summary>
public interface IFileCache
{
    /// <summary>A usable copy is held.</summary>
    bool Contains(FileInfo fileInfo);

    /// <summary>Takes a finished file in, or throws; an external one stays where it is.</summary>
    void Add(string sourcePath, FileInfo fileInfo, bool external);

    FileCacheRequest<byte[]> LoadData(FileInfo fileInfo, OnProgress onProgress, OnResponse<byte[]> onResponse);

    FileCacheRequest<AssetBundle> LoadBundle(FileInfo fileInfo, OnProgress onProgress, OnResponse<AssetBundle> onResponse);

    /// <summary>Downloads for this cache are placed below it.</summary>
    string GetCacheFolder();

    /// <summary>Where the copy lies or would lie.</summary>
    string GetCachePath(FileInfo fileInfo);

    CacheInfo? GetCachedVersion(FileInfo fileInfo);

    /// <summary>True when a copy was deleted.</summary>
    bool Remove(FileInfo fileInfo);
}

/// <summary>Says what a cache stores a content as.</summary>
public interface IFileCacheFileInfoProvider
{
    FileInfo GetFileInfo(LoadableContent content);
}

/// <summary>A read from a cache.</summary>
public class FileCacheRequest(FileInfo fileInfo, OnProgress onProgress)
{
    public FileInfo FileInfo { get; } = fileInfo;

    public OnProgress OnProgress { get; } = onProgress;

    /// <summary>The platform's operation behind the read, such as an <see cref="AssetBundleOpening"/>.</summary>
    public object? InternalRequest { get; set; }
}

public class FileCacheRequest<T>(FileInfo fileInfo, OnProgress onProgress, OnResponse<T> onResponse)
    : FileCacheRequest(fileInfo, onProgress)
{
    public OnResponse<T> OnResponse { get; } = onResponse;
}
