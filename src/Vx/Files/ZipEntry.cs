/*
 * Holds the metadata of one archive entry and keeps apart what was set from what was not. The
 * setters of sizes, checksum, time and external attributes store the value and raise its bit in
 * _known; the getters go through Get, which returns a substitute while the bit is down.
 * IsDirectory and IsFile are worked out from the name and, for some host systems, the attributes.
 */
namespace VX.Common.Utils;

/// <summary>What an archive's directory tells of one entry. Numbers that nobody set read as -1, the time as 0.</summary>
public sealed class ZipEntry(string name, int versionToExtract, int versionMadeBy, ZipConstants.CompressionMethod method)
{
    private const int DosDirectory = 16;
    private const int DosVolumeLabel = 8;

    /// <summary>
    /// Tells a value set to 0 from one never set, since both leave 0 in the field.
    /// </summary>
    private Known _known;
    private ulong _size;
    private ulong _compressedSize;
    private uint _crc;
    private uint _dosTime;
    private int _externalFileAttributes;

    [Flags]
    public enum Known : byte
    {
        None = 0,
        Size = 1,
        CompressedSize = 2,
        Crc = 4,
        Time = 8,
        ExternalAttributes = 16,
    }

    /// <summary>What an entry was packed on.</summary>
    public enum HostSystemID
    {
        Msdos = 0,
        Amiga = 1,
        OpenVms = 2,
        Unix = 3,
        VMCms = 4,
        AtariST = 5,
        OS2 = 6,
        Macintosh = 7,
        ZSystem = 8,
        Cpm = 9,
        WindowsNT = 10,
        MVS = 11,
        Vse = 12,
        AcornRisc = 13,
        Vfat = 14,
        AlternateMvs = 15,
        BeOS = 16,
        Tandem = 17,
        OS400 = 18,
        OSX = 19,
        WinZipAES = 99,
    }

    public string Name { get; set; } = name;

    public int VersionToExtract { get; set; } = versionToExtract;

    public int VersionMadeBy { get; set; } = versionMadeBy;

    public int HostSystem
    {
        // The high byte of VersionMadeBy names the host, the low byte is kept by the setter:
        // 0x0314 reads as 3, Unix.
        get => (VersionMadeBy >> 8) & 0xFF;
        set => VersionMadeBy = (VersionMadeBy & 0xFF) | ((value & 0xFF) << 8);
    }

    public ZipConstants.CompressionMethod Method { get; set; } = method;

    public int Flags { get; set; }

    /// <summary>Place in the directory.</summary>
    public long ZipFileIndex { get; set; } = -1;

    /// <summary>Where the entry's own header begins, as the directory tells it: not counting what stands before the archive.</summary>
    public long Offset { get; set; }

    public byte CryptoCheckValue { get; set; }

    public byte[]? ExtraData { get; set; }

    public string? Comment { get; set; }

    public long Size
    {
        get => Get(Known.Size, (long)_size);
        // Setting -1 also raises the bit, though it reads the same as unset.
        set => (_size, _known) = ((ulong)value, _known | Known.Size);
    }

    public long CompressedSize
    {
        get => Get(Known.CompressedSize, (long)_compressedSize);
        set => (_compressedSize, _known) = ((ulong)value, _known | Known.CompressedSize);
    }

    public long Crc
    {
        // The unsigned field widens without a sign, so a checksum of 0xFFFFFFFF reads as
        // 4294967295 and can't be confused with the -1 for unset.
        get => Get(Known.Crc, _crc);
        set => (_crc, _known) = ((uint)value, _known | Known.Crc);
    }

    /// <summary>Date and time as MS-DOS packs them.</summary>
    public long DosTime
    {
        get => Get(Known.Time, _dosTime, 0);
        set => (_dosTime, _known) = ((uint)value, _known | Known.Time);
    }

    public int ExternalFileAttributes
    {
        get => (int)Get(Known.ExternalAttributes, _externalFileAttributes);
        set => (_externalFileAttributes, _known) = (value, _known | Known.ExternalAttributes);
    }

    /// <summary>
    /// Either kind of slash at the end of the name is enough, whatever the attributes say.
    /// </summary>
    public bool IsDirectory => Name.EndsWith('/') || Name.EndsWith('\\') || HasDosAttributes(DosDirectory);

    /// <summary>
    /// A volume label is neither file nor directory, unless its name or attributes also mark it as
    /// a directory.
    /// </summary>
    public bool IsFile => !IsDirectory && !HasDosAttributes(DosVolumeLabel);

    /// <summary>
    /// True only if all the given bits are set, and only for hosts 0 and 10, whose attributes are
    /// read as DOS ones. It reads the field because the property gives -1 when unset, which has
    /// every bit set.
    /// </summary>
    public bool HasDosAttributes(int attributes) =>
        _known.HasFlag(Known.ExternalAttributes)
        && (HostSystemID)HostSystem is HostSystemID.Msdos or HostSystemID.WindowsNT
        && (_externalFileAttributes & attributes) == attributes;

    private long Get(Known value, long known, long unknown = -1) => _known.HasFlag(value) ? known : unknown;
}
