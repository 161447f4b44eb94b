namespace VX.ResourceSystem;

/// <summary>A file as a cache knows it.</summary>
/// <param name="path">Below the cache's folder; also the key.</param>
/// <param name="hashCode">The version.</param>
/// <param name="hash">Of the bytes; empty until somebody computed it.</param>
public class FileInfo(string path, string? hashCode, string? hash, Dictionary<string, string>? customInfo)
{
    public string Path { get; set; } = path;

    public string? HashCode { get; set; } = hashCode;

    public string? Hash { get; set; } = hash;

    public Dictionary<string, string>? CustomInfo { get; set; } = customInfo;

    public string? GetCustomInfo(string key) => CustomInfo?.GetValueOrDefault(key);
}

/// <summary>A stored copy of a file; its path is where the copy lies.</summary>
public class CacheInfo : FileInfo
{
    public CacheInfo(string cachePath, string fileInfoPath, string? hashCode, string? hash) : base(cachePath, hashCode, hash, null) =>
        FileInfoPath = fileInfoPath;

    public CacheInfo(string cachePath, FileInfo fileInfo, bool external)
        : base(cachePath, fileInfo.HashCode, fileInfo.Hash, fileInfo.CustomInfo) =>
        (FileInfoPath, IsExternal) = (fileInfo.Path, external);

    /// <summary>What the copy was stored as.</summary>
    public string FileInfoPath { get; set; }

    /// <summary>It lies outside the cache's folder: the cache never moves or deletes it.</summary>
    public bool IsExternal { get; set; }

    /// <summary>Where it begins in <see cref="ZipPath"/>.</summary>
    public ulong Offset { get; private set; }

    /// <summary>The archive that holds the copy, if one does.</summary>
    public string? ZipPath { get; private set; }

    public bool IsZipEntry => !string.IsNullOrEmpty(ZipPath);

    public void SetAsZipSource(string zipPath, ulong offset) => (ZipPath, Offset, IsExternal) = (zipPath, offset, true);
}
