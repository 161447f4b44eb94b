using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Velockets.DebugTools;
using Velockets.Pools;

namespace Velockets.Ping;

/// <summary>A server to measure a region with.</summary>
/// <param name="Environment">"prod" or "dev" keep it to that environment; anything else serves both.</param>
/// <param name="Address">An IP address or a host name.</param>
public sealed record PingServerDesc(string Environment, string Region, string Address);

/// <summary>What one address answered: for the log and for analytics.</summary>
public sealed record PingMeasurement(string Region, string Address, IPAddress IPAddress, long Ping, string EventId);

/// <summary>
/// Measures the round-trip time to each region, so that a player is matched where the connection is good. Each server is measured
/// on a thread of its own, and the map fills as they finish.
/// </summary>
/// <param name="elapsedMilliseconds">The clock that stamps the pings; read from several threads.</param>
/// <param name="report">Hears of every measured address, on the thread that measured it.</param>
public sealed class PingClient(
    BufferPoolBase buffersPool,
    Func<long> elapsedMilliseconds,
    bool isProduction,
    Action<PingMeasurement> report,
    ILogger? logger = null)
{
    public const int Port = 2245;
    public const int MaxPings = 5;

    /// <summary>Stands for a region that did not answer.</summary>
    public const long NoAnswer = 999999;

    private const int EventIdLength = 8;
    private const int HandshakeRounds = 200;
    private const int CollectRounds = 300;
    private const int SendPause = 17;
    private const int CollectPause = 10;

    private readonly ILogger _logger = logger ?? new LoggerStub();
    private ConcurrentDictionary<string, long> _serverPings = new();
    private IReadOnlyList<PingServerDesc> _servers = [];
    private volatile string _eventId = string.Empty;

    /// <summary>The servers' port, for a server of one's own.</summary>
    public int ServerPort { get; init; } = Port;

    public void Init(ConcurrentDictionary<string, long> serverPings, IReadOnlyList<PingServerDesc> servers)
    {
        _serverPings = serverPings;
        _servers = servers;
        _eventId = Path.GetRandomFileName()[..EventIdLength].ToLowerInvariant();
    }

    /// <summary>Starts to measure all regions of this environment and returns at once.</summary>
    public void PingRegions()
    {
        var other = isProduction ? "dev" : "prod";
        foreach (var server in _servers)
        {
            if (server.Environment != other)
            {
                var pings = _serverPings;
                pings.TryAdd(server.Region, NoAnswer);
                new Thread(() => PingServer(server, pings)) { IsBackground = true, Name = "Ping " + server.Region }.Start();
            }
        }
    }

    private void PingServer(PingServerDesc server, ConcurrentDictionary<string, long> pings)
    {
        try
        {
            var addresses = IPAddress.TryParse(server.Address, out var literal)
                ? [literal]
                : Dns.GetHostAddresses(server.Address);
            foreach (var address in addresses)
            {
                var ping = TryMeasure(address);
                if (ping != null) pings.AddOrUpdate(server.Region, ping.Value, (_, known) => Math.Min(known, ping.Value));

                report(new PingMeasurement(server.Region, server.Address, address, ping ?? NoAnswer, _eventId));
                if (ping != null) return;
            }
        }
        catch (Exception exception)
        {
            // One region without a measurement, not the end of the program.
            _logger.Exception(exception);
        }
    }

    /// <summary>An address that this machine has no way to is one without an answer: the next one may have a way.</summary>
    private long? TryMeasure(IPAddress address)
    {
        try
        {
            return Measure(address);
        }
        catch (SocketException exception)
        {
            _logger.Exception(exception);
            return null;
        }
    }

    /// <summary>The median of the round-trip times to one address; none without an answer.</summary>
    private long? Measure(IPAddress address)
    {
        var socket = new SmartSock(buffersPool, new BareSock(buffersPool, address.AddressFamily, new LoggerStub()));
        var times = new List<long>(MaxPings);
        try
        {
            socket.Connect(address, ServerPort);
            for (var i = 0; i < HandshakeRounds && socket.State != VelocketState.Connected; i++)
            {
                socket.Tick();
                Collect(socket, times);
                if (socket.State != VelocketState.Connected) Thread.Sleep(SendPause);
            }

            if (socket.State != VelocketState.Connected) return null;

            var ping = new byte[sizeof(long)];
            for (var i = 0; i < MaxPings; i++)
            {
                socket.Tick();
                BinaryPrimitives.WriteInt64LittleEndian(ping, elapsedMilliseconds());
                socket.Send(ping, 0, ping.Length, reliable: false);
                Collect(socket, times);
                Thread.Sleep(SendPause);
            }

            for (var i = 0; i < CollectRounds; i++)
            {
                Collect(socket, times);
                if (times.Count == MaxPings) break;

                socket.Tick();
                Thread.Sleep(CollectPause);
            }
        }
        finally
        {
            socket.Close();
        }

        times.Sort();
        return times.Count == 0 ? null : times[times.Count / 2];
    }

    private void Collect(SmartSock socket, List<long> times)
    {
        var message = default(ReceivedSmartPacket);
        while (socket.Receive(ref message))
        {
            if (message.Length == sizeof(long) && times.Count < MaxPings)
            {
                var sent = BinaryPrimitives.ReadInt64LittleEndian(message.Buffer.AsSpan(message.Offset));
                times.Add(Math.Max(0, elapsedMilliseconds() - sent));
            }

            buffersPool.Put(message.Buffer);
        }
    }
}
