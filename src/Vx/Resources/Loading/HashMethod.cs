namespace VX.ResourceSystem;

/// <summary>How files are told apart.</summary>
public enum HashMethod
{
    MD5,

    /// <summary>The length alone, for content from a trusted place.</summary>
    FileSize,
}

/// <summary>Hashes are texts that must be equal letter by letter; digits above nine are lower case.</summary>
public static class HashMethodUtils
{
    /// <summary>Null where an MD5 is wanted of a missing file.</summary>
    public static string? GetHash(string filePath, HashMethod hashMethod) => hashMethod switch
    {
        HashMethod.MD5 => Common.Utils.MD5.CalculateFileMD5(filePath),
        HashMethod.FileSize => new System.IO.FileInfo(filePath).Length.ToString(),
        _ => throw new ArgumentOutOfRangeException(nameof(hashMethod)),
    };

    /// <summary>A version made from the bytes: an MD5, whatever the method.</summary>
    public static string? GetHashCode(string filePath, HashMethod hashMethod) => hashMethod switch
    {
        HashMethod.MD5 or HashMethod.FileSize => Common.Utils.MD5.CalculateFileMD5(filePath),
        _ => throw new ArgumentOutOfRangeException(nameof(hashMethod)),
    };
}
