using System.Buffers.Binary;
using System.Text;

namespace Common.Packer;

/// <summary>
/// Reads a stream that <see cref="BitPacker"/> wrote. It never looks past the message, whatever the buffer held before:
/// a message that ends too early is a <see cref="DamagedMessageException"/>.
/// </summary>
public sealed class BitUnpacker
{
    private readonly byte[] _text = new byte[BitPacker.MaxStringBytes];
    private byte[] _buffer = [];
    private int _start;
    private int _position; // in bits, from the start of the buffer
    private int _end; // in bits

    public BitPacker.Position CurrentPosition => new(_position >> 3, _position & 7);

    public int ByteCount => ((_position + 7) >> 3) - _start;

    public int BitCount => _position - (_start << 3);

    public int BitsLeft => _end - _position;

    public void Reset(byte[] buffer, int start, int length)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(start);
        ArgumentOutOfRangeException.ThrowIfNegative(length);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, buffer.Length - start);
        _buffer = buffer;
        _start = start;
        _position = start << 3;
        _end = (start + length) << 3;
    }

    public void PadToByte() => _position = (_position + 7) & ~7;

    public byte UnpackByte(int bits) => (byte)UnpackUInt32(bits);

    public uint UnpackUInt32(int bits)
    {
        if (bits == 0) return 0;

        DamagedMessageException.ThrowIf(bits > BitsLeft, "The message ends too early.");

        var first = _position >> 3;
        ulong window = 0;
        if (first + 8 <= _buffer.Length)
        {
            window = BinaryPrimitives.ReadUInt64BigEndian(_buffer.AsSpan(first, 8));
        }
        else
        {
            for (var i = first; i < _buffer.Length; i++) window |= (ulong)_buffer[i] << (56 - ((i - first) << 3));
        }

        var value = (uint)(window << (_position & 7) >> (64 - bits));
        _position += bits;
        return value;
    }

    public ulong UnpackUInt64(int bits)
    {
        var high = 0ul;
        if (bits > 32)
        {
            high = (ulong)UnpackUInt32(bits - 32) << 32;
            bits = 32;
        }

        return high | UnpackUInt32(bits);
    }

    public int UnpackSInt32(int bits) => bits == 0 ? 0 : (int)(UnpackUInt32(bits) << (32 - bits)) >> (32 - bits);

    public long UnpackSInt64(int bits) => bits == 0 ? 0 : (long)(UnpackUInt64(bits) << (64 - bits)) >> (64 - bits);

    public bool UnpackBool() => UnpackUInt32(1) != 0;

    public float UnpackFloat() => BitConverter.UInt32BitsToSingle(UnpackUInt32(32));

    public Vector2 UnpackVector2()
    {
        var x = UnpackFloat();
        return new Vector2(x, UnpackFloat());
    }

    public Vector3 UnpackVector3()
    {
        var x = UnpackFloat();
        var y = UnpackFloat();
        return new Vector3(x, y, UnpackFloat());
    }

    public Vector2 UnpackVector2Range(float min, float step, int bits)
    {
        var x = UnpackStep(min, step, bits);
        return new Vector2(x, UnpackStep(min, step, bits));
    }

    public Vector3 UnpackVector3Range(float min, float step, int bits)
    {
        var x = UnpackStep(min, step, bits);
        var y = UnpackStep(min, step, bits);
        return new Vector3(x, y, UnpackStep(min, step, bits));
    }

    public string UnpackString()
    {
        var bytes = _text.AsSpan(0, (int)UnpackUInt32(8));
        foreach (ref var b in bytes) b = (byte)UnpackUInt32(8);

        return Encoding.UTF8.GetString(bytes);
    }

    public void UnpackUInt32Array(ref uint[]? arr, int bits, uint min)
    {
        var count = (int)UnpackUInt32(8);
        if (arr?.Length != count) arr = new uint[count];

        foreach (ref var element in arr.AsSpan()) element = min + UnpackUInt32(bits);
    }

    /// <summary>A rotation that was sent as it is. Whatever came, its length is 1.</summary>
    public Quaternion UnpackQuaternion()
    {
        var x = UnpackFloat();
        var y = UnpackFloat();
        var z = UnpackFloat();
        return Normalised(x, y, z, UnpackFloat());
    }

    /// <summary>A rotation that was sent in steps.</summary>
    public Quaternion UnpackQuaternionRange(float step, int bits)
    {
        var x = UnpackStep(-1, step, bits);
        var y = UnpackStep(-1, step, bits);
        var z = UnpackStep(-1, step, bits);
        return Normalised(x, y, z, UnpackStep(-1, step, bits));
    }

    /// <summary>Returns the length of the block; <paramref name="len"/> is the room for it.</summary>
    public int UnpackBlock(byte[] data, int ofs, int len)
    {
        var count = (int)UnpackUInt32(16);
        if (len < count) throw new OverflowException();
        PadToByte();
        DamagedMessageException.ThrowIf(count << 3 > BitsLeft, "The message ends too early.");
        _buffer.AsSpan(_position >> 3, count).CopyTo(data.AsSpan(ofs));
        _position += count << 3;
        return count;
    }

    private static Quaternion Normalised(float x, float y, float z, float w)
    {
        var length = MathF.Sqrt((x * x) + (y * y) + (z * z) + (w * w));
        return length < float.Epsilon ? Quaternion.Identity : new Quaternion(x / length, y / length, z / length, w / length);
    }

    public void CheckBufferOverflow(int addBytes)
    {
        if (_end >> 3 < addBytes + (_position >> 3)) throw new OverflowException();
    }

    public void CheckArgs(int bits, int maxBits) => BitPacker.CheckWidth(bits, maxBits);

    private float UnpackStep(float min, float step, int bits) => Quantiser.DecodeStep(UnpackUInt32(bits), -min, step);
}
