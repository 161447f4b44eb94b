using System.Net;

namespace Velockets;

/// <summary>A message from a peer. Whoever takes it returns its buffer to the pool.</summary>
/// <param name="InOrder">False when a newer message of this peer was received before this one.</param>
public readonly record struct ReceivedSmartPacket(IPEndPoint EndPoint, byte[] Buffer, int Offset, int Length, bool InOrder);

/// <summary>A message that waits for the network thread.</summary>
public readonly record struct SmartPacketToSend(
    IPEndPoint EndPoint,
    byte[] Buffer,
    int Offset,
    int Length,
    bool PutBufferToPool,
    bool Reliable);
