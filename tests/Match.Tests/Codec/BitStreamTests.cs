using System.Numerics;
using Common.Packer;

namespace Tharn.Tests.Codec;

public sealed class BitStreamTests
{
    private readonly byte[] _buffer = new byte[1024];
    private readonly BitPacker _packer = new();
    private readonly BitUnpacker _unpacker = new();

    public BitStreamTests()
    {
        Array.Fill(_buffer, (byte)0xFF);
        _packer.Reset(_buffer, 0, _buffer.Length);
    }

    [Fact]
    public void FieldsFollowEachOtherFromTheMostSignificantBit()
    {
        _packer.PackUInt32(0b101, 3);
        _packer.PackUInt32(0x1ABC, 13);
        Assert.Equal([0xBA, 0xBC, 0xFF], _buffer[..3]);
        Assert.Equal((2, 16, "2.0"), (_packer.ByteCount, _packer.BitCount, _packer.CurrentPosition.ToString()));
    }

    [Fact]
    public void RandomFieldsOfEveryWidthComeBack()
    {
        var random = new Random(1);
        for (var round = 0; round < 200; round++)
        {
            var start = random.Next(9);
            var fields = Enumerable.Range(0, 60).Select(_ => (Value: (ulong)random.NextInt64() * 3, Bits: random.Next(65))).ToArray();
            _packer.Reset(_buffer, start, _buffer.Length - start);
            foreach (var (value, bits) in fields) _packer.PackUInt64(value, bits);

            _unpacker.Reset(_buffer, start, _packer.ByteCount);
            foreach (var (value, bits) in fields) Assert.Equal(value & ~BitPacker.GetMask(bits), _unpacker.UnpackUInt64(bits));

            Assert.Equal(_packer.CurrentPosition, _unpacker.CurrentPosition);
        }
    }

    [Theory]
    [InlineData(-1, 5, -1)]
    [InlineData(-1, 32, -1)]
    [InlineData(15, 5, 15)]
    [InlineData(16, 5, -16)]
    public void SignedNumbersExtendFromTheirTopBit(int value, int bits, int expected)
    {
        _packer.PackSInt32(value, bits);
        Assert.Equal(expected, Reader().UnpackSInt32(bits));
    }

    [Fact]
    public void ACountPatchedInLaterLeavesItsNeighboursAlone()
    {
        for (var before = 0; before < 9; before++)
        {
            for (var bits = 1; bits <= 32; bits++)
            {
                _packer.Reset();
                _packer.PackUInt32(uint.MaxValue, before);
                var place = _packer.CurrentPosition;
                _packer.PackUInt32(0x5A5A5A5A, bits);
                _packer.PackUInt32(0x155, 9);
                _packer.OverrideUInt32(place, 0xC3C3C3C3, bits);
                Assert.Equal(before + bits + 9, _packer.BitCount);

                var reader = Reader();
                Assert.Equal((1u << before) - 1, reader.UnpackUInt32(before));
                Assert.Equal(0xC3C3C3C3 & (uint.MaxValue >> (32 - bits)), reader.UnpackUInt32(bits));
                Assert.Equal(0x155u, reader.UnpackUInt32(9));
            }
        }
    }

    [Fact]
    public void AReaderStopsAtTheEndOfTheMessageNotOfTheBuffer()
    {
        _packer.PackUInt32(7, 12);
        var reader = Reader();
        reader.UnpackUInt32(12);
        reader.UnpackUInt32(4);
        Assert.Throws<DamagedMessageException>(() => reader.UnpackBool());

        _buffer[0] = 200;
        _unpacker.Reset(_buffer, 0, 100);
        Assert.Throws<DamagedMessageException>(_unpacker.UnpackString);
        Assert.Throws<ArgumentOutOfRangeException>(() => _unpacker.Reset(_buffer, 1000, 25));
    }

    public static TheoryData<string?, string> Texts => new()
    {
        { null, "" },
        { "", "" },
        { "Kraken 7", "Kraken 7" },
        { new string('a', 255), new string('a', 255) },
        { new string('a', 254) + "é!", new string('a', 254) },
        { new string('a', 252) + "🦖", new string('a', 252) },
        { "a\uD800b", "a\uFFFDb" },
    };

    [Theory]
    [MemberData(nameof(Texts))]
    public void TextsAreCutBetweenCharactersToWhatTheCountCanHold(string? text, string expected)
    {
        _packer.PackBool(true);
        _packer.PackString(text);
        _packer.PackUInt32(5, 3);
        var reader = Reader();
        reader.UnpackBool();
        Assert.Equal(expected, reader.UnpackString());
        Assert.Equal(5u, reader.UnpackUInt32(3));
    }

    [Fact]
    public void AnArrayOfTheRightLengthIsFilledInPlace()
    {
        _packer.PackUInt32Array([10, 11, 12], 4, 10);
        uint[]? same = [0, 0, 0], kept = same, other = [1];
        Reader().UnpackUInt32Array(ref same, 4, 10);
        Reader().UnpackUInt32Array(ref other, 4, 10);
        Assert.Same(kept, same);
        Assert.Equal<uint>([10, 11, 12], same!);
        Assert.Equal(same, other);
    }

    [Fact]
    public void BlocksStartAtAWholeByte()
    {
        _packer.PackUInt32(1, 3);
        _packer.PackBlock([9, 8, 7, 6], 1, 3);
        var data = new byte[5];
        var reader = Reader();
        reader.UnpackUInt32(3);
        Assert.Equal(3, reader.UnpackBlock(data, 2, 3));
        Assert.Equal([0, 0, 8, 7, 6], data);
        reader = Reader();
        reader.UnpackUInt32(3);
        Assert.Throws<OverflowException>(() => reader.UnpackBlock(data, 0, 2));
    }

    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0, 0, 1)]
    [InlineData(0, 0, 0, 2, 0, 0, 0, 1)]
    [InlineData(3, 0, 4, 0, 0.6f, 0, 0.8f, 0)]
    public void RotationsArriveNormalised(float x, float y, float z, float w, float a, float b, float c, float d)
    {
        _packer.PackQuaternion(new Quaternion(x, y, z, w));
        Assert.Equal(new Quaternion(a, b, c, d), Reader().UnpackQuaternion());
    }

    [Theory]
    [InlineData(0.125f, 0, 0.25f, 4, 0)]
    [InlineData(0.375f, 0, 0.25f, 4, 0.5f)]
    [InlineData(-1f, 0, 0.5f, 2, 2147483648f)]
    [InlineData(float.NaN, -300, 0.1f, 10, -300)]
    public void StepsRoundHalfToEven(float value, float min, float step, float invStep, float expected) =>
        Assert.Equal(expected, BitPacker.RepackRange(value, min, step, invStep));

    [Fact]
    public void ARepackedVectorIsTheOneThatArrives()
    {
        var value = new Vector3(12.3456f, -299.99f, 500.07f);
        _packer.PackRange(value, -300, 100, 17);
        Assert.Equal(BitPacker.RepackRange(value, -300, 0.01f, 100), Reader().UnpackVector3Range(-300, 0.01f, 17));
        Assert.Equal(Quantiser.Repack(value, 300, 100), BitPacker.RepackRange(value, -300, 0.01f, 100));
    }

    [Fact]
    public void WidthsAndValuesCanBeChecked()
    {
        _packer.CheckArgs(7, 3, 32);
        _packer.CheckSignedArgs(-4, 3, 32);
        Assert.Equal("trying to pack 8 into 3 bits", Refused(() => _packer.CheckArgs(8, 3, 32)));
        Assert.Equal("trying to pack 4 into 3 bits", Refused(() => _packer.CheckSignedArgs(4, 3, 32)));
        Assert.Equal("LOLWUT! bits=0", Refused(() => _unpacker.CheckArgs(0, 32)));

        static string? Refused(Action check) => Assert.Throws<ArgumentOutOfRangeException>(check).ParamName;
    }

    private BitUnpacker Reader()
    {
        var reader = new BitUnpacker();
        reader.Reset(_buffer, 0, _packer.ByteCount);
        return reader;
    }
}
