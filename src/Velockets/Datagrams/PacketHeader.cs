using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Velockets.Pools;

namespace Velockets;

/// <summary>
/// The header that every datagram starts with. The fields behind the session id are present only when their flag says so:
/// length (2 bytes), flags (1), session id (2), sequence number (2), acknowledgements (1 + 2 each), fragment (6).
/// All numbers are little-endian.
/// </summary>
public sealed class PacketHeader : IPoolable
{
    public const byte ContainsSeq = 0x01;
    public const byte ContainsAck = 0x02;
    public const byte ContainsFrag = 0x04;
    public const byte Connect = 0x08;
    public const byte NeedsAck = 0x10;
    public const byte Disconnect = 0x20;
    public const byte ShouldBeZero = 0xC0;

    public const ushort EmptySessionId = 0;
    public const int MinHeaderLength = 5;
    public const int MaxAcks = 255;

    private const int SeqLength = 2;
    private const int FragLength = 6;

    public byte Flags { get; private set; }

    /// <summary>The length of the whole datagram; the sender stores it before writing.</summary>
    public ushort Length { get; set; }

    public ushort SeqNum { get; private set; }

    public List<ushort> Acks { get; } = [];

    public ushort FragId { get; private set; }

    public ushort FragNum { get; private set; }

    public ushort FragCount { get; private set; }

    public ushort SessionId { get; private set; }

    public int HeaderLength =>
        MinHeaderLength
        + (Has(ContainsSeq) ? SeqLength : 0)
        + (Has(ContainsAck) ? 1 + (2 * Acks.Count) : 0)
        + (Has(ContainsFrag) ? FragLength : 0);

    public bool Has(byte flag) => (Flags & flag) != 0;

    public bool GetNeedAck() => Has(NeedsAck);

    public void SetNeedAck() => Flags |= NeedsAck;

    /// <summary>For a request to connect, and for its answer.</summary>
    public void SetConnect() => Flags |= Connect;

    /// <summary>For a goodbye.</summary>
    public void SetDisconnect() => Flags |= Disconnect;

    public void SetSessionId(ushort id) => SessionId = id;

    public void SetSeqNum(ushort seqNum)
    {
        SeqNum = seqNum;
        Flags |= ContainsSeq;
    }

    /// <summary>Confirms one datagram; <see cref="AddAcks"/> is for several.</summary>
    public void AddAck(ushort seqNum)
    {
        Acks.Add(seqNum);
        Flags |= ContainsAck;
    }

    public void AddAcks(ReadOnlySpan<ushort> seqNums)
    {
        if (seqNums.Length > 0)
        {
            Acks.AddRange(seqNums);
            Flags |= ContainsAck;
        }
    }

    public void SetFrag(ushort fragId, ushort fragNum, ushort fragCount)
    {
        FragId = fragId;
        FragNum = fragNum;
        FragCount = fragCount;
        Flags |= ContainsFrag;
    }

    /// <summary>
    /// Reads the header of a received datagram of <paramref name="length"/> bytes. A malformed one leaves every field zero,
    /// so that its length equals no datagram's.
    /// </summary>
    public void Init(byte[] buffer, int offset, int length)
    {
        if (!TryParse(buffer.AsSpan(offset, length)))
        {
            Length = SeqNum = FragId = FragNum = FragCount = SessionId = 0;
            Flags = 0;
        }
    }

    public void WriteTo(byte[] buffer, int offset)
    {
        var pos = WriteUInt16(Length, buffer, offset);
        buffer[pos++] = Flags;
        pos = WriteUInt16(SessionId, buffer, pos);

        if (Has(ContainsSeq)) pos = WriteUInt16(SeqNum, buffer, pos);

        if (Has(ContainsAck))
        {
            buffer[pos++] = (byte)Acks.Count;
            foreach (var ack in CollectionsMarshal.AsSpan(Acks)) pos = WriteUInt16(ack, buffer, pos);
        }

        if (Has(ContainsFrag))
        {
            pos = WriteUInt16(FragId, buffer, pos);
            pos = WriteUInt16(FragNum, buffer, pos);
            WriteUInt16(FragCount, buffer, pos);
        }
    }

    /// <summary>For whoever records datagrams or sends them over something else than a socket.</summary>
    public void WriteTo(Stream stream)
    {
        var bytes = new byte[HeaderLength];
        WriteTo(bytes, 0);
        stream.Write(bytes);
    }

    public static int WriteUInt16(ushort value, byte[] buffer, int pos)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(buffer.AsSpan(pos), value);
        return pos + 2;
    }

    public void Strip()
    {
        Flags = 0;
        SessionId = EmptySessionId;
        Acks.Clear();
    }

    private bool TryParse(ReadOnlySpan<byte> datagram)
    {
        if (datagram.Length < MinHeaderLength) return false;

        Length = BinaryPrimitives.ReadUInt16LittleEndian(datagram);
        Flags = datagram[2];
        SessionId = BinaryPrimitives.ReadUInt16LittleEndian(datagram[3..]);
        var rest = datagram[MinHeaderLength..];

        if (Has(ShouldBeZero)) return false;

        if (Has(ContainsSeq))
        {
            if (rest.Length < SeqLength) return false;

            SeqNum = BinaryPrimitives.ReadUInt16LittleEndian(rest);
            rest = rest[SeqLength..];
        }

        if (Has(ContainsAck))
        {
            if (rest.Length < 1 || rest.Length < 1 + (2 * rest[0])) return false;

            var count = rest[0];
            rest = rest[1..];
            for (var i = 0; i < count; i++)
            {
                Acks.Add(BinaryPrimitives.ReadUInt16LittleEndian(rest));
                rest = rest[2..];
            }
        }

        if (Has(ContainsFrag))
        {
            if (rest.Length < FragLength) return false;

            FragId = BinaryPrimitives.ReadUInt16LittleEndian(rest);
            FragNum = BinaryPrimitives.ReadUInt16LittleEndian(rest[2..]);
            FragCount = BinaryPrimitives.ReadUInt16LittleEndian(rest[4..]);
        }

        return true;
    }
}
