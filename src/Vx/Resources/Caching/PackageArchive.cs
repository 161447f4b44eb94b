using Engine;
using VX.Common.Utils;

namespace VX.ResourceSystem;

/// <summary>
/// On a phone shipped content lies inside the installed package, which is a ZIP archive: "jar:file:///data/game.apk!/assets". A patch
/// beside a main archive adds newer versions, whose bytes are read where they lie.
/// </summary>
internal static class PackageArchive
{
    private const string ArchiveScheme = "jar:file://";
    private const int LocalHeaderSize = 30;

    /// <summary>What is there when an archive can't be read is answered all the same.</summary>
    public static List<CacheInfo> Read(string streamingAssetsPath, string cacheFolder)
    {
        var files = new List<CacheInfo>();
        try
        {
            var assets = streamingAssetsPath.LastIndexOf('/');
            var archive = streamingAssetsPath[..(assets - 1)].Replace(ArchiveScheme, "", StringComparison.Ordinal);
            var prefix = streamingAssetsPath[(assets + 1)..] + "/" + cacheFolder[streamingAssetsPath.Length..].TrimStart('/');
            ReadArchive(archive, prefix, cacheFolder, files);

            var patch = archive.Replace("/main.", "/patch.", StringComparison.Ordinal);
            if (cacheFolder.Contains("/obb/", StringComparison.Ordinal) && patch != archive && File.Exists(patch))
                ReadArchive(patch, prefix, cacheFolder, files, isPatch: true);
        }
        catch (Exception exception)
        {
            EngineLog.Error("File cache initialization from streaming assets folder failed: " + exception.Message);
            EngineLog.Report(exception);
        }

        return files;
    }

    private static void ReadArchive(string archive, string prefix, string cacheFolder, List<CacheInfo> files, bool isPatch = false)
    {
        foreach (var entry in new ZipHeaderReader(archive).Entries)
        {
            if (!entry.IsFile || !entry.Name.StartsWith(prefix, StringComparison.Ordinal)) continue;

            var cached = CacheFileName.Read(cacheFolder + entry.Name[prefix.Length..], name => name[cacheFolder.Length..]);
            if (cached == null) continue;

            if (isPatch)
            {
                var header = LocalHeaderSize + System.Text.Encoding.UTF8.GetByteCount(entry.Name) + (entry.ExtraData?.Length ?? 0);
                cached.SetAsZipSource(archive, (ulong)(entry.Offset + header));
            }

            files.Add(cached);
        }
    }
}
