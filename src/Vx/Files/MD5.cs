using System.Text;

namespace VX.Common.Utils;

/// <summary>
/// Digests as 32 lower-case hexadecimal digits, for telling changed files from unchanged ones. No protection against forgery.
/// </summary>
public static class MD5
{
    public static string CalculateStringMD5(string data) => CalculateDataMD5(Encoding.UTF8.GetBytes(data));

    public static string CalculateDataMD5(byte[] bytes) => MD5HashToString(System.Security.Cryptography.MD5.HashData(bytes));

    /// <summary>None for a missing file.</summary>
    public static string? CalculateFileMD5(string filePath)
    {
        if (!File.Exists(filePath)) return null;

        using var file = File.OpenRead(filePath);
        return MD5HashToString(System.Security.Cryptography.MD5.HashData(file));
    }

    public static string MD5HashToString(byte[] hash) => Convert.ToHexStringLower(hash);
}
