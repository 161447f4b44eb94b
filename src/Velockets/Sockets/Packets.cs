using System.Net;

namespace Velockets;

/// <summary>A datagram as a raw socket received it. Whoever holds it returns its buffer to the pool.</summary>
public readonly record struct ReceivedPacket(IPEndPoint EndPoint, byte[] Buffer, int Offset, int Length);

/// <summary>A datagram on its way out.</summary>
public readonly record struct PacketToSend(IPEndPoint EndPoint, byte[] Buffer, int Offset, int Length, bool PutBufferToPool);
