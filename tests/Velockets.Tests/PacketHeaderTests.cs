namespace Velockets.Tests;

public class PacketHeaderTests
{
    [Theory]
    [InlineData("0500080000", 0, 8, 0, 0, 0)]
    [InlineData("0500083412", 0x1234, 8, 0, 0, 0)]
    [InlineData("0500203412", 0x1234, 0x20, 0, 0, 0)]
    [InlineData("0D00133412070001 0500 AABBCC", 0x1234, 0x13, 7, 1, 10)]
    [InlineData("0A00023412 02 0700 0800", 0x1234, 2, 0, 2, 10)]
    [InlineData("12001F3412 0700 02 0100 0200 0900 0300 0500", 0x1234, 0x1F, 7, 2, 18)]
    public void ReadsAndWritesTheSameBytes(string hex, int session, int flags, int seqNum, int acks, int length)
    {
        var bytes = Convert.FromHexString(hex.Replace(" ", ""));
        var header = new PacketHeader();
        header.Init(bytes, 0, bytes.Length);

        Assert.Equal(bytes.Length, header.Length);
        Assert.Equal((session, flags), (header.SessionId, header.Flags));
        Assert.Equal(acks, header.Acks.Count);
        Assert.Equal(length == 0 ? PacketHeader.MinHeaderLength : length, header.HeaderLength);
        if (header.Has(PacketHeader.ContainsSeq)) Assert.Equal(seqNum, header.SeqNum);

        var written = new byte[header.HeaderLength];
        header.WriteTo(written, 0);
        Assert.Equal(bytes[..header.HeaderLength], written);
    }

    [Theory]
    [InlineData("0500400000")]
    [InlineData("0500800000")]
    [InlineData("0500010000")]
    [InlineData("0500")]
    [InlineData("07000234120201")]
    [InlineData("0B000434120000000001")]
    public void AMalformedHeaderReadsAsZeros(string hex)
    {
        // What follows in the buffer belongs to somebody else's datagram and must not fill the gap.
        var bytes = Convert.FromHexString(hex);
        var buffer = new byte[64];
        Array.Fill(buffer, (byte)1);
        bytes.CopyTo(buffer, 0);

        var header = new PacketHeader();
        header.Init(buffer, 0, bytes.Length);

        Assert.Equal((0, 0, 0), (header.Length, header.Flags, header.SessionId));
    }
}
