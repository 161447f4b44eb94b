using Engine;
using VX.Common.Utils;

namespace VX.ResourceSystem;

/// <summary>
/// Files in one folder, which know by their names what they are: content that came with the program, or downloads. Call
/// <see cref="Initialize"/> before use. Any thread may ask; reads answer on the main thread.
/// </summary>
public class FileCache : IFileCache
{
    private static readonly string[] SkippedExtensions = [".tmp", ".meta", ".orig", ".enc", ".dec"];

    private readonly Lock _lock = new();
    private readonly bool _isStreamingAssetsFolder;
    private readonly string _forcedExtension = "";
    private readonly HashMethod _hashMethod;

    /// <summary>Throws where <see cref="FileCacheMode.ReadWrite"/> is asked of a folder that can't be written.</summary>
    /// <param name="forcedExtension">Ends the name of each file.</param>
    public FileCache(
        string cacheFolder,
        FileCacheMode cacheMode = FileCacheMode.Automatic,
        string forcedExtension = "",
        HashMethod hashMethod = HashMethod.MD5)
    {
        _isStreamingAssetsFolder = IsInside(cacheFolder, Device.StreamingAssetsFolder);
        (_forcedExtension, _hashMethod) = (forcedExtension, hashMethod);
        CacheFolder = OperatingSystem.IsAndroid() && _isStreamingAssetsFolder ? cacheFolder : Path.GetFullPath(cacheFolder);
        if (!Path.EndsInDirectorySeparator(CacheFolder)) CacheFolder += Path.DirectorySeparatorChar;

        CacheMode = cacheMode == FileCacheMode.ReadOnly || !CanWrite() ? FileCacheMode.ReadOnly : FileCacheMode.ReadWrite;
        if (cacheMode == FileCacheMode.ReadWrite && CacheMode == FileCacheMode.ReadOnly)
            throw new IOException($"File cache directory: '{CacheFolder}' in ReadOnly mode");
    }

    /// <summary>For caches that are made of others.</summary>
    protected FileCache()
    {
    }

    public enum FileCacheMode
    {
        ReadOnly = 0,
        ReadWrite = 1,

        /// <summary>As the folder allows.</summary>
        Automatic = 2,
    }

    /// <summary>Ends with a separator.</summary>
    public string CacheFolder { get; } = "";

    public FileCacheConverterController ConverterController { get; } = new();

    public FileCacheMode CacheMode { get; }

    /// <summary>All versions of each file, by the path that it was stored for.</summary>
    protected Dictionary<string, List<CacheInfo>> CachedFiles { get; } = [];

    /// <summary>Finds out from the folder what is there.</summary>
    /// <param name="checkHashes">Reads every file too, and deletes those that are not what their names say. Content that came with the
    /// program is trusted.</param>
    public virtual void Initialize(bool checkHashes)
    {
        lock (_lock)
        {
            CachedFiles.Clear();
            if (OperatingSystem.IsAndroid() && _isStreamingAssetsFolder)
            {
                PackageArchive.Read(Device.StreamingAssetsFolder, CacheFolder).ForEach(AddToIndex);
            }
            else if (Directory.Exists(CacheFolder))
            {
                Directory.EnumerateFiles(CacheFolder, "*", SearchOption.AllDirectories)
                    .Where(static path => !SkippedExtensions.Contains(Path.GetExtension(path)))
                    .AsParallel().AsOrdered()
                    .Select(path => ReadFile(path, checkHashes && !_isStreamingAssetsFolder))
                    .OfType<CacheInfo>().ToList()
                    .ForEach(AddToIndex);
            }
        }
    }

    public virtual string GetCacheFolder() => CacheFolder;

    public virtual bool Contains(FileInfo fileInfo) =>
        TryGetCachedInfo(fileInfo, out var cached) && (cached!.IsExternal || _isStreamingAssetsFolder || File.Exists(cached.Path));

    /// <summary>Moves the file into the cache, in place of other versions. Throws where the cache can't be written.</summary>
    public virtual void Add(string sourcePath, FileInfo fileInfo, bool external)
    {
        if (CacheMode == FileCacheMode.ReadOnly && !external) throw new IOException($"File cache '{CacheFolder}' in ReadOnly mode");

        lock (_lock)
        {
            if (Contains(fileInfo)) return;

            var cached = new CacheInfo(external ? sourcePath : GetCachePath(fileInfo), fileInfo, external);
            if (!external && sourcePath != cached.Path)
            {
                FileTools.CreateDirectory(Path.GetDirectoryName(cached.Path));
                File.Move(sourcePath, cached.Path, overwrite: true);
            }

            ConverterController.ConvertFile(cached);
            RemoveOthers(cached);
            AddToIndex(cached);
        }
    }

    public virtual FileCacheRequest<byte[]> LoadData(FileInfo fileInfo, OnProgress onProgress, OnResponse<byte[]> onResponse) =>
        FileCacheReader.Start(this, fileInfo, onProgress, onResponse, FileCacheReader.ReadData);

    public virtual FileCacheRequest<AssetBundle> LoadBundle(FileInfo fileInfo, OnProgress onProgress, OnResponse<AssetBundle> onResponse) =>
        FileCacheReader.Start(this, fileInfo, onProgress, onResponse, FileCacheReader.ReadBundle);

    /// <summary>The version that is asked for, else any other.</summary>
    public virtual CacheInfo? GetCachedVersion(FileInfo fileInfo) =>
        TryGetCachedInfo(fileInfo, out var cached) || TryGetCachedInfo(GetCacheKey(fileInfo), "", out cached) ? cached : null;

    public virtual string GetCachePath(FileInfo fileInfo)
    {
        if (TryGetCachedInfo(fileInfo, out var cached)) return cached!.Path;

        CacheFileName.EnsureStaysInside(fileInfo);
        return CacheFolder + CacheFileName.Write(fileInfo, _forcedExtension);
    }

    public virtual bool Remove(FileInfo fileInfo)
    {
        lock (_lock)
        {
            if (CacheMode == FileCacheMode.ReadOnly || !TryGetCachedInfo(fileInfo, out var cached) || cached!.IsExternal) return false;

            try
            {
                File.Delete(cached.Path);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                return false;
            }

            var versions = CachedFiles[cached.FileInfoPath];
            versions.Remove(cached);
            if (versions.Count == 0) CachedFiles.Remove(cached.FileInfoPath);

            return true;
        }
    }

    /// <summary>Answers how many files were removed.</summary>
    public virtual int Remove(Predicate<CacheInfo> condition) =>
        CacheMode == FileCacheMode.ReadOnly ? 0 : GetAll().Count(cached => !cached.IsExternal && condition(cached) && Remove(cached));

    public bool TryGetCachedInfo(FileInfo fileInfo, out CacheInfo? cacheInfo) =>
        TryGetCachedInfo(GetCacheKey(fileInfo), fileInfo.HashCode, out cacheInfo);

    /// <summary>Without a version any will do.</summary>
    public bool TryGetCachedInfo(string key, string? version, out CacheInfo? cacheInfo)
    {
        lock (_lock)
        {
            cacheInfo = CachedFiles.GetValueOrDefault(key)?.Find(cached => string.IsNullOrEmpty(version) || cached.HashCode == version);
            return cacheInfo != null;
        }
    }

    public string GetCacheKey(FileInfo fileInfo) => fileInfo is CacheInfo cached ? cached.FileInfoPath : fileInfo.Path;

    internal List<CacheInfo> GetAll()
    {
        lock (_lock)
        {
            return [.. CachedFiles.Values.SelectMany(static versions => versions)];
        }
    }

    private static bool IsInside(string folder, string parent) =>
        folder.Replace('/', '\\').StartsWith(parent.Replace('/', '\\'), StringComparison.OrdinalIgnoreCase);

    /// <summary>Older versions go once the new one is safe.</summary>
    private void RemoveOthers(CacheInfo newest)
    {
        foreach (var old in CachedFiles.GetValueOrDefault(newest.FileInfoPath, []).ToList())
        {
            if (old.Path == newest.Path) CachedFiles[newest.FileInfoPath].Remove(old);
            else Remove(old);
        }
    }

    private void AddToIndex(CacheInfo cached)
    {
        if (!CachedFiles.TryGetValue(cached.FileInfoPath, out var versions)) CachedFiles.Add(cached.FileInfoPath, versions = []);

        versions.Add(cached);
    }

    /// <summary>Null where the file is none of the cache, or not the one that its name promises.</summary>
    private CacheInfo? ReadFile(string path, bool checkHash)
    {
        try
        {
            var folder = PathUtils.CorrectPath(CacheFolder);
            var cached = CacheFileName.Read(path, name => name.Replace(folder, "", StringComparison.Ordinal));
            if (cached == null || !checkHash || string.IsNullOrEmpty(cached.Hash) || CheckHash(cached, out var hash)) return cached;

            File.Delete(path);
            EngineLog.Report(new InvalidDataException(
                $"File '{path}' has incorrect hash. Current: '{hash}'; Required: '{cached.Hash}'. File deleted."));
            return null;
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
            return null;
        }
    }

    private bool CheckHash(CacheInfo cached, out string? hash)
    {
        using var restored = ConverterController.StartRestoreFile(cached);
        hash = restored.Success ? HashMethodUtils.GetHash(restored.Path, _hashMethod) : null;
        return hash == cached.Hash;
    }

    private bool CanWrite()
    {
        try
        {
            Directory.CreateDirectory(CacheFolder);
            var probe = CacheFolder + "tst.txt";
            File.Create(probe).Dispose();
            File.Delete(probe);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
