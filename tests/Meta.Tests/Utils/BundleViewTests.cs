/*
 * Checks the typed views over a bundle, a counter and a numbered collection, by writing through
 * the view and reading the bundle, or the other way round.
 */
namespace Tharn.Meta.Tests;

public sealed class BundleViewTests
{
    private readonly BundleUnion _live = new(new DetachedMutableBundle());

    [Fact]
    public void ACounterCountsFromItsDefaultAndASnapshotRefuses()
    {
        var counter = new IntProperty(_live, "views");
        // Nothing is stored yet, so counting starts at 0, and Inc returns the new value: 2, then
        // 4.
        Assert.Equal((2, 4), (counter.Inc(2), counter.Inc(2)));

        // Taken before Set(9), so the snapshot must still say 4.
        var stored = new IntProperty(new BundleUnion(_live.ToReadonly()), "views");
        counter.Set(9);
        Assert.Equal("Can't mutate readonly bundle.", Assert.Throws<NexarchException>(() => stored.Set(1)).Message);
        Assert.Equal(4, stored.Get());
    }

    [Fact]
    public void ACollectionCountsGapsAndCleansOnlyItself()
    {
        var won = new BundleCollection(_live, "achievement");
        foreach (BundlePath path in new BundlePath[] { "achievement/0/type", "achievement/2/type", "achievement/x/type",
            "achievements/7/type", "level" })
        {
            _live[path] = 1;
        }

        // The count is the highest number plus one: 0 and 2 give 3, with an empty group at 1.
        // AddAll therefore appends at 3 and 4.
        Assert.Equal(3, won.Count);
        Assert.Equal([true, false, true], won.Select(group => group.GetOptional("type").IsExists));
        won.AddAll(["a", "b"], (name, group) => group["name"] = name);
        Assert.Equal("b", _live["achievement/4/name"].AsString());

        won.Clean();
        Assert.Equal(["achievement/x/type", "achievements/7/type", "level"], _live.ToDictionary().Keys.Select(path => path.Value).Order());
    }
}
