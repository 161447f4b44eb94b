/*
 * Packs the picture's rows into memory, then writes the signature and three chunks: header,
 * pixels, end. Packing comes first because a chunk states its length ahead of its data. WriteChunk
 * frames each chunk and closes it with the checksum from Check.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using Engine;

namespace Workshop;

/// <summary>Writes pictures as PNG files without a drawing library.</summary>
internal static class PngFile
{
    private const uint Polynomial = 0xEDB88320;

    private static readonly byte[] Signature = [0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A];

    public static void Write(Stream stream, Texture picture)
    {
        var rowLength = picture.Width * 4;
        using var packed = new MemoryStream();
        // Closing this block writes the last packed bytes, so the data is complete only after it.
        using (var deflate = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
        {
            // Each byte as its difference from the pixel to the left, which packs well. The file starts with the top row.
            var line = new byte[rowLength + 1];
            line[0] = 1;
            for (var row = picture.Height - 1; row >= 0; row--)
            {
                var pixels = picture.Pixels.AsSpan(row * rowLength, rowLength);
                // The first pixel has no left neighbour and stays as it is. Differences wrap at
                // 256: 3 after 5 becomes 254.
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
        // The buffer can be longer than what was written, hence the cut.
        WriteChunk(stream, "IDAT"u8, packed.GetBuffer().AsSpan(0, (int)packed.Length));
        WriteChunk(stream, "IEND"u8, []);
    }

    private static void WriteChunk(Stream stream, ReadOnlySpan<byte> kind, ReadOnlySpan<byte> data)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        stream.Write(number);
        stream.Write(kind);
        stream.Write(data);
        // Covers kind and data, not the length; it starts from all ones and is inverted last.
        BinaryPrimitives.WriteUInt32BigEndian(number, ~Check(Check(uint.MaxValue, kind), data));
        stream.Write(number);
    }

    private static uint Check(uint sum, ReadOnlySpan<byte> data)
    {
        foreach (var part in data)
        {
            sum ^= part;
            // The polynomial counts only when the bit shifted out is 1.
            for (var bit = 0; bit < 8; bit++) sum = (sum >> 1) ^ ((sum & 1) * Polynomial);
        }

        return sum;
    }
}
