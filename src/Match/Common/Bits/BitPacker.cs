using System.Text.Unicode;

namespace Common.Packer;

/// <summary>
/// Writes a match message as a stream of bits, the most significant bit first and without any alignment, into a buffer that the
/// caller owns. <see cref="BitUnpacker"/> reads it back with the same calls in the same order.
/// </summary>
public sealed class BitPacker
{
    public const int MaxStringBytes = 255;
    public const int MaxArrayLength = 255;

    private byte[] _buffer = [];
    private int _start;
    private int _end;
    private int _position; // in bits, from the start of the buffer

    /// <summary>A saved place in the stream, for a count that is known only after what it counts.</summary>
    public readonly record struct Position(int Bytes, int Bits)
    {
        public override string ToString() => $"{Bytes}.{Bits}";
    }

    public Position CurrentPosition => new(_position >> 3, _position & 7);

    /// <summary>Bytes used since the start, a partly filled last one included.</summary>
    public int ByteCount => ((_position + 7) >> 3) - _start;

    public int BitCount => _position - (_start << 3);

    public void Reset(byte[] buffer, int start, int length)
    {
        _buffer = buffer;
        _start = start;
        _end = start + length;
        _position = start << 3;
    }

    public void Reset()
    {
        _start = 0;
        _position = 0;
    }

    public void PadToByte() => _position = (_position + 7) & ~7;

    public void PackByte(byte value, int bits) => PackUInt32(value, bits);

    public void PackUInt32(uint value, int bits)
    {
        if (bits == 0) return;

        var used = _position & 7;
        var end = used + bits;
        var target = _buffer.AsSpan(_position >> 3, (end + 7) >> 3);
        var window = (ulong)(value & (uint.MaxValue >> (32 - bits))) << (64 - end);
        if (used != 0) window |= (ulong)(target[0] & (0xFF00 >> used) & 0xFF) << 56;

        for (var i = 0; i < target.Length; i++)
        {
            target[i] = (byte)(window >> 56);
            window <<= 8;
        }

        _position += bits;
    }

    public void PackUInt64(ulong value, int bits)
    {
        if (bits > 32)
        {
            PackUInt32((uint)(value >> 32), bits - 32);
            bits = 32;
        }

        PackUInt32((uint)value, bits);
    }

    public void PackSInt32(int value, int bits) => PackUInt32((uint)value, bits);

    public void PackSInt64(long value, int bits) => PackUInt64((ulong)value, bits);

    public void PackBool(bool value) => PackUInt32(value ? 1u : 0u, 1);

    public void PackFloat(float value) => PackUInt32(BitConverter.SingleToUInt32Bits(value), 32);

    public void PackVector2(Vector2 value)
    {
        PackFloat(value.X);
        PackFloat(value.Y);
    }

    public void PackVector3(Vector3 value)
    {
        PackFloat(value.X);
        PackFloat(value.Y);
        PackFloat(value.Z);
    }

    public void PackRange(Vector2 v, float min, float invStep, int bits)
    {
        PackUInt32(Quantiser.Encode(v.X, -min, invStep), bits);
        PackUInt32(Quantiser.Encode(v.Y, -min, invStep), bits);
    }

    public void PackRange(Vector3 v, float min, float invStep, int bits)
    {
        PackUInt32(Quantiser.Encode(v.X, -min, invStep), bits);
        PackUInt32(Quantiser.Encode(v.Y, -min, invStep), bits);
        PackUInt32(Quantiser.Encode(v.Z, -min, invStep), bits);
    }

    /// <summary>The value that a receiver decodes when this one travels in steps.</summary>
    public static float RepackRange(float v, float min, float step, float invStep) =>
        Quantiser.DecodeStep(Quantiser.Encode(v, -min, invStep), -min, step);

    public static Vector2 RepackRange(Vector2 v, float min, float step, float invStep) =>
        new(RepackRange(v.X, min, step, invStep), RepackRange(v.Y, min, step, invStep));

    public static Vector3 RepackRange(Vector3 v, float min, float step, float invStep) =>
        new(RepackRange(v.X, min, step, invStep), RepackRange(v.Y, min, step, invStep), RepackRange(v.Z, min, step, invStep));

    /// <summary>The count travels in one byte, so a longer text is cut to what fits, between two characters.</summary>
    public void PackString(string? value)
    {
        Span<byte> bytes = stackalloc byte[MaxStringBytes];
        Utf8.FromUtf16(value, bytes, out _, out var count);
        PackUInt32((uint)count, 8);
        foreach (var b in bytes[..count]) PackUInt32(b, 8);
    }

    /// <summary>The count travels in one byte, so a longer array loses its end.</summary>
    public void PackUInt32Array(uint[] array, int bits, uint min)
    {
        var count = Math.Min(array.Length, MaxArrayLength);
        PackUInt32((uint)count, 8);
        foreach (var element in array.AsSpan(0, count)) PackUInt32(element - min, bits);
    }

    /// <summary>A rotation as it is, where every bit of it counts.</summary>
    public void PackQuaternion(Quaternion value)
    {
        PackFloat(value.X);
        PackFloat(value.Y);
        PackFloat(value.Z);
        PackFloat(value.W);
    }

    /// <summary>A rotation in steps, its components from -1 on.</summary>
    public void PackRange(Quaternion q, float invStep, int bits)
    {
        PackUInt32(Quantiser.Encode(q.X, 1, invStep), bits);
        PackUInt32(Quantiser.Encode(q.Y, 1, invStep), bits);
        PackUInt32(Quantiser.Encode(q.Z, 1, invStep), bits);
        PackUInt32(Quantiser.Encode(q.W, 1, invStep), bits);
    }

    /// <summary>Whole bytes at once, for data that has a format of its own.</summary>
    public void PackBlock(byte[] data, int ofs, int count)
    {
        PackUInt32((uint)count, 16);
        PadToByte();
        data.AsSpan(ofs, count).CopyTo(_buffer.AsSpan(_position >> 3));
        _position += count << 3;
    }

    /// <summary>Replaces bits that were written earlier; all others, and the place where writing goes on, stay.</summary>
    public void OverrideUInt32(Position pos, uint value, int bits)
    {
        var current = _position;
        _position = (pos.Bytes << 3) + pos.Bits;
        while (bits > 0)
        {
            var chunk = bits % 8 == 0 ? 8 : bits % 8;
            bits -= chunk;
            OverrideByte((byte)(value >> bits), chunk);
        }

        _position = current;
    }

    public void OverrideByte(byte value, int bits)
    {
        var first = _position & 7;
        var here = Math.Min(bits, 8 - first);
        var rest = bits - here;
        var kept = value & (0xFF >> (8 - bits));
        var index = _position >> 3;
        ClearBits(index, first, here);
        _buffer[index] |= (byte)(kept >> rest << (8 - first - here));
        if (rest > 0)
        {
            ClearBits(index + 1, 0, rest);
            _buffer[index + 1] |= (byte)(kept << (8 - rest));
        }

        _position += bits;
    }

    public void ClearBits(int bytePos, int firstBit, int count) =>
        _buffer[bytePos] &= (byte)~((0xFF >> firstBit) & (0xFF << (8 - firstBit - count)));

    public void CheckBufferOverflow(int addBytes)
    {
        if (_end < addBytes + (_position >> 3)) throw new OverflowException();
    }

    public void CheckArgs(ulong value, int bits, int maxBits)
    {
        CheckWidth(bits, maxBits);
        if ((value & GetMask(bits)) != 0) throw new ArgumentOutOfRangeException($"trying to pack {value} into {bits} bits");
    }

    public void CheckSignedArgs(long value, int bits, int maxBits)
    {
        CheckWidth(bits, maxBits);
        var signs = GetMask(bits - 1);
        if (((ulong)value & signs) != 0 && ((ulong)value & signs) != signs)
            throw new ArgumentOutOfRangeException($"trying to pack {value} into {bits} bits");
    }

    public static ulong GetMask(int bits) => bits == 64 ? 0 : ulong.MaxValue << bits;

    internal static void CheckWidth(int bits, int maxBits)
    {
        if (bits < 1 || bits > maxBits) throw new ArgumentOutOfRangeException($"LOLWUT! bits={bits}");
    }
}
