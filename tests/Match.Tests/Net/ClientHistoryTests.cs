using System.Numerics;
using Engine;
using Tharn.Net;
using Tharn.Sim;
using RuleBook = Tharn.Common.RuleBook;

namespace Match.Tests.Net;

public sealed class ClientHistoryTests
{
    private readonly GameState.GameStatePools _pools = new();
    private readonly NetworkGameStateHistory _history;

    public ClientHistoryTests() => _history = new NetworkGameStateHistory(_pools, 100, 10);

    /// <summary>In every state the creature stands at x = tick, so that a blended one shows where it came from.</summary>
    [Theory]
    [InlineData("10 14", 10, 10, false)]
    [InlineData("10 14", 12, 12, true)]
    [InlineData("10 25", 12, 25, true)]
    [InlineData("20 24", 26, 26, true)]
    [InlineData("20 24", 200, 34, true)]
    [InlineData("24", 26, 24, true)]
    [InlineData("24", 3, 24, true)]
    [InlineData("5000", 5000, 5000, false)]
    [InlineData("10 11 131", 11, 131, true)]
    public void AMissingStateIsReplacedByTheBestGuess(string received, int tick, float expected, bool packetLost)
    {
        foreach (var time in received.Split(' ')) _history.PushNewState(StateOf(int.Parse(time)));
        var copy = new GameState(_pools);
        _history.CopyState(copy, tick, out var isLost);
        Assert.Equal(expected, copy.WorldState.CTransform[2]!.Position.X, 3);
        Assert.Equal(packetLost, isLost);
    }

    [Fact]
    public void WithoutAnyStateNothingIsCopied()
    {
        using var log = EngineLog.Record();
        var copy = StateOf(3);
        _history.CopyState(copy, 7, out var packetLost);
        Assert.True(packetLost);
        Assert.Equal(3, copy.WorldState.CTransform[2]!.Position.X);
        Assert.Equal(["Can't fill the gap. Requested tick 7, Max tick -1, Min tick 0"], log.Errors);
    }

    [Fact]
    public void StatesCirculateAndOldOnesAreRefused()
    {
        var first = StateOf(10);
        Assert.NotSame(first, _history.PushNewState(first));
        Assert.True(_history.TryGetState(10, out var found));
        Assert.Same(first, found);

        Assert.Same(first, _history.PushNewState(StateOf(130)));
        Assert.False(_history.TryGetState(10, out _));
        Assert.False(_history.TryGetState(-1, out _));
        var late = StateOf(29);
        Assert.Same(late, _history.PushNewState(late));
        Assert.Equal(130, _history.LastTick);
    }

    [Fact]
    public void AnOlderRuleBookIsKeptButNotTheLatest()
    {
        var history = new ClientRuleBookHistory();
        foreach (var version in (uint[])[1, 3, 2])
        {
            var book = new RuleBook.TableSet(_pools.RuleBook);
            book.CreateEntity(1).AddVersion().Version = version;
            history.Put(book);
        }

        Assert.Equal(3u, history.LatestVersion);
        Assert.Same(history.Get(3), history.LatestRuleBook);
        Assert.Equal(2u, history.Get(2)!.Version[1]!.Version);
    }

    private GameState StateOf(int tick)
    {
        var state = new GameState(_pools) { Time = tick };
        state.WorldState.CreateEntity(2).AddCTransform(new Vector3(tick, 0, 0), Quaternion.Identity);
        return state;
    }
}
