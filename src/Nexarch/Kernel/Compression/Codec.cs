using K4os.Compression.LZ4;

namespace Nexarch.Compression;

/// <summary>Turns bytes into one bare LZ4 block and back. The block does not hold its decoded size: keep that beside it.</summary>
public static class Codec
{
    /// <summary>A length byte of the block format stands for 255 bytes at most, so no valid block grows by more.</summary>
    private const long MaxExpansion = 255;

    public static byte[] Encode(byte[] source)
    {
        if (source.Length == 0) return [0];

        var scratch = new byte[LZ4Codec.MaximumOutputSize(source.Length)];
        return scratch[..LZ4Codec.Encode(source, scratch, LZ4Level.L00_FAST)];
    }

    /// <summary>
    /// Both arguments usually come from a peer: a size that the block cannot hold is refused before memory is taken for it, and a
    /// block that does not decode to exactly that size is an error.
    /// </summary>
    public static byte[] Decode(byte[] source, int uncompressedSize)
    {
        if (uncompressedSize < 0 || uncompressedSize > MaxExpansion * source.Length)
            throw new InvalidDataException($"A block of {source.Length} bytes can't hold {uncompressedSize} bytes.");

        if (uncompressedSize == 0 && source is [] or [0]) return [];

        var target = new byte[uncompressedSize];
        var decoded = LZ4Codec.Decode(source, target);
        return decoded == uncompressedSize
            ? target
            : throw new InvalidDataException($"Malformed block: it should decode to {uncompressedSize} bytes.");
    }
}
