using System.Net;
using Velockets.Pools;
using Velockets.Testing;

namespace Velockets.Tests;

/// <summary>Counts how many buffers are out, and finds one that comes back twice or was never given.</summary>
internal sealed class CountingPool : BufferPoolBase
{
    private readonly ByteBufferPool _pool = new();
    private readonly HashSet<byte[]> _out = new(ReferenceEqualityComparer.Instance);

    public int Outstanding
    {
        get
        {
            lock (_out)
            {
                return _out.Count;
            }
        }
    }

    public override byte[] Get(int minLen)
    {
        var buffer = _pool.Get(minLen);
        lock (_out)
        {
            Assert.True(_out.Add(buffer));
        }

        return buffer;
    }

    public override void Put(byte[] buffer)
    {
        lock (_out)
        {
            Assert.True(_out.Remove(buffer), "A buffer came back that was not out.");
        }

        _pool.Put(buffer);
    }
}

internal sealed class Recorder : SmartReceiverBase
{
    public List<string> Events { get; } = [];

    public override void OnConnect(IPEndPoint endPoint) => Events.Add("connect");

    public override void OnDisconnect(IPEndPoint endPoint, DisconnectReason reason) => Events.Add(reason.ToString());
}

/// <summary>A server and clients on a simulated network, all in step.</summary>
internal sealed class Fixture
{
    public const int Port = 2000;
    public const int Step = 15;

    private readonly List<SmartSock> _socks = [];

    public Fixture(LineConditions line = default, int seed = 1, int firstTick = 0)
    {
        Network = new SimulatedNetwork(seed) { Line = line, FirstTick = firstTick };
        Server = new SmartSock(Pool, Network.CreateSock(Pool), ServerEvents);
        Server.Listen(Port);
        _socks.Add(Server);
    }

    public CountingPool Pool { get; } = new();

    public SimulatedNetwork Network { get; }

    public Recorder ServerEvents { get; } = new();

    public SmartSock Server { get; }

    public List<(SmartSock Sock, byte[] Message, bool InOrder, IPEndPoint From)> Received { get; } = [];

    /// <param name="port">One that somebody else had before, or 0 for a new one.</param>
    public SmartSock AddClient(Recorder? events = null, int port = 0)
    {
        var sock = Network.CreateSock(Pool);
        if (port != 0) sock.Listen(port);
        var client = new SmartSock(Pool, sock, events);
        client.Connect(IPAddress.Loopback, Port);
        _socks.Add(client);
        return client;
    }

    public SmartSock Connected(Recorder? events = null)
    {
        var client = AddClient(events);
        Run(() => client.State == VelocketState.Connected);
        return client;
    }

    /// <summary>Somebody who sends whatever he likes.</summary>
    public SimulatedSock AddStranger(IPAddress? address = null)
    {
        var stranger = Network.CreateSock(Pool, address: address);
        stranger.Connect(IPAddress.Loopback, Port);
        return stranger;
    }

    /// <summary>Lets time pass until something is so; fails when it takes longer than a minute.</summary>
    public void Run(Func<bool> until)
    {
        for (var elapsed = 0; !until(); elapsed += Step)
        {
            Assert.True(elapsed < 60000, "It did not happen within a minute.");
            Run(Step);
        }
    }

    public void Run(int milliseconds)
    {
        for (var end = Network.Now + milliseconds; Network.Now < end;)
        {
            Network.Advance(Math.Min(Step, end - Network.Now));
            Pump();
        }
    }

    public void Pump()
    {
        var packet = default(ReceivedSmartPacket);
        foreach (var sock in _socks)
        {
            while (sock.Receive(ref packet))
            {
                var message = packet.Buffer.AsSpan(packet.Offset, packet.Length).ToArray();
                Received.Add((sock, message, packet.InOrder, packet.EndPoint));
                Pool.Put(packet.Buffer);
            }

            sock.Tick();
        }
    }

    public static byte[] Message(int length, int seed)
    {
        var message = new byte[length];
        new Random(seed).NextBytes(message);
        return message;
    }
}
