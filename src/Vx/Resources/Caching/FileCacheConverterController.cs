using Engine;
using VX.Common.Utils;

namespace VX.ResourceSystem;

/// <summary>Says which folders of a cache are stored in another form, and undoes it for as long as a file is read.</summary>
public sealed class FileCacheConverterController
{
    // Shortest first: the converter of a folder serves all below it.
    private readonly SortedList<string, IFileConverter> _converterBindings = new(
        Comparer<string>.Create(static (one, other) =>
            one.Length != other.Length ? one.Length.CompareTo(other.Length) : string.CompareOrdinal(one, other)));

    public void SetConvertor(string contentTypeFolder, IFileConverter fileConverter)
    {
        ArgumentException.ThrowIfNullOrEmpty(contentTypeFolder);
        ArgumentNullException.ThrowIfNull(fileConverter);
        _converterBindings[contentTypeFolder.ToLowerInvariant()] = fileConverter;
    }

    public IFileConverter? GetConverter(string contentTypeFolder)
    {
        ArgumentException.ThrowIfNullOrEmpty(contentTypeFolder);
        return _converterBindings.GetValueOrDefault(contentTypeFolder.ToLowerInvariant());
    }

    public bool ContainsConverter(string contentTypeFolder) => GetConverter(contentTypeFolder) != null;

    public bool TryGetConverterForFile(CacheInfo cacheInfo, out IFileConverter? converter)
    {
        ArgumentNullException.ThrowIfNull(cacheInfo);
        var path = cacheInfo.FileInfoPath.ToLowerInvariant();
        converter = cacheInfo.IsExternal
            ? null
            : _converterBindings.FirstOrDefault(binding => path.StartsWith(binding.Key, StringComparison.Ordinal)).Value;
        return converter != null;
    }

    /// <summary>False where the file is stored as it is used.</summary>
    public bool ConvertFile(CacheInfo cacheInfo)
    {
        var found = TryGetConverterForFile(cacheInfo, out var converter);
        converter?.ConvertFile(cacheInfo.Path);
        return found;
    }

    public bool RestoreFile(CacheInfo cacheInfo)
    {
        var found = TryGetConverterForFile(cacheInfo, out var converter);
        converter?.RestoreFile(cacheInfo.Path);
        return found;
    }

    /// <summary>Makes a readable copy where the file needs one. The stored file stays as it is, whatever happens meanwhile.</summary>
    public RestoreFileOperation StartRestoreFile(CacheInfo cacheInfo)
    {
        if (!TryGetConverterForFile(cacheInfo, out var converter))
            return new RestoreFileOperation(cacheInfo.Path, RestoreRequired: false, Success: true);

        var copy = $"{cacheInfo.Path}.{Guid.NewGuid():N}.tmp";
        try
        {
            File.Copy(cacheInfo.Path, copy);
            converter!.RestoreFile(copy);
            return new RestoreFileOperation(copy, RestoreRequired: true, Success: true);
        }
        catch (Exception exception)
        {
            EngineLog.Error($"Can't restore file '{cacheInfo.Path}' with '{converter!.GetType().Name}': {exception}");
            FileTools.DeleteFile(copy);
            return new RestoreFileOperation(cacheInfo.Path, RestoreRequired: true, Success: false);
        }
    }

    /// <summary>Where a file can be read as it is used, until this is disposed.</summary>
    public sealed record RestoreFileOperation(string Path, bool RestoreRequired, bool Success) : IDisposable
    {
        public void Dispose()
        {
            if (RestoreRequired && Success) FileTools.DeleteFile(Path);
        }
    }
}
