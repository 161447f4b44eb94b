/*
 * Pins how CollectionUpdater keeps one view per entity in step with a table of ids. Process wraps
 * the ids, which the tests give in ascending order, in a new table and runs one pass. Implementer
 * supplies that table, writes down the calls it gets and answers them from Hidden and Refused,
 * which the tests change between passes. Calls is therefore the record of what a pass did and in
 * which order, and is cleared before the pass that matters.
 */
using Client.View;
using Common.ECS;
using Engine;

namespace Client.Tests.View;

public class CollectionUpdaterTests
{
    private readonly Implementer _implementer = new();
    private readonly CollectionUpdater<string> _updater = new(10);

    [Fact]
    public void OnePassCreatesUpdatesAndDisposesInTheOrderOfIds()
    {
        Process(1, 5, 9);
        _implementer.Calls.Clear();

        Process(3, 5, 8);

        // Views for 1, 5 and 9 meet the ids 3, 5 and 8, and both rows are walked together. 1 is
        // gone before 3 comes up; 3 and 8 are new, so they are asked about twice, created and
        // updated in the same pass; 5 stays and is asked about once; 9 is left over and goes last.
        Assert.Equal(
            ["Dispose 1", "Has 3", "Has 3", "Factory 3", "Update 3", "Has 5", "Update 5", "Has 8", "Has 8", "Factory 8", "Update 8",
                "Dispose 9"],
            _implementer.Calls);
    }

    [Fact]
    public void AnEntityThatIsToBeSeenNoMoreLosesItsViewInTheSamePass()
    {
        Process(3, 5, 8);
        // The id stays in the table; only HasEntityWithId now says no, and that alone must end the
        // view.
        _implementer.Hidden.Add(5);
        _implementer.Calls.Clear();

        Process(3, 5, 8);

        Assert.Contains("Dispose 5", _implementer.Calls);
        Assert.Equal(2, _updater.Count);
    }

    [Fact]
    public void ARefusedViewIsAskedForAgainAndTakesItsPlace()
    {
        // A refused creation leaves no view behind, so the next pass has to ask the factory again
        // and set view 5 between its neighbours 3 and 8.
        _implementer.Refused.Add(5);
        Process(3, 5, 8);
        _implementer.Refused.Clear();
        _implementer.Calls.Clear();

        Process(3, 5, 8);

        Assert.Contains("Factory 5", _implementer.Calls);
        Assert.Equal(["view 3", "view 5", "view 8"], new uint[] { 3, 5, 8 }.Select(_updater.GetById));
    }

    [Fact]
    public void ManyComeAndGoAndEachIsFoundWhileItIsThere()
    {
        // The fixed seed makes a failure repeatable. Each id is drawn with a chance of one half
        // per pass, so views come, stay and go at many positions at once.
        var random = new Random(7);
        var warnings = EngineLog.Record();
        for (var pass = 0; pass < 50; pass++)
        {
            var ids = Enumerable.Range(1, 60).Where(_ => random.Next(2) == 0).Select(id => (uint)id).ToArray();
            Process(ids);
            foreach (var id in ids) Assert.Equal($"view {id}", _updater.GetById(id));
            Assert.Equal(ids.Length, _updater.Count);
        }

        // An id without a view gives null and does not throw.
        Assert.Null(_updater.GetById(1000));
        warnings.Dispose();
    }

    [Fact]
    public void NoTableChangesNothingAndAnEmptyOneEndsEverything()
    {
        Process(3, 5);
        // Null says that there is nothing to compare with, so both views stay. A table without ids
        // says that no entity is left, and the views are disposed in ascending order.
        _implementer.Table = null;
        _updater.ProcessUpdate(_implementer);
        Assert.Equal(2, _updater.Count);

        _implementer.Calls.Clear();
        Process();

        Assert.Equal(["Dispose 3", "Dispose 5"], _implementer.Calls);
    }

    private void Process(params uint[] ids)
    {
        _implementer.Table = new Ids(ids);
        _updater.ProcessUpdate(_implementer);
    }

    /// <summary>
    /// A table for reading only: the members that would change it throw, so a pass that tried to
    /// would fail its test.
    /// </summary>
    private sealed class Ids(uint[] ids) : ITable
    {
        public int Count => ids.Length;

        ReadOnlySpan<uint> ITable.Ids => ids;

        public uint IdAt(int index) => ids[index];

        public void Clear() => throw new NotSupportedException();

        public void DestructiveResize(int count) => throw new NotSupportedException();

        public void Delete(uint id) => throw new NotSupportedException();
    }

    private sealed class Implementer : IUpdateImplementer<string>
    {
        public List<string> Calls { get; } = [];

        public HashSet<uint> Hidden { get; } = [];

        public HashSet<uint> Refused { get; } = [];

        public ITable? Table { get; set; }

        public ITable? GetTable() => Table;

        public CreationResult<string> Factory(uint entityId, int entityIndex)
        {
            Calls.Add($"Factory {entityId}");
            // None stands for a refusal; otherwise the text is converted to a CreationResult
            // implicitly.
            return Refused.Contains(entityId) ? CreationResult<string>.None : $"view {entityId}";
        }

        public void Update(uint entityId, int entityIndex, string view) => Calls.Add($"Update {entityId}");

        public void Dispose(uint entityId, string view) => Calls.Add($"Dispose {entityId}");

        public bool HasEntityWithId(uint entityId, int entityIndex)
        {
            Calls.Add($"Has {entityId}");
            return !Hidden.Contains(entityId);
        }
    }
}
