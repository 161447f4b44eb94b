using System.Buffers.Binary;
using System.Net;
using Velockets.Pools;
using Velockets.Testing;

namespace Velockets.Tests;

/// <summary>Nobody who can reach the port may stop the server or get at the sessions of others. Alone, since it measures memory.</summary>
[CollectionDefinition(nameof(HostileInputTests), DisableParallelization = true)]
[Collection(nameof(HostileInputTests))]
public class HostileInputTests
{
    [Fact]
    public void AMillionWorthlessDatagramsLeaveTheServerAsItWas()
    {
        var pool = new ByteBufferPool();
        var network = new SimulatedNetwork();
        var server = new ThreadSmartSock(pool, network.CreateSock(pool));
        server.Listen(2000);
        var player = new SmartSock(pool, network.CreateSock(pool));
        player.Connect(IPAddress.Loopback, 2000);

        var random = new Random(5);
        var strangers = new SimulatedSock[300];
        var sessions = new ushort[strangers.Length];
        var last = new byte[strangers.Length][];
        var packet = default(ReceivedPacket);
        var message = default(ReceivedSmartPacket);
        var fromPlayer = 0;
        long flat = 0;

        for (var i = 0; i < 1_000_000; i++)
        {
            var who = random.Next(strangers.Length);
            if (strangers[who] == null || random.Next(5000) == 0)
            {
                strangers[who]?.Close();
                strangers[who] = network.CreateSock(pool);
                strangers[who].Connect(IPAddress.Loopback, 2000);
                sessions[who] = 0;
                last[who] = [5, 0, 8, 0, 0];
            }

            var datagram = Worthless(random, sessions[who], last[who]);
            last[who] = datagram;
            strangers[who].Send(datagram, 0, datagram.Length, putBufferToPool: false);

            if (i % 200 == 0)
            {
                network.Advance(10);
                player.Send([1, 2, 3], 0, 3, reliable: false);
                player.Tick();
                server.Tick();
                while (server.Receive(ref message))
                {
                    if (message.EndPoint.Equals(player.LocalEndPoint))
                    {
                        fromPlayer++;
                        server.Send(message.EndPoint, [9], 0, 1, reliable: true, putBufferToPool: false);
                    }

                    pool.Put(message.Buffer);
                }

                while (player.Receive(ref message)) pool.Put(message.Buffer);

                for (var k = 0; k < strangers.Length; k++)
                {
                    while (strangers[k]?.Receive(ref packet) == true)
                    {
                        sessions[k] = BinaryPrimitives.ReadUInt16LittleEndian(packet.Buffer.AsSpan(3));
                        pool.Put(packet.Buffer);
                    }
                }
            }

            if (i == 300_000) flat = GC.GetTotalMemory(forceFullCollection: true);
        }

        Assert.InRange(fromPlayer, 4990, 5000);
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true), 0, flat + (20 << 20));

        var late = new SmartSock(pool, network.CreateSock(pool));
        late.Connect(IPAddress.Loopback, 2000);
        server.Tick();
        late.Receive(ref message);
        Assert.Equal(VelocketState.Connected, late.State);
    }

    [Fact]
    public void GoodbyesForAllSessionIdsEndNoSession()
    {
        var fixture = new Fixture();
        var player = fixture.Connected();
        player.Send([1], 0, 1, reliable: true);
        fixture.Pump();
        for (var id = 1; id <= ushort.MaxValue; id++)
        {
            player.SubSock.Send([5, 0, PacketHeader.Disconnect, (byte)id, (byte)(id >> 8)], 0, 5, putBufferToPool: false);
            if (id % 1000 == 0) fixture.Pump();
        }

        fixture.Run(100);
        Assert.Equal(["connect"], fixture.ServerEvents.Events);
        player.Send([2], 0, 1, reliable: true);
        fixture.Run(() => fixture.Received.Count == 2);
    }

    /// <summary>Noise, headers that lie, pieces and repetitions of what was sent before; half of it under a valid session.</summary>
    private static byte[] Worthless(Random random, ushort session, byte[] last)
    {
        switch (random.Next(6))
        {
            case 0:
                return last;
            case 1:
                return last[..random.Next(1, last.Length + 1)];
            case 2:
                return [5, 0, 8, 0, 0];
            default:
                var datagram = new byte[random.Next(10) == 0 ? random.Next(1, 1201) : random.Next(1, 40)];
                random.NextBytes(datagram);
                if (datagram.Length >= 5)
                {
                    BinaryPrimitives.WriteUInt16LittleEndian(datagram, (ushort)datagram.Length);
                    datagram[2] &= 0x3F;
                    BinaryPrimitives.WriteUInt16LittleEndian(datagram.AsSpan(3), session);
                }

                return datagram;
        }
    }

    [Theory]
    [InlineData("05 00 20 00 00")]
    [InlineData("05 00 28 00 00")]
    [InlineData("08 00 01 00 00 09 00 FF")]
    [InlineData("05 00 20 01 00")]
    public void ADatagramWithoutTheSessionIdDoesNothingToASession(string hex)
    {
        var fixture = new Fixture();
        var client = fixture.Connected();
        client.Send([1], 0, 1, reliable: false);
        fixture.Run(20);

        // The client's own socket stands for somebody who forges its address.
        var forged = Convert.FromHexString(hex.Replace(" ", ""));
        client.SubSock.Send(forged, 0, forged.Length, putBufferToPool: false);
        fixture.Run(20);

        Assert.Single(fixture.Received);
        Assert.Equal(["connect"], fixture.ServerEvents.Events);
        Assert.Equal(VelocketState.Connected, client.State);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(65, 0)]
    [InlineData(3, 3)]
    [InlineData(65535, 65534)]
    public void FragmentsWithImpossibleNumbersAreNotKept(int count, int number)
    {
        var fixture = new Fixture();
        var stranger = new Stranger(fixture);
        stranger.SendFragment(1, count, number);
        fixture.Pump();
        Assert.Empty(fixture.Received);
        Assert.Equal(0, fixture.Pool.Outstanding);
    }

    [Fact]
    public void AFragmentThatContradictsTheOthersDoesNotSpoilTheirMessage()
    {
        var fixture = new Fixture();
        var player = new Stranger(fixture);
        player.SendFragment(7, 2, 1);
        for (var number = 0; number < 3; number++) player.SendFragment(7, 3, number);
        fixture.Pump();
        Assert.Equal(3, Assert.Single(fixture.Received).Message.Length);
    }

    [Fact]
    public void UnfinishedMessagesOfManyStrangersLeaveRoomForAPlayer()
    {
        var fixture = new Fixture();
        var strangers = Enumerable.Range(0, 60).Select(_ => new Stranger(fixture)).ToArray();
        for (var id = 0; id < 20; id++)
        {
            foreach (var stranger in strangers)
            {
                for (var number = 0; number < 60; number++) stranger.SendFragment(id, 64, number);
            }

            fixture.Pump();
        }

        Assert.InRange(fixture.Pool.Outstanding, 1, 17000);
        var client = fixture.Connected();
        client.Send(new byte[40000], 0, 40000, reliable: true);
        fixture.Run(100);
        Assert.Equal(40000, Assert.Single(fixture.Received).Message.Length);
    }

    /// <summary>He seems to have lost all that was sent before, and gets it again.</summary>
    [Fact]
    public void WhoConfirmsOnlyTheNewestDoesNotKeepTheServerBusyForEver()
    {
        var fixture = new Fixture();
        var stranger = new Stranger(fixture);
        for (var tick = 0; tick < 2000; tick++)
        {
            for (var part = 0; part < 8; part++) fixture.Server.Send(stranger.EndPoint, [1], 0, 1, reliable: true);
            fixture.Run(50);
            stranger.ConfirmNewest();
        }

        Assert.InRange(fixture.Network.SentCount, 2000, 200_000);
        Assert.Equal(0, fixture.Server.PeerCount);
    }

    /// <summary>However slow their lines are: others ask for sessions between the server's answer and their first words.</summary>
    /// <param name="addresses">So many do the others come from, or seem to.</param>
    [Theory]
    [InlineData(1)]
    [InlineData(16000)]
    public void RequestsOfOthersDoNotPushOutFriendsWhoHaveJustCome(int addresses)
    {
        var fixture = new Fixture();
        SmartSock[] friends = [fixture.Connected(), fixture.Connected()];
        for (var i = 0; i < 16000; i++)
        {
            var address = new IPAddress([10, 0, (byte)(i % addresses >> 8), (byte)(i % addresses)]);
            fixture.AddStranger(address).Send([5, 0, 8, 0, 0], 0, 5, putBufferToPool: false);
            if (i % 100 == 0) fixture.Pump();
        }

        foreach (var friend in friends) friend.Send([1], 0, 1, reliable: false);
        fixture.Pump();
        Assert.Equal(2, fixture.Received.Count);
        Assert.Equal(2, fixture.Server.PeerCount);
    }

    [Fact]
    public void AFloodWhileTheOwnerLagsDoesNotPushOutWhatOthersSent()
    {
        var pool = new ByteBufferPool();
        var network = new SimulatedNetwork();
        var server = new ThreadSmartSock(pool, network.CreateSock(pool));
        server.Listen(2000);
        var clients = Enumerable.Range(0, 2).Select(_ => new SmartSock(pool, network.CreateSock(pool))).ToArray();
        var message = default(ReceivedSmartPacket);
        foreach (var client in clients)
        {
            client.Connect(IPAddress.Loopback, 2000);
            server.Tick();
            client.Receive(ref message);
        }

        var (player, flooder) = (clients[0], clients[1]);
        for (var i = 0; i < 100_000; i++)
        {
            flooder.Send([1], 0, 1, reliable: false);
            if (i % 1000 == 0)
            {
                player.Send([2], 0, 1, reliable: false);
                server.Tick();
            }
        }

        var fromPlayer = 0;
        while (server.Receive(ref message)) fromPlayer += message.EndPoint.Equals(player.LocalEndPoint) ? 1 : 0;

        Assert.Equal(100, fromPlayer);
    }

    /// <param name="address">Of those who use their session id and then never say a word.</param>
    /// <param name="count">So many addresses has whoever sends them.</param>
    [Theory]
    [InlineData("10.0.0.{0}", 5)]
    [InlineData("2001:db8:7:{0:x}::1", 5000)]
    public void SessionsThatNobodyPlaysInMakeWay(string address, int count)
    {
        var fixture = new Fixture();
        var players = new List<SmartSock>();
        for (var i = 0; i < 15000; i++)
        {
            _ = new Stranger(fixture, IPAddress.Parse(string.Format(null, address, i % count)));
            if (i % 250 != 0) continue;

            players.Add(fixture.Connected());
            players[^1].Send([1], 0, 1, reliable: true);
            fixture.Pump();
            if (i < 5000) fixture.Server.Keep(players[^1].LocalEndPoint!);
        }

        fixture.Received.Clear();
        foreach (var player in players) player.Send([2], 0, 1, reliable: false);
        fixture.Pump();
        Assert.Equal(players.Count, fixture.Received.Count);
    }

    /// <summary>Speaks the protocol by hand, with a session of its own.</summary>
    private sealed class Stranger
    {
        private readonly SimulatedSock _sock;
        private readonly CountingPool _pool;
        private readonly ushort _session;
        private ushort _seqNum;

        public Stranger(Fixture fixture, IPAddress? address = null)
        {
            _pool = fixture.Pool;
            _sock = fixture.AddStranger(address);
            _sock.Send([5, 0, 8, 0, 0], 0, 5, putBufferToPool: false);
            fixture.Pump();
            var answer = default(ReceivedPacket);
            Assert.True(_sock.Receive(ref answer));
            _session = BinaryPrimitives.ReadUInt16LittleEndian(answer.Buffer.AsSpan(3));
            fixture.Pool.Put(answer.Buffer);

            _sock.Send([5, 0, 0, (byte)_session, (byte)(_session >> 8)], 0, 5, putBufferToPool: false);
            fixture.Pump();
        }

        public IPEndPoint EndPoint => _sock.LocalEndPoint!;

        public void ConfirmNewest()
        {
            int? newest = null;
            var packet = default(ReceivedPacket);
            while (_sock.Receive(ref packet))
            {
                var received = new PacketHeader();
                received.Init(packet.Buffer, packet.Offset, packet.Length);
                newest = Math.Max(newest ?? 0, received.SeqNum);
                _pool.Put(packet.Buffer);
            }

            if (newest is not { } number) return;
            var header = new PacketHeader();
            header.SetSessionId(_session);
            header.AddAcks([(ushort)number]);
            Send(header, 0);
        }

        public void SendFragment(int id, int count, int number)
        {
            var header = new PacketHeader();
            header.SetSessionId(_session);
            header.SetSeqNum(_seqNum++);
            header.SetFrag((ushort)id, (ushort)number, (ushort)count);
            Send(header, 1);
        }

        private void Send(PacketHeader header, int payload)
        {
            header.Length = (ushort)(header.HeaderLength + payload);
            var datagram = new byte[header.Length];
            header.WriteTo(datagram, 0);
            _sock.Send(datagram, 0, datagram.Length, putBufferToPool: false);
        }
    }
}
