using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;

namespace Velockets;

/// <summary>Tells whose an address is, for whoever shares something out fairly among strangers.</summary>
public static class Network
{
    /// <summary>Of IPv6. What follows is the subscriber's own: a household has 256 networks of 64 bits, and whoever asks 65,536.</summary>
    private const int SubscriberBits = 48;

    /// <summary>The same number for all addresses that one subscriber can have.</summary>
    public static ulong Of(IPAddress address)
    {
        Span<byte> bytes = stackalloc byte[16];
        address.TryWriteBytes(bytes, out _);
        return address.AddressFamily == AddressFamily.InterNetworkV6
            ? BinaryPrimitives.ReadUInt64BigEndian(bytes) >> (64 - SubscriberBits)
            : BinaryPrimitives.ReadUInt32BigEndian(bytes);
    }
}
