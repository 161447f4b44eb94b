/*
 * Covers the ring that keeps values by tick, the history of game states built on the same idea,
 * and the pools that recycle such histories. A tick's slot is its remainder by the ring's size,
 * and the newest tick decides which older ones still count. PutWithCopy lets a test change and
 * store one state again and again. The pools in _pools are new for each test, so a recycled
 * history can only come from the test itself.
 */
using Tharn.Common.History;
using Tharn.Sim;
using RuleBook = Tharn.Common.RuleBook;

namespace Tharn.Tests.Common;

public class HistoryTests
{
    private readonly GameState.GameStatePools _pools = new();

    [Fact]
    public void ARingForgetsWhatIsOlderThanItsSize()
    {
        var history = new History<int>(100);
        history.Put(1, 250);
        // With 250 as the last tick and 100 slots, the oldest tick held is 250 - 100 + 1 = 151. So
        // 150 is dropped, though it shares slot 50 with 250, while 151 goes into slot 51. Get(51)
        // also reads slot 51 and returns 3, as Get doesn't compare ages.
        history.Put(2, 150);
        history.Put(3, 151);
        history.Put(4, -1);

        Assert.Equal((250, 151), (history.LastTick, history.MinLeftElementIndex));
        Assert.Equal((1, 3, 3), (history.Get(250), history.Get(151), history.Get(51)));
        Assert.Equal([51, 50], history.Index().Where(entry => entry.Item != 0).Select(entry => entry.Index).OrderDescending());
        Assert.Throws<ArgumentOutOfRangeException>(() => history.Get(-1));
        Assert.Throws<ArgumentException>(() => new History<int>(0));
    }

    [Fact]
    public void StatesAreFoundByTheirTickWhileTheyAreHeld()
    {
        var history = new GameStateHistory(_pools, 100);
        var state = new GameState(_pools);
        state.WorldState.CreateEntity(1).AddMatch();
        // Puts ticks 2 to 150 without 60 and 61, so that the searches have a gap to step over:
        // forward from 60 to 62, backward from 61 to 59.
        foreach (var tick in Enumerable.Range(2, 149).Where(tick => tick is not (60 or 61)))
        {
            state.Time = tick;
            state.WorldState.Match[1]!.StateTimeout = tick;
            history.PutWithCopy(state);
        }

        Assert.Equal((150, 51, 100), (history.LastTick, history.MinLeftElementIndex, history.Size));
        Assert.Equal(120, history.GetValidState(120)!.WorldState.Match[1]!.StateTimeout);
        Assert.Equal((null, null, null), (history.GetValidState(40), history.FindPreviousValidState(30), history.FindNextValidState(151)));
        Assert.Equal((62, 59, 150),
            (history.FindNextValidState(60)!.Time, history.FindPreviousValidState(61)!.Time, history.GetLastState().Time));

        history.Clear();
        // Clear empties the states in their slots but keeps their ticks, so 120 is still found,
        // now without entities.
        Assert.Equal((0, 150), (history.GetValidState(120)!.WorldState.EntityCount, history.LastTick));
    }

    [Fact]
    public void AMatchGetsTheHistoryOfAnEndedOneAsIfItWereNew()
    {
        var old = _pools.GetHistory();
        var state = new GameState(_pools) { Time = 7, Random = new MatchRandom(1) };
        state.WorldState.CreateEntity(1).AddMatch();
        old.PutWithCopy(state);
        _pools.Return(old);
        // The second return must not put the history into the pool twice, or two matches would be
        // given the same one.
        _pools.Return(old);

        var history = _pools.GetHistory();
        Assert.Same(old, history);
        Assert.NotSame(old, _pools.GetHistory());
        Assert.Equal((0, null, null), (history.LastTick, history.GetValidState(7), history.FindNextValidState(0)));
        var next = new GameState(_pools) { Time = 7, Random = new MatchRandom(2) };
        history.PutWithCopy(next);
        // The world state is copied, but the random generator is shared by reference.
        Assert.Same(next.Random, history.GetValidState(7)!.Random);
    }

    [Fact]
    public void ANewRuleBookReachesEveryState()
    {
        var history = new GameStateHistory(_pools, 3);
        var rules = new RuleBook.TableSet(_pools.RuleBook);
        rules.CreateEntity(1).AddVersion().Version = 4;

        history.UpdateRulebook(rules);

        Assert.Equal(4u, history.RuleBookVersion);
        Assert.All([0, 1, 2], tick => Assert.Same(rules, history.Get(tick).RuleBook));
    }
}
