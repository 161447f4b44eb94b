using System.Net;
using Velockets.Testing;

namespace Velockets.Tests;

public class SmartSockTests
{
    [Fact]
    public void AClientConnectsOnABadLineAndBothSidesHearOfItOnce()
    {
        var fixture = new Fixture(new LineConditions { Delay = 400, Jitter = 100, Loss = 0.3, Doubling = 0.3 });
        var events = new Recorder();
        var client = fixture.Connected(events);
        client.Send([1], 0, 1, reliable: true);
        fixture.Run(5000);

        Assert.Equal(["connect"], events.Events);
        Assert.Equal(["connect"], fixture.ServerEvents.Events);
        Assert.Single(fixture.Received);
    }

    [Fact]
    public void AConnectionThatNobodyAnswersEndsAfterTenSeconds()
    {
        var network = new SimulatedNetwork();
        var events = new Recorder();
        var pool = new CountingPool();
        var client = new SmartSock(pool, network.CreateSock(pool), events);
        client.Connect(IPAddress.Loopback, 1);
        for (var i = 0; i < 100; i++)
        {
            network.Advance(100);
            client.Tick();
        }

        Assert.Equal(VelocketState.Connecting, client.State);
        Assert.Equal(34, network.SentCount);

        network.Advance(1);
        client.Tick();
        Assert.Equal(VelocketState.NotConnected, client.State);
        Assert.Equal(["Timeout"], events.Events);

        network.Advance(1000);
        client.Tick();
        Assert.Equal(34, network.SentCount);
    }

    /// <summary>40000 bytes are 37 fragments, of which every fifth is lost, in both directions.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void LargeReliableMessagesArriveWholeAndOnceOnABadLine(int seed)
    {
        var fixture = new Fixture(new LineConditions { Delay = 40, Jitter = 60, Loss = 0.2, Doubling = 0.2 }, seed);
        var client = fixture.Connected();
        var sent = Enumerable.Range(0, 40).Select(i => Fixture.Message(40000, i)).ToArray();
        var server = fixture.Server;
        client.Send([7], 0, 1, reliable: true);
        fixture.Run(() => fixture.Received.Count > 0);
        var clientEndPoint = fixture.Received[0].From;
        fixture.Received.Clear();

        for (var i = 0; i < sent.Length; i++)
        {
            var (from, to) = i % 2 == 0 ? (client, fixture.Server.RemoteEndPoint!) : (server, clientEndPoint);
            from.Send(from == client ? client.RemoteEndPoint! : to, sent[i], 0, sent[i].Length, reliable: true);
            fixture.Run(250);
        }

        fixture.Run(30000);
        Assert.True(fixture.Network.LostCount > 300 && fixture.Network.DoubledCount > 300);
        Assert.Equal(sent.Length, fixture.Received.Count);
        Assert.All(sent, message => Assert.Single(fixture.Received, got => got.InOrder && got.Message.AsSpan().SequenceEqual(message)));

        fixture.Run(11000);
        Assert.Equal(0, fixture.Pool.Outstanding);
    }

    /// <summary>What is sent again, for an acknowledgement was lost, comes hundreds of datagrams after the first.</summary>
    [Fact]
    public void AStreamOfSmallReliableMessagesArrivesOnceOnABadLine()
    {
        const int PerStep = 100;
        var fixture = new Fixture(new LineConditions { Delay = 10, Loss = 0.05 });
        var client = fixture.Connected();
        for (var i = 0; i < 100 * PerStep; i++)
        {
            client.Send(BitConverter.GetBytes(i), 0, sizeof(int), reliable: true);
            if (i % PerStep == 0) fixture.Run(Fixture.Step);
        }

        fixture.Run(5000);
        Assert.Equal(Enumerable.Range(0, 100 * PerStep),
            fixture.Received.Select(received => BitConverter.ToInt32(received.Message)).Order());
    }

    [Fact]
    public void SmallMessagesSayWhetherANewerOneWasThereBefore()
    {
        var fixture = new Fixture(new LineConditions { Delay = 10, Jitter = 50 });
        var client = fixture.Connected();
        for (byte i = 0; i < 200; i++)
        {
            client.Send([i], 0, 1, reliable: false);
            fixture.Run(5);
        }

        fixture.Run(100);
        Assert.Equal(200, fixture.Received.Count);
        Assert.Contains(fixture.Received, got => !got.InOrder);
        var last = -1;
        foreach (var (_, message, inOrder, _) in fixture.Received)
        {
            Assert.Equal(message[0] > last, inOrder);
            last = message[0];
        }
    }

    [Theory]
    [InlineData(1100, 1)]
    [InlineData(1101, 2)]
    [InlineData(SmartSock.MaxMessageLength, 64)]
    public void AMessageTakesAsManyDatagramsAsItsLengthNeeds(int length, int datagrams)
    {
        var fixture = new Fixture();
        var client = fixture.Connected();
        var before = fixture.Network.SentCount;
        client.Send(new byte[length], 0, length, reliable: false);
        Assert.Equal(datagrams, fixture.Network.SentCount - before);
        fixture.Pump();
        Assert.Equal(length, Assert.Single(fixture.Received).Message.Length);
    }

    [Fact]
    public void MessagesThatNoPeerTakesAreRefused()
    {
        var client = new Fixture().Connected();
        Assert.Throws<ArgumentOutOfRangeException>(
            () => client.Send(new byte[80000], 0, SmartSock.MaxMessageLength + 1, reliable: true));
    }

    [Fact]
    public void AReliableMessageIsSentAgainAfterTwoSecondsUntilItIsAcknowledged()
    {
        var fixture = new Fixture();
        var client = fixture.Connected();
        fixture.Network.Line = new LineConditions { Loss = 1 };
        client.Send([1], 0, 1, reliable: true);
        client.Send([2], 0, 1, reliable: false);

        fixture.Run(2000);
        Assert.Equal(2, fixture.Network.LostCount);
        fixture.Run(1);
        Assert.Equal(3, fixture.Network.LostCount);

        fixture.Network.Line = default;
        fixture.Run(10000);
        Assert.Equal([1], Assert.Single(fixture.Received).Message);
        Assert.Equal(0, fixture.Pool.Outstanding);
    }

    [Fact]
    public void ALargeMessageOnABadLineTakesWellUnderTheTimeOutForEachLoss()
    {
        var fixture = new Fixture(new LineConditions { Delay = 40, Jitter = 10, Loss = 0.2 });
        var client = fixture.Connected();
        var start = fixture.Network.Now;
        for (var i = 1; i <= 20; i++)
        {
            client.Send(new byte[40000], 0, 40000, reliable: true);
            fixture.Run(() => fixture.Received.Count == i);
        }

        Assert.InRange((fixture.Network.Now - start) / 20, 100, 1500);
    }

    /// <summary>Now and then the line loses a datagram five times in a row.</summary>
    [Fact]
    public void ADatagramThatIsLostAgainAndAgainHoldsUpNoOther()
    {
        var fixture = new Fixture(new LineConditions { Delay = 25, Loss = 0.25 });
        var client = fixture.Connected();
        var late = new List<int>();
        for (var i = 0; i < 6000; i++)
        {
            client.Send(BitConverter.GetBytes(fixture.Network.Now), 0, sizeof(int), reliable: true);
            fixture.Run(50);
            late.AddRange(fixture.Received.Select(received => fixture.Network.Now - BitConverter.ToInt32(received.Message)));
            fixture.Received.Clear();
        }

        Assert.InRange(late.Count, 5950, 6000);
        Assert.InRange(late.Max(), 500, 2000);
    }

    /// <summary>Each world state that lost a part is unfinished for ever.</summary>
    [Fact]
    public void UnreliableMessagesThatLostAPartKeepOutNoOther()
    {
        var fixture = new Fixture(new LineConditions { Delay = 25, Loss = 0.1 });
        var client = fixture.Connected();
        for (var i = 0; i < 100; i++)
        {
            client.Send(new byte[2500], 0, 2500, reliable: false);
            fixture.Run(50);
        }

        Assert.InRange(fixture.Received.Count, 60, 90);
        client.Send(new byte[12000], 0, 12000, reliable: true);
        fixture.Run(5000);
        Assert.Equal(12000, fixture.Received[^1].Message.Length);
    }

    [Fact]
    public void AnEmptyReliableMessageIsAcknowledgedButNotDelivered()
    {
        var fixture = new Fixture();
        var client = fixture.Connected();
        client.Send([], 0, 0, reliable: true);
        fixture.Run(100);
        Assert.Empty(fixture.Received);
        Assert.Equal(0, fixture.Pool.Outstanding);
    }

    [Fact]
    public void EachWayToEndASessionIsToldOnce()
    {
        var fixture = new Fixture();
        var leaving = new Recorder();
        var silent = new Recorder();
        var staying = new Recorder();
        SmartSock[] clients = [fixture.Connected(leaving), fixture.Connected(silent), fixture.Connected(staying)];
        foreach (var client in clients) client.Send([1], 0, 1, reliable: false);
        fixture.Pump();

        var (first, second) = (clients[0], clients[1]);
        first.Disconnect();
        var before = fixture.Network.SentCount;
        first.Send([1], 0, 1, reliable: true);
        Assert.Equal(before, fixture.Network.SentCount);
        fixture.Run(1000);
        Assert.Equal(["connect", "InitiatedByPeer"], leaving.Events);
        Assert.Equal(["connect", "connect", "connect", "InitiatedByPeer"], fixture.ServerEvents.Events);

        second.Close();
        Assert.Equal(["connect", "SocketClose"], silent.Events);
        fixture.Server.Close();
        Assert.Equal(["SocketClose", "SocketClose"], fixture.ServerEvents.Events[4..]);

        fixture.Run(10000);
        Assert.Equal(["connect", "Timeout"], staying.Events);
        Assert.Equal(0, fixture.Pool.Outstanding);
    }

    [Fact]
    public void WhoGetsThePortOfAPlayerThatCrashedGetsNoneOfHisMessages()
    {
        var fixture = new Fixture();
        var crashed = fixture.Connected();
        crashed.Send([1], 0, 1, reliable: true);
        fixture.Run(100);
        var address = crashed.LocalEndPoint!;
        crashed.Close();
        fixture.Run(2000);

        var next = fixture.AddClient(port: address.Port);
        fixture.Run(() =>
        {
            if (fixture.ServerEvents.Events.Count == 1) fixture.Server.Send(address, [2], 0, 1, reliable: false);
            return next.State == VelocketState.Connected;
        });
        next.Send([3], 0, 1, reliable: true);
        fixture.Run(100);

        Assert.Equal(["connect", "Timeout", "connect"], fixture.ServerEvents.Events);
        Assert.Equal([(fixture.Server, 1), (fixture.Server, 3)], fixture.Received.Select(static got => (got.Sock, (int)got.Message[0])));
    }

    /// <summary>Whatever the line does to requests, answers, words and goodbyes, and while the clock turns over.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.1)]
    public void WhoComesBackFromTheSamePortAtOnceIsSomebodyNew(double loss)
    {
        const int Visits = 300;
        var line = new LineConditions { Delay = 20, Jitter = 200, Loss = loss, Doubling = 0.5 };
        var fixture = new Fixture(line, firstTick: int.MaxValue - 60_000);
        while (fixture.Received.Count < Visits)
        {
            var visit = fixture.Received.Count;
            var client = fixture.AddClient(port: 3000);
            fixture.Run(() => client.State != VelocketState.Connecting);
            client.Send([1], 0, 1, reliable: true);
            fixture.Run(() => fixture.Received.Count > visit || client.State == VelocketState.NotConnected);
            client.Disconnect();
            client.Close();
        }

        // Ids are short: once in two hundred times two of these visits get the same one.
        Assert.InRange(fixture.ServerEvents.Events.Count(static what => what == "connect"), Visits, Visits + 1);
    }

    [Fact]
    public void ASessionIdWaitsForAsLongAsTheClient()
    {
        for (var before = 0; before < 20000; before += 1000)
        {
            var fixture = new Fixture(firstTick: int.MaxValue - before);
            var client = fixture.Connected();
            fixture.Run(9900);
            client.Send([1], 0, 1, reliable: false);
            fixture.Pump();
            Assert.Single(fixture.Received);
        }
    }

    [Fact]
    public void ASessionIdIsForOneAddressAndNotForEver()
    {
        var fixture = new Fixture();
        var stranger = fixture.AddStranger();
        stranger.Send([5, 0, 8, 0, 0], 0, 5, putBufferToPool: false);
        fixture.Pump();
        var answer = default(ReceivedPacket);
        Assert.True(stranger.Receive(ref answer));
        byte[] word = [5, 0, 0, answer.Buffer[3], answer.Buffer[4]];

        fixture.AddStranger().Send(word, 0, 5, putBufferToPool: false);
        fixture.Run(40000);
        stranger.Send(word, 0, 5, putBufferToPool: false);
        fixture.Pump();
        Assert.Empty(fixture.ServerEvents.Events);
    }

    [Fact]
    public void APeerThatTakesButNeverAcknowledgesIsDroppedBeforeItFillsTheMemory()
    {
        var fixture = new Fixture();
        var client = fixture.Connected();
        fixture.Network.Line = new LineConditions { Loss = 1 };
        for (var i = 0; i < 40000; i++) client.Send([1], 0, 1, reliable: true);

        Assert.Equal(VelocketState.NotConnected, client.State);
        Assert.Equal(0, fixture.Pool.Outstanding);
    }
}
