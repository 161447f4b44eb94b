/*
 * Checks that watching leaves nothing behind. A ConditionExpression may hold its source property
 * only while somebody watches the condition, and dispatchers and arrays that return to their pools
 * must come out again without earlier content. The first test loads a component with a condition
 * from a template, and the others use the pools directly.
 */
using Client.Testing;
using Engine;
using ReactiveBindings;

namespace Client.Tests.Binding;

public sealed class WatchingTests : IDisposable
{
    private readonly ScreenFixture _fixture = new();

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void AConditionWatchesItsPropertyOnlyWhileItIsWatched()
    {
        // The template names RuleHolder by its type name, which is known only after this assembly
        // has been added, so this comes before loading.
        _fixture.Types.Add(typeof(RuleHolder).Assembly);
        var files = new TextSource
        {
            ["rule.prefab"] = """
                { "components": [{ "type": "ViewModel", "_table": { "level": "Integer" } },
                  { "type": "RuleHolder", "Rule": { "_source": "level", "_condition": { "condition": "Greater", "_int": 3 } } }] }
                """,
        };
        var holder = new ContentLibrary(_fixture.Types, files).Load<SceneObject>("rule.prefab").Instantiate().GetComponent<RuleHolder>()!;
        var (level, told) = (holder.GetComponent<ViewModel>()!.GetInteger("level"), new List<bool>());
        var (first, second) = (holder.Rule.Subscribe(told.Add), holder.Rule.Subscribe(told.Add));
        // 4 is greater than 3, so both watchers hear true. Only the second is left to hear false
        // at 2.
        level.Value = 4;
        first!.Dispose();
        level.Value = 2;
        Assert.Equal([true, true, false], told);

        second!.Dispose();
        // Nobody watches during the change to 4. With the new watcher and the 5, just one more
        // true is added.
        level.Value = 4;
        using (holder.Rule.Subscribe(told.Add)) level.Value = 5;
        Assert.Equal([true, true, false, true], told);

        // Whoever still watched would be named now.
        using var log = EngineLog.Record();
        // Destroying the view model logs the watchers it still has, so an empty log shows that the
        // condition has let go of "level".
        holder.SceneObject.DestroyNow();
        Assert.Empty(log.Lines);
    }

    [Fact]
    public void ADispatcherComesBackFromThePoolWithoutItsPast()
    {
        var (pool, past, told) = (new DispatchersPool(), new Crowd(), 0);
        var dispatcher = pool.Retain();
        dispatcher.SetMonitor(past);
        var token = dispatcher.Subscribe(new AnonymousSubscriber(() => told++));
        dispatcher.Subscribe(new AnonymousSubscriber(() => told++));
        // Released with two watchers still on it. Its monitor hears 0 after the 1 and 2, and
        // nothing from then on.
        pool.Release(dispatcher, null);
        Assert.Same(dispatcher, pool.Retain());

        using var present = dispatcher.Subscribe(new AnonymousSubscriber(() => told += 10));
        // This token is from the dispatcher's former life. Disposing it must not remove the
        // present watcher, so the dispatch adds 10 and neither of the old ones adds 1.
        token.Dispose();
        dispatcher.Dispatch();
        Assert.Equal(10, told);
        Assert.Equal([1, 2, 0], past.Counts);

        // Given back while it tells somebody, it would refuse whoever gets it next.
        dispatcher.Subscribe(new AnonymousSubscriber(() =>
        {
            pool.Release(dispatcher, null);
            pool.Retain().Dispatch();
        }));
        // Passes if nothing is thrown: what the pool hands out during this dispatch must be able
        // to dispatch at once.
        dispatcher.Dispatch();
    }

    [Fact]
    public void ArraysComeBackEmptyAndInTheirOrder()
    {
        var (pool, first, second) = (new ArrayPools<bool>(), new[] { true, true, true }, new bool[3]);
        pool.Release(first);
        pool.Release(second);
        // An array of 3 is not given out for a request of 2; lengths have to match.
        Assert.NotSame(first, pool.Retain(2));
        // The array released first comes back first, with its values set to false again. After
        // both are taken, the pool makes a new one of the wanted length.
        Assert.Same(first, pool.Retain(3));
        Assert.Same(second, pool.Retain(3));
        Assert.Equal(new bool[3], first);
        Assert.Equal(3, pool.Retain(3).Length);
    }

    /// <summary>
    /// Gives the condition a component to live on. The "Rule" entry of the template fills the
    /// field.
    /// </summary>
    public sealed class RuleHolder : Component, IHoldsBindings
    {
        public ConditionExpression Rule = new();
    }

    /// <summary>
    /// Writes down each number of subscribers that the dispatcher reports.
    /// </summary>
    private sealed class Crowd : IDispatcherMonitor
    {
        public List<int> Counts { get; } = [];

        public void OnUpdated(int subscribersCount) => Counts.Add(subscribersCount);
    }
}
