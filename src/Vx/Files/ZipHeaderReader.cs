/*
 * Reads the directory at the end of a ZIP file and turns each header in it into a ZipEntry. The
 * constructor does all the work while the file is open: ReadEntries finds the end record by
 * searching backwards, takes the place and count of the directory from it or from the Zip64
 * record, then calls ReadEntry once per header. The methods share one stream position, so a read
 * depends on where the one before stopped. Afterwards the file is closed, and Comment and Entries
 * hold the result.
 */
using System.Text;

namespace VX.Common.Utils;

/// <summary>Lists what a ZIP archive holds and where, from its directory alone. It unpacks nothing.</summary>
public sealed class ZipHeaderReader
{
    private const int LongestComment = 0xFFFF;
    private const int Zip64LocatorRange = 4096;
    /// <summary>
    /// Flag bit 3, set when the CRC follows the packed data. CryptoCheckValue then comes from the
    /// time instead: CRC 0x12345678 gives 0x12, but with the bit set, time 0x5A216C40 gives 0x6C.
    /// </summary>
    private const int DataDescriptor = 8;

    private readonly Stream _baseStream;
    private readonly BinaryReader _reader;

    public ZipHeaderReader(string zipPath)
    {
        ArgumentNullException.ThrowIfNull(zipPath);
        using (_baseStream = new FileStream(zipPath, FileMode.Open, FileAccess.Read, FileShare.Read))
        using (_reader = new BinaryReader(_baseStream, Encoding.UTF8))
        {
            ReadEntries();
        }
    }

    /// <summary>Of the whole archive.</summary>
    public string Comment { get; private set; } = "";

    public List<ZipEntry> Entries { get; private set; } = [];

    private void ReadEntries()
    {
        var end = LocateBlockWithSignature(
            ZipConstants.EndOfCentralDirectorySignature, _baseStream.Length, ZipConstants.EndOfCentralRecordBaseSize, LongestComment);
        if (end < 0) throw new InvalidDataException("Cannot find central directory");

        var disk = _reader.ReadUInt16();
        var startDisk = _reader.ReadUInt16();
        // The entries on this disk. This number drives the loop below, while the total serves only
        // the Zip64 test.
        ulong count = _reader.ReadUInt16();
        var total = _reader.ReadUInt16();
        ulong size = _reader.ReadUInt32();
        ulong offset = _reader.ReadUInt32();
        Comment = ZipConstants.ConvertToString(ReadBytes(_reader.ReadUInt16()));

        // With the end record at 1500, a directory of 200 bytes and a stated offset of 800, the
        // prefix is 500 and reading starts at 1300. With a Zip64 record it stays 0.
        var prefix = 0L;
        // A field with all its bits set has its true value in the Zip64 record, and then count,
        // size and offset are all taken from there.
        if (disk == 0xFFFF || startDisk == 0xFFFF || count == 0xFFFF || total == 0xFFFF || size == 0xFFFFFFFF || offset == 0xFFFFFFFF)
        {
            (count, size, offset) = ReadZip64Record(end);
        }
        else
        {
            // Something may stand before the archive, such as a program that unpacks it.
            prefix = Math.Max(end - 4 - (long)size - (long)offset, 0);
        }

        _baseStream.Position = prefix + (long)offset;
        for (ulong index = 0; index < count; index++) Entries.Add(ReadEntry((long)index));
    }

    private (ulong Count, ulong Size, ulong Offset) ReadZip64Record(long end)
    {
        if (LocateBlockWithSignature(ZipConstants.Zip64CentralDirLocatorSignature, end, 0, Zip64LocatorRange) < 0)
            throw new InvalidDataException("Cannot find Zip64 locator");

        Skip(4);
        var record = _reader.ReadInt64();
        _baseStream.Position = record;
        if (_reader.ReadInt32() != ZipConstants.Zip64CentralFileHeaderSignature)
            throw new InvalidDataException($"Invalid Zip64 Central directory signature at {record:X}");

        // Its own size, two versions and two disks; then how many entries there are on all disks.
        Skip(8 + 2 + 2 + 4 + 4);
        // The count for this disk; the total behind it is skipped.
        var count = _reader.ReadUInt64();
        Skip(8);
        return (count, _reader.ReadUInt64(), _reader.ReadUInt64());
    }

    private ZipEntry ReadEntry(long index)
    {
        if (_reader.ReadInt32() != ZipConstants.CentralHeaderSignature) throw new InvalidDataException("Wrong Central Directory signature");

        int versionMadeBy = _reader.ReadUInt16();
        int versionToExtract = _reader.ReadUInt16();
        int flags = _reader.ReadUInt16();
        var method = (ZipConstants.CompressionMethod)_reader.ReadUInt16();
        var time = _reader.ReadUInt32();
        var crc = _reader.ReadUInt32();
        var compressedSize = _reader.ReadUInt32();
        var size = _reader.ReadUInt32();
        int nameLength = _reader.ReadUInt16();
        int extraLength = _reader.ReadUInt16();
        int commentLength = _reader.ReadUInt16();
        // The disk that it begins on, and its internal attributes.
        Skip(2 + 2);
        var attributes = _reader.ReadInt32();
        var offset = _reader.ReadUInt32();
        var name = ZipConstants.ConvertToStringExt(flags, ReadBytes(nameLength), nameLength);
        // Initializers run in the order written, which must stay extra data, then comment, as in
        // the file. Reading the comment leaves the stream at the next header.
        return new ZipEntry(name, versionToExtract, versionMadeBy, method)
        {
            Crc = crc,
            Size = size,
            CompressedSize = compressedSize,
            Flags = flags,
            DosTime = time,
            ZipFileIndex = index,
            Offset = offset,
            ExternalFileAttributes = attributes,
            CryptoCheckValue = (byte)((flags & DataDescriptor) == 0 ? crc >> 24 : time >> 8),
            ExtraData = extraLength > 0 ? ReadBytes(extraLength) : null,
            Comment = commentLength > 0 ? ZipConstants.ConvertToStringExt(flags, ReadBytes(commentLength), commentLength) : null,
        };
    }

    /// <summary>Searches backwards, and stops behind the mark. -1 where there is none.</summary>
    private long LocateBlockWithSignature(int signature, long endLocation, int minimumBlockSize, int maximumVariableData)
    {
        // In a file shorter than the smallest block this is negative, so the loop does not run and
        // the answer is -1.
        var highest = endLocation - minimumBlockSize;
        for (var position = highest; position >= Math.Max(highest - maximumVariableData, 0); position--)
        {
            _baseStream.Position = position;
            if (position <= _baseStream.Length - 4 && _reader.ReadInt32() == signature) return _baseStream.Position;
        }

        return -1;
    }

    private byte[] ReadBytes(int count)
    {
        // At the end of the file the reader returns fewer bytes without an error, hence the check
        // of the length.
        var bytes = _reader.ReadBytes(count);
        return bytes.Length == count ? bytes : throw new EndOfStreamException("End of stream");
    }

    private void Skip(int count) => _baseStream.Position += count;
}
