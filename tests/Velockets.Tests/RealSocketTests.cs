using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using Velockets.DebugTools;
using Velockets.Ping;
using Velockets.Testing;

namespace Velockets.Tests;

/// <summary>The same over the system's own sockets.</summary>
public class RealSocketTests
{
    private readonly CountingPool _pool = new();

    public static TheoryData<AddressFamily, bool> Sockets => new()
    {
        { AddressFamily.InterNetwork, false },
        { AddressFamily.InterNetwork, LinuxDatagrams.IsSupported },
        { AddressFamily.InterNetworkV6, false },
        { AddressFamily.InterNetworkV6, LinuxDatagrams.IsSupported },
    };

    [Theory]
    [MemberData(nameof(Sockets))]
    public void AServerOnItsOwnThreadOutlivesJunkAndTheLossOfItsSocket(AddressFamily family, bool manyPerCall)
    {
        var loopback = family == AddressFamily.InterNetwork ? IPAddress.Loopback : IPAddress.IPv6Loopback;
        var events = new Recorder();
        var raw = new BareSock(_pool, family, new LoggerStub(), manyPerCall);
        var server = new ThreadSmartSock(_pool, raw, events);
        server.Listen(0);
        var port = server.LocalEndPoint!.Port;

        using var junk = new UdpClient(family);
        junk.Connect(loopback, port);
        for (var i = 0; i < 200; i++)
        {
            junk.Send([]);
            junk.Send(new byte[1400]);
            junk.Send([5, 0, 8]);
        }

        var client = new SmartSock(_pool, new BareSock(_pool, family, new LoggerStub(), manyPerCall));
        client.Connect(loopback, port);
        var sent = new[] { Fixture.Message(40000, 1), Fixture.Message(30, 2), Fixture.Message(1100, 3) };
        Until(client, server, () => client.State == VelocketState.Connected);
        foreach (var message in sent) client.Send(message, 0, message.Length, reliable: true);

        var received = Until(client, server, sent.Length);
        Assert.Equal(sent, received.Select(got => got.Message).OrderBy(message => Array.FindIndex(sent, message.SequenceEqual)));

        foreach (var (_, from) in received)
        {
            var answer = _pool.Get(40000);
            server.Send(from, answer, 0, 40000, reliable: true, putBufferToPool: true);
        }

        Assert.All(Until(client, server, sent.Length), got => Assert.Equal(40000, got.Message.Length));
        Assert.Equal(["connect"], events.Events);

        raw.SysSock!.Dispose();
        client.Send(sent[1], 0, sent[1].Length, reliable: true);
        Assert.Equal(sent[1], Assert.Single(Until(client, server, 1)).Message);

        client.Close();
        server.Close();
        server.Tick();
        Assert.Equal(["connect", "SocketClose"], events.Events);
        Assert.Equal(0, _pool.Outstanding);

        // The port is free for the next server at once.
        new BareSock(_pool, family, new LoggerStub()).Listen(port);
    }

    /// <summary>The system would answer from the one that it likes best, and nobody listens to that.</summary>
    [Fact]
    public void AServerAnswersFromWhicheverOfItsAddressesWasWrittenTo()
    {
        Assert.SkipUnless(LinuxDatagrams.IsSupported, "Elsewhere the system chooses.");
        var server = new ThreadSmartSock(_pool, new BareSock(_pool, AddressFamily.InterNetwork, new LoggerStub()), new Recorder());
        server.Listen(0);
        var client = new SmartSock(_pool, new BareSock(_pool, AddressFamily.InterNetwork, new LoggerStub()));
        client.Connect(IPAddress.Parse("127.0.0.2"), server.LocalEndPoint!.Port);
        Until(client, server, () => client.State == VelocketState.Connected);

        var question = Fixture.Message(30, 1);
        client.Send(question, 0, question.Length, reliable: true);
        var from = Assert.Single(Until(client, server, 1)).From;
        foreach (var length in new[] { 10, 40000 })
        {
            server.Send(from, _pool.Get(length), 0, length, reliable: true, putBufferToPool: true);
            Assert.Equal(length, Assert.Single(Until(client, server, 1)).Message.Length);
        }

        client.Close();
        server.Close();
    }

    [Fact]
    public void EachKindOfSocketExchangesDatagramsAndCloses()
    {
        foreach (var create in new Func<SockBase>[]
        {
            () => new BareSock(_pool, AddressFamily.InterNetwork, new LoggerStub()),
            () => new BareSock(_pool, AddressFamily.InterNetwork, new LoggerStub(), manyPerCall: false),
            () => new AsyncSock(_pool, AddressFamily.InterNetwork),
            () => new ThreadSock(_pool, AddressFamily.InterNetwork, new LoggerStub()),
        })
        {
            var listener = create();
            var sender = create();
            listener.Listen(0);
            sender.Connect(IPAddress.Loopback, listener.LocalEndPoint!.Port);
            sender.Send([1, 2, 3], 0, 3, putBufferToPool: false);
            var request = Wait(listener);
            Assert.Equal([1, 2, 3], request.Buffer[..request.Length]);
            _pool.Put(request.Buffer);

            // The system refuses the first one, which is lost. That says nothing about the socket, nor about others who play.
            PacketToSend To(IPEndPoint peer) => new(peer, new byte[SockBase.MTU], 0, SockBase.MTU, PutBufferToPool: false);
            Assert.Equal(2, listener.Send([To(new(IPAddress.Broadcast, 9)), To(request.EndPoint)], out var error));
            Assert.Null(error);
            var answer = Wait(sender);
            Assert.Equal(SockBase.MTU, answer.Length);
            _pool.Put(answer.Buffer);

            var tooLong = Assert.Throws<ArgumentOutOfRangeException>(
                () => sender.Send(sender.RemoteEndPoint!, new byte[1201], 0, 1201, putBufferToPool: true));
            Assert.StartsWith("Length should be less then MTU (1200)", tooLong.Message);

            listener.Close();
            sender.Close();
        }

        Assert.Equal(0, _pool.Outstanding);
    }

    [Fact]
    public void ARegionIsMeasuredByItsEchoAndOneOutOfReachIsNot()
    {
        using var echo = new EchoServer(_pool, new BareSock(_pool, AddressFamily.InterNetwork, new LoggerStub()));
        var reports = new ConcurrentQueue<PingMeasurement>();
        var pings = new ConcurrentDictionary<string, long>();
        var client = new PingClient(_pool, () => Environment.TickCount64, isProduction: true, reports.Enqueue)
        {
            ServerPort = echo.Listen(0),
        };
        client.Init(pings,
            [new("prod", "near", "127.0.0.1"), new("dev", "lab", "127.0.0.1"), new("", "gone", "no host"),
                new("", "barred", "255.255.255.255")]);
        client.PingRegions();
        Waiting.Until(() => reports.Count == 2, echo.Update);
        Assert.Equal([("barred", PingClient.NoAnswer), ("near", pings["near"])],
            reports.Select(report => (report.Region, report.Ping)).Order());
        Assert.InRange(pings["near"], 0, 5000);
        Assert.Equal(PingClient.NoAnswer, pings["gone"]);
        Assert.False(pings.ContainsKey("lab"));
    }

    private static ReceivedPacket Wait(SockBase sock)
    {
        var packet = default(ReceivedPacket);
        Waiting.Until(() => sock.Receive(ref packet));
        return packet;
    }

    private List<(byte[] Message, IPEndPoint From)> Until(SmartSock client, ThreadSmartSock server, int count)
    {
        var received = new List<(byte[], IPEndPoint)>();
        Until(client, server, () => received.Count == count, received);
        return received;
    }

    private void Until(
        SmartSock client, ThreadSmartSock server, Func<bool> done, List<(byte[], IPEndPoint)>? received = null,
        [CallerArgumentExpression(nameof(done))] string awaited = "")
    {
        var packet = default(ReceivedSmartPacket);
        Waiting.Until(done, Serve, awaited);

        void Serve()
        {
            server.Tick();
            while (server.Receive(ref packet) || client.Receive(ref packet))
            {
                received?.Add((packet.Buffer.AsSpan(packet.Offset, packet.Length).ToArray(), packet.EndPoint));
                _pool.Put(packet.Buffer);
            }

            client.Tick();
        }
    }
}
