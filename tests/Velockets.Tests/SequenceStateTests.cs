using System.Net;
using Velockets.Pools;

namespace Velockets.Tests;

public class SequenceStateTests
{
    [Theory]
    [InlineData(100, 101, true)]
    [InlineData(100, 32100, true)]
    [InlineData(100, 100, false)]
    [InlineData(100, 99, false)]
    [InlineData(100, 32101, false)]
    [InlineData(65500, 10, true)]
    public void OrderFollowsTheWrappingCounter(int last, int next, bool inOrder)
    {
        var state = new SequenceState();
        Assert.True(state.IsInOrder((ushort)next));
        state.RegisterIncoming((ushort)last);
        Assert.Equal(inOrder, state.IsInOrder((ushort)next));
    }

    /// <summary>Against a plain list, with a counter that wraps, gaps, stragglers and leaps.</summary>
    [Fact]
    public void RemembersWhatHasComeInTheLastHalfOfTheCounter()
    {
        var random = new Random(4);
        var numbers = new ReceivedNumbers();
        var come = new Dictionary<ushort, long>();
        var newest = 0L;
        for (var i = 0; i < 200_000; i++)
        {
            var next = random.Next(10) switch
            {
                0 => Math.Max(0, newest - random.Next(32768)),
                1 when random.Next(100) == 0 => newest + random.Next(32768),
                _ => newest + 1 + random.Next(2),
            };
            newest = Math.Max(newest, next);
            var isKnown = come.TryGetValue((ushort)next, out var before) && before == next;
            Assert.Equal(isKnown, numbers.Contains((ushort)next));
            numbers.Add((ushort)next);
            come[(ushort)next] = next;
        }
    }

    [Fact]
    public void ANumberThatWaitsForItsAcknowledgementIsNotUsedAgain()
    {
        var pool = new ByteBufferPool();
        var state = new SequenceState();
        state.Init(pool, new(), new(), new IPEndPoint(IPAddress.Loopback, 1), 1, 0);
        state.AddNotAcked(pool.Get(100), 100, state.NextSeqNum(), 0);
        for (var i = 1; i < 65536; i++) Assert.Equal(i, state.NextSeqNum());

        Assert.Equal(1, state.NextSeqNum());
    }

    [Theory]
    [InlineData(5, 2_147_483_640, 12)]
    [InlineData(int.MaxValue, int.MinValue, 1)]
    [InlineData(100, 400, 300)]
    public void DistanceInTimeIgnoresDirectionAndWrap(int t1, int t2, int expected)
    {
        Assert.Equal(expected, SmartSock.TimeDelta(t1, t2));
        Assert.Equal(expected, SmartSock.TimeDelta(t2, t1));
    }

    [Fact]
    public void UnacknowledgedDatagramsAreFoundAndResentInOrderHoweverManyThereAre()
    {
        var random = new Random(3);
        var pool = new FakePool();
        var packets = new NotAckedPackets();
        var expected = new LinkedList<(ushort SeqNum, int Sent)>();
        ushort next = 0;
        for (var now = 0; now < 20000; now++)
        {
            if (random.Next(3) > 0)
            {
                packets.Add(new NotAckedPacket { Buffer = new byte[1], Length = 1, SeqNum = next, SendTicks = now });
                expected.AddLast((next++, now));
            }
            else if (expected.Count > 0 && random.Next(2) == 0)
            {
                var acknowledged = random.Next(2) == 0 ? expected.First!.Value : expected.Last!.Value;
                expected.Remove(acknowledged);
                Assert.True(packets.TryRemove(acknowledged.SeqNum, out _));
                Assert.False(packets.TryRemove(acknowledged.SeqNum, out _));
            }
            else if (expected.Count > 0)
            {
                var oldest = expected.First!.Value;
                expected.RemoveFirst();
                expected.AddLast((oldest.SeqNum, now));
                packets.Renew(now);
            }

            Assert.Equal(expected.Count, packets.Count);
            Assert.Equal(expected.Count > 0, packets.TryPeek(out var first));
            if (expected.Count > 0) Assert.Equal(expected.First!.Value, (first.SeqNum, first.SendTicks));
        }

        Assert.True(packets.Count > 1000);
        packets.Clear(pool);
        Assert.False(packets.TryPeek(out _));
    }
}
