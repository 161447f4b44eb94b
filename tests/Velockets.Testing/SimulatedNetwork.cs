using System.Net;
using System.Net.Sockets;
using Velockets.Pools;

namespace Velockets.Testing;

/// <summary>
/// A network inside the process, for tests that need both ends of a connection: sockets from <see cref="CreateSock"/> reach each
/// other over lines that delay, lose, double and reorder datagrams. Time passes only by <see cref="Advance"/>, and the same seed
/// gives the same run.
/// </summary>
public sealed class SimulatedNetwork(int seed = 1)
{
    private const int FirstFreePort = 49152;

    private readonly Lock _lock = new();
    private readonly Random _random = new(seed);
    private readonly Dictionary<IPEndPoint, SimulatedSock> _bound = [];
    private int _nextPort = FirstFreePort;
    private long _sent;

    /// <summary>Milliseconds since the network began.</summary>
    public int Now { get; private set; }

    /// <summary>What the sockets' clocks show when the network begins: they turn over after 25 days.</summary>
    public int FirstTick { get; init; }

    /// <summary>The line of every socket that has none of its own.</summary>
    public LineConditions Line { get; set; }

    public long SentCount => _sent;

    public long LostCount { get; private set; }

    public long DoubledCount { get; private set; }

    public void Advance(int milliseconds) => Now += milliseconds;

    /// <summary>A socket of the host with this address, by default the loopback address that clients connect to.</summary>
    public SimulatedSock CreateSock(
        BufferPoolBase buffersPool,
        AddressFamily family = AddressFamily.InterNetwork,
        IPAddress? address = null)
    {
        address ??= family == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Loopback : IPAddress.Loopback;
        return new SimulatedSock(this, buffersPool, address);
    }

    internal IPEndPoint Bind(SimulatedSock sock, IPAddress address, int port)
    {
        lock (_lock)
        {
            var endPoint = new IPEndPoint(address, port == 0 ? _nextPort++ : port);
            if (!_bound.TryAdd(endPoint, sock)) throw new SocketException((int)SocketError.AddressAlreadyInUse);

            return endPoint;
        }
    }

    internal void Release(IPEndPoint endPoint)
    {
        lock (_lock)
        {
            _bound.Remove(endPoint);
        }
    }

    internal void Send(SimulatedSock from, IPEndPoint to, ReadOnlySpan<byte> datagram)
    {
        lock (_lock)
        {
            _sent++;
            if (!_bound.TryGetValue(to, out var receiver)) return;

            var line = from.Line ?? receiver.Line ?? Line;
            if (_random.NextDouble() < line.Loss)
            {
                LostCount++;
                return;
            }

            var copies = 1;
            if (_random.NextDouble() < line.Doubling)
            {
                DoubledCount++;
                copies = 2;
            }

            for (; copies > 0; copies--)
                receiver.Deliver(from.LocalEndPoint!, datagram, Now + line.Delay + _random.Next(line.Jitter + 1), _sent);
        }
    }
}
