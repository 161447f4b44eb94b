using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Velockets;

/// <summary>Whoever has written to a listening socket.</summary>
/// <param name="local">To which of this machine's addresses, in the order of the network: he takes answers only from there. 0 if unknown.</param>
internal sealed class Correspondent(IPAddress address, int port, UInt128 local) : IPEndPoint(address, port)
{
    public UInt128 Local => local;
}

/// <summary>
/// Turns the system's socket addresses into endpoints, the same object for the same sender: receiving from somebody known
/// allocates nothing.
/// </summary>
internal sealed class EndPointCache
{
    public const int AddressSize = 28;

    private const int Capacity = 16384;
    private const int IPv4AddressSize = 16;
    private const int PortOffset = 2;
    private const int IPv4Offset = 4;
    private const int IPv6Offset = 8;
    private const int ScopeOffset = 24;

    private readonly Dictionary<Key, IPEndPoint> _endPoints = [];
    private Key _lastKey;
    private IPEndPoint? _last;

    /// <param name="address">The sender's.</param>
    /// <param name="local">This machine's, if known.</param>
    public IPEndPoint Get(ReadOnlySpan<byte> address, ReadOnlySpan<byte> local = default)
    {
        var key = Key.From(address, local);
        if (_last != null && key == _lastKey) return _last;

        if (!_endPoints.TryGetValue(key, out var endPoint))
        {
            if (_endPoints.Count == Capacity) _endPoints.Clear();

            endPoint = key.ToEndPoint();
            _endPoints.Add(key, endPoint);
        }

        _lastKey = key;
        _last = endPoint;
        return endPoint;
    }

    /// <summary>Writes an endpoint as Linux lays it out and returns its length.</summary>
    public static int Write(IPEndPoint endPoint, Span<byte> address)
    {
        var isIPv6 = endPoint.AddressFamily == AddressFamily.InterNetworkV6;
        var length = isIPv6 ? AddressSize : IPv4AddressSize;
        address[..length].Clear();
        address[0] = (byte)(isIPv6 ? 10 : 2);
        BinaryPrimitives.WriteUInt16BigEndian(address[PortOffset..], (ushort)endPoint.Port);
        endPoint.Address.TryWriteBytes(address[(isIPv6 ? IPv6Offset : IPv4Offset)..], out _);
        if (isIPv6) BinaryPrimitives.WriteUInt32LittleEndian(address[ScopeOffset..], (uint)endPoint.Address.ScopeId);

        return length;
    }

    private readonly record struct Key(ulong High, ulong Low, uint Scope, ushort Port, bool IsIPv6, UInt128 Local)
    {
        public static Key From(ReadOnlySpan<byte> address, ReadOnlySpan<byte> localAddress)
        {
            var port = BinaryPrimitives.ReadUInt16BigEndian(address[PortOffset..]);
            var local = UInt128.Zero;
            localAddress.CopyTo(MemoryMarshal.AsBytes(new Span<UInt128>(ref local)));
            return address.Length <= IPv4AddressSize
                ? new Key(0, BinaryPrimitives.ReadUInt32LittleEndian(address[IPv4Offset..]), 0, port, IsIPv6: false, local)
                : new Key(
                    BinaryPrimitives.ReadUInt64LittleEndian(address[IPv6Offset..]),
                    BinaryPrimitives.ReadUInt64LittleEndian(address[(IPv6Offset + 8)..]),
                    BinaryPrimitives.ReadUInt32LittleEndian(address[ScopeOffset..]),
                    port,
                    IsIPv6: true,
                    local);
        }

        public IPEndPoint ToEndPoint()
        {
            if (!IsIPv6) return new Correspondent(new IPAddress((long)Low), Port, Local);

            Span<byte> bytes = stackalloc byte[16];
            BinaryPrimitives.WriteUInt64LittleEndian(bytes, High);
            BinaryPrimitives.WriteUInt64LittleEndian(bytes[8..], Low);
            return new Correspondent(new IPAddress(bytes, Scope), Port, Local);
        }
    }
}
