/*
 * Turns textures, four bytes a pixel with the bottom row first, into PNG files, whose rows run
 * from the top, and back. Write packs the rows in memory before it sends them out, because a
 * chunk's length stands before its data. Read walks the chunks, joins their packed data and lets
 * ReadRows undo the row differences and widen each pixel to four channels.
 */
using System.Buffers.Binary;
using System.IO.Compression;

namespace Engine;

/// <summary>
/// Reads and writes pictures as PNG files without a drawing library: what the content build paints, and any other file with eight
/// bits for each channel that is not interlaced.
/// </summary>
public static class PngFile
{
    private const uint Polynomial = 0xEDB88320;

    private static readonly byte[] Signature = [0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A];

    public static void Write(Stream stream, Texture picture)
    {
        var rowLength = picture.Width * 4;
        using var packed = new MemoryStream();
        // Disposing the packer writes out its last bytes, so this block must close before the
        // packed length is read; the memory stream stays open for that.
        using (var deflate = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
        {
            // Each byte as its difference from the pixel to the left, which packs well. The file starts with the top row.
            var line = new byte[rowLength + 1];
            // Filter 1, the difference to the left, for each row: the loop below only overwrites
            // what follows this byte.
            line[0] = 1;
            for (var row = picture.Height - 1; row >= 0; row--)
            {
                var pixels = picture.Pixels.AsSpan(row * rowLength, rowLength);
                // The difference wraps around in a byte: 10 after 250 is stored as 16, and 250 +
                // 16 gives 10 again when read.
                for (var at = 0; at < rowLength; at++) line[at + 1] = (byte)(pixels[at] - (at < 4 ? 0 : pixels[at - 4]));
                deflate.Write(line);
            }
        }

        stream.Write(Signature);
        Span<byte> header = stackalloc byte[13];
        BinaryPrimitives.WriteInt32BigEndian(header, picture.Width);
        BinaryPrimitives.WriteInt32BigEndian(header[4..], picture.Height);
        (header[8], header[9]) = (8, 6);
        WriteChunk(stream, "IHDR"u8, header);
        // The buffer may be longer than what was written, hence the cut.
        WriteChunk(stream, "IDAT"u8, packed.GetBuffer().AsSpan(0, (int)packed.Length));
        WriteChunk(stream, "IEND"u8, []);
    }

    /// <exception cref="InvalidDataException">This is no such picture, or a damaged one.</exception>
    public static Texture Read(ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith(Signature)) throw new InvalidDataException("This is no PNG file.");
        var (width, height, channels) = (0, 0, 0);
        // The packed data may be spread over several IDAT chunks, which only together form one
        // stream.
        using var packed = new MemoryStream();
        // A chunk takes twelve bytes besides its data: length, kind and checksum, four each.
        for (var rest = file[Signature.Length..]; rest.Length >= 12;)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(rest);
            // Subtracting from the rest, not adding to the length, avoids an overflow with huge
            // lengths.
            if (length < 0 || length > rest.Length - 12) throw new InvalidDataException("The picture ends too early.");
            var kind = rest.Slice(4, 4);
            var data = rest.Slice(8, length);
            if (kind.SequenceEqual("IHDR"u8)) (width, height, channels) = ReadHeader(data);
            else if (kind.SequenceEqual("IDAT"u8)) packed.Write(data);
            rest = rest[(length + 12)..];
        }

        // Accepted headers have at least one channel, so zero means that none was read.
        if (channels == 0) throw new InvalidDataException("The picture has no header.");
        packed.Position = 0;
        using var inflate = new ZLibStream(packed, CompressionMode.Decompress);
        try
        {
            return new Texture(width, height, ReadRows(inflate, width, height, channels)) { HasMipmaps = false };
        }
        catch (EndOfStreamException cut)
        {
            throw new InvalidDataException("The picture ends too early.", cut);
        }
    }

    private static (int Width, int Height, int Channels) ReadHeader(ReadOnlySpan<byte> header)
    {
        if (header.Length != 13) throw new InvalidDataException("The picture's header is damaged.");
        var (width, height) = (BinaryPrimitives.ReadInt32BigEndian(header), BinaryPrimitives.ReadInt32BigEndian(header[4..]));
        // Grey, colour, grey with alpha, colour with alpha; everything else, palettes included,
        // becomes 0 and is refused below.
        var channels = header[9] switch { 0 => 1, 2 => 3, 4 => 2, 6 => 4, _ => 0 };
        if (header[8] != 8 || channels == 0 || header[12] != 0)
            throw new InvalidDataException("Pictures need eight bits for each channel, no palette, and may not be interlaced.");
        // At the largest size the pixels take 16384 * 16384 * 4 = 2^30 bytes, which still fits an
        // int.
        if (width is <= 0 or > 16384 || height is <= 0 or > 16384) throw new InvalidDataException($"A picture of {width}x{height} is out of measure.");
        return (width, height, channels);
    }

    private static byte[] ReadRows(Stream rows, int width, int height, int channels)
    {
        var pixels = new byte[width * height * 4];
        // The top row has no row above it and counts that as zeros. Later the two buffers swap, so
        // that each restored row serves the next.
        var (line, above) = (new byte[width * channels], new byte[width * channels]);
        for (var row = height - 1; row >= 0; row--)
        {
            // At the end of the data this is -1, but ReadExactly then throws before the filter is
            // looked at.
            var filter = rows.ReadByte();
            rows.ReadExactly(line);
            Restore(line, above, channels, filter);
            for (var column = 0; column < width; column++)
            {
                var from = line.AsSpan(column * channels, channels);
                var to = pixels.AsSpan(((row * width) + column) * 4, 4);
                (to[0], to[1], to[2]) = channels < 3 ? (from[0], from[0], from[0]) : (from[0], from[1], from[2]);
                // Two or four channels end with alpha; one or three have none and become opaque.
                to[3] = channels % 2 == 0 ? from[^1] : (byte)255;
            }

            (line, above) = (above, line);
        }

        return pixels;
    }

    /// <summary>Rows are stored as differences from their neighbours, each in the way that packs best.</summary>
    private static void Restore(Span<byte> line, ReadOnlySpan<byte> above, int channels, int filter)
    {
        for (var at = 0; at < line.Length; at++)
        {
            // The left neighbour is one whole pixel back and already restored, since the row is
            // worked on in place from left to right.
            var (left, up, corner) = (at < channels ? 0 : line[at - channels], above[at], at < channels ? 0 : above[at - channels]);
            line[at] += (byte)(filter switch
            {
                0 => 0,
                1 => left,
                2 => up,
                3 => (left + up) / 2,
                4 => Nearest(left, up, corner),
                _ => throw new InvalidDataException("The picture's rows are damaged."),
            });
        }
    }

    /// <summary>
    /// Picks the neighbour closest to left + up - corner; ties go to left, then up. With left 10,
    /// up 20 and corner 12 the estimate is 18, the distances are 8, 2 and 6, and up wins.
    /// </summary>
    private static int Nearest(int left, int up, int corner)
    {
        var (toLeft, toUp, toCorner) = (Math.Abs(up - corner), Math.Abs(left - corner), Math.Abs(left + up - (2 * corner)));
        return toLeft <= toUp && toLeft <= toCorner ? left : toUp <= toCorner ? up : corner;
    }

    private static void WriteChunk(Stream stream, ReadOnlySpan<byte> kind, ReadOnlySpan<byte> data)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        stream.Write(number);
        stream.Write(kind);
        stream.Write(data);
        // The checksum covers kind and data but not the length; it starts with all bits set and is
        // inverted at the end.
        BinaryPrimitives.WriteUInt32BigEndian(number, ~Check(Check(uint.MaxValue, kind), data));
        stream.Write(number);
    }

    /// <summary>
    /// CRC-32 bit by bit. It takes and returns the running sum, so that calls can be chained over
    /// several pieces.
    /// </summary>
    private static uint Check(uint sum, ReadOnlySpan<byte> data)
    {
        foreach (var part in data)
        {
            sum ^= part;
            // The polynomial is mixed in only when the bit shifted out was 1.
            for (var bit = 0; bit < 8; bit++) sum = (sum >> 1) ^ ((sum & 1) * Polynomial);
        }

        return sum;
    }
}
