using System.Buffers.Binary;

namespace Velockets.Bench;

/// <summary>Numbers the messages that leave and counts those that arrive, each once.</summary>
internal sealed class Traffic
{
    public const int MessageSize = 32;

    private readonly byte[] _arrived = new byte[1 << 24];

    public long Sent { get; private set; }

    public long Received { get; private set; }

    public long Repeated { get; private set; }

    public void Write(Span<byte> message)
    {
        var number = Sent++;
        _arrived[number % _arrived.Length] = 0;
        BinaryPrimitives.WriteInt64LittleEndian(message, number);
    }

    public void Read(ReadOnlySpan<byte> message)
    {
        ref var arrived = ref _arrived[BinaryPrimitives.ReadInt64LittleEndian(message) % _arrived.Length];
        Received += 1 - arrived;
        Repeated += arrived;
        arrived = 1;
    }

    /// <summary>What has not arrived by now is lost.</summary>
    public long GiveUp() => Lost = Sent - Received;

    public long Lost { get; private set; }

    public long OnTheWay => Sent - Received - Lost;
}
