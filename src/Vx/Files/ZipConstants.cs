using System.Text;

namespace VX.Common.Utils;

/// <summary>Marks, sizes and texts of a ZIP archive.</summary>
public static class ZipConstants
{
    public const int EndOfCentralRecordBaseSize = 22;
    public const int EndOfCentralDirectorySignature = 0x06054B50;
    public const int Zip64CentralDirLocatorSignature = 0x07064B50;
    public const int Zip64CentralFileHeaderSignature = 0x06064B50;
    public const int CentralHeaderSignature = 0x02014B50;

    private const int UnicodeText = 0x800;

    /// <summary>How an entry is packed; other numbers are kept as they stand.</summary>
    public enum CompressionMethod
    {
        Stored = 0,
        Deflated = 8,
        Deflate64 = 9,
        WinZipAES = 99,
    }

    /// <summary>Of names that don't say that they are Unicode.</summary>
    public static int DefaultCodePage
    {
        get;
        set => field = value is < 0 or > 65535 or 1 or 2 or 3 or 42 ? throw new ArgumentOutOfRangeException(nameof(value)) : value;
    }

    = Encoding.UTF8.CodePage;

    public static string ConvertToString(byte[]? data) => ConvertToString(data, data?.Length ?? 0);

    public static string ConvertToString(byte[]? data, int count) =>
        data == null ? "" : Encoding.GetEncoding(DefaultCodePage).GetString(data, 0, count);

    public static string ConvertToStringExt(int flags, byte[]? data, int count) =>
        data != null && (flags & UnicodeText) != 0 ? Encoding.UTF8.GetString(data, 0, count) : ConvertToString(data, count);
}
