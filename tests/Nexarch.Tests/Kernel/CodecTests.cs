using Nexarch.Compression;

namespace Nexarch.Tests.Kernel;

public class CodecTests
{
    public static TheoryData<byte[]> Inputs => new([], [7], new byte[65536], Noise(65536));

    [Theory]
    [MemberData(nameof(Inputs))]
    public void WhatIsEncodedComesBack(byte[] input) => Assert.Equal(input, Codec.Decode(Codec.Encode(input), input.Length));

    [Fact]
    public void APeerCannotAskForMoreMemoryThanItsBlockHolds()
    {
        var block = Codec.Encode(new byte[65536]);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<InvalidDataException>(() => Codec.Decode(block, int.MaxValue));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100_000);
        Assert.Throws<InvalidDataException>(() => Codec.Decode(block, -1));
    }

    [Theory]
    [InlineData(65535)]
    [InlineData(65537)]
    public void ASizeThatIsNotTheBlocksIsAnError(int size) =>
        Assert.Throws<InvalidDataException>(() => Codec.Decode(Codec.Encode(new byte[65536]), size));

    [Fact]
    public void DamagedBlocksNeverEscapeTheirBuffer()
    {
        var random = new Random(1);
        for (var i = 0; i < 20_000; i++)
        {
            var block = Codec.Encode([.. Noise(40), .. new byte[200]]);
            block[random.Next(block.Length)] = (byte)random.Next(256);
            try
            {
                Assert.Equal(240, Codec.Decode(block, 240).Length);
            }
            catch (InvalidDataException)
            {
            }
        }
    }

    private static byte[] Noise(int length)
    {
        var bytes = new byte[length];
        new Random(5).NextBytes(bytes);
        return bytes;
    }
}
