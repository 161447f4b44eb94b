using VX.Common.Utils;

namespace VX.ResourceSystem;

/// <summary>
/// A cached file carries all that is known of it in its name, such as "bundles/maps/arena.hashCode=5d41_hash=9c1f": what it is, its
/// version, and the hash of its bytes where that is another text. No index has to be kept beside the files.
/// </summary>
internal static class CacheFileName
{
    private const string HashCodeDelimiter = ".hashCode=";
    private const string HashDelimiter = "_hash=";

    public static string Write(FileInfo file, string extension) =>
        file.Path + HashCodeDelimiter + file.HashCode
        + (string.IsNullOrEmpty(file.Hash) || file.Hash == file.HashCode ? "" : HashDelimiter + file.Hash) + extension;

    /// <summary>Null where the file is none of a cache.</summary>
    /// <param name="toKey">Makes the name that the cache knows the file by from the path before its version.</param>
    public static CacheInfo? Read(string path, Func<string, string> toKey)
    {
        var delimiter = path.IndexOf(HashCodeDelimiter, StringComparison.Ordinal);
        if (delimiter < 0) return null;

        var version = path[(delimiter + HashCodeDelimiter.Length)..];
        var dot = version.IndexOf('.');
        version = dot > 0 ? version[..dot] : version;
        var hash = version.IndexOf(HashDelimiter, StringComparison.Ordinal);
        return new CacheInfo(
            path,
            toKey(PathUtils.CorrectPath(path[..delimiter])),
            hash < 0 ? version : version[..hash],
            hash < 0 ? version : version[(hash + HashDelimiter.Length)..]);
    }

    /// <summary>Throws where a name from outside would lead to another folder.</summary>
    public static void EnsureStaysInside(FileInfo file)
    {
        var leaves = PathUtils.CorrectPath(file.Path).Split('/').Any(static name => name is "" or "." or "..")
            || Path.IsPathRooted(file.Path)
            || $"{file.HashCode}{file.Hash}".AsSpan().IndexOfAny('/', '\\') >= 0;
        if (leaves || file.Path.Contains('\0'))
            throw new ArgumentException($"'{file.Path}' in version '{file.HashCode}' can't be a cached file: its name leads out of the cache");
    }
}
