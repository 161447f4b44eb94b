/*
 * Times copying, interpolating, repacking and editing a world state filled by TenPlayerFight. Fill
 * builds the state, a spare copy and a history of full copies, all from the same pools. The
 * benchmarks then work on these shared fields, so each has to leave _state fit for the next call.
 */
using BenchmarkDotNet.Attributes;
using Tharn.Common.WorldState;

namespace Match.Bench;

/// <summary>
/// What a tick does with a whole world state. Copies should take under 20 µs, into the history under 50, and nothing allocates.
/// </summary>
[MemoryDiagnoser]
[InProcess]
public class TableSetBench
{
    private const int HistorySize = 100;

    private readonly TableSet[] _history = new TableSet[HistorySize];
    private TableSet _state = null!;
    private TableSet _copy = null!;
    private int _tick;

    [GlobalSetup]
    public void Fill()
    {
        var pools = new TableSet.Pools();
        _state = TenPlayerFight.Create(pools);
        _copy = new TableSet(pools);
        // Every slot gets a full copy beforehand, so CopyIntoHistory writes over filled sets and
        // not into empty ones.
        for (var i = 0; i < HistorySize; i++)
        {
            _history[i] = new TableSet(pools);
            _history[i].Copy(_state);
        }
    }

    [Benchmark]
    public void CopyWarm() => _copy.Copy(_state);

    /// <summary>
    /// Goes round the history as a ring: call 0 writes slot 0, call 99 slot 99 and call 100 slot 0
    /// again.
    /// </summary>
    [Benchmark]
    public void CopyIntoHistory() => _history[_tick++ % HistorySize].Copy(_state);

    [Benchmark]
    public void Interpolate() => _copy.Interpolate(_history[0], _history[1], 0.5f);

    [Benchmark]
    public void Repack() => _state.Repack();

    [Benchmark]
    public void DeleteEmptyEntities() => _state.DeleteEmptyEntities();

    [Benchmark]
    public float InsertFindDelete()
    {
        var entity = _state.CreateEntity(5000);
        entity.AddHealth(10, 5);
        entity.AddMineList().Add();
        var found = _state.Health[5000]!.CurrentHealth;
        // Both components are taken away again, so that the next call can add them to the same id.
        entity.DelHealth();
        entity.DelMineList();
        return found;
    }
}
