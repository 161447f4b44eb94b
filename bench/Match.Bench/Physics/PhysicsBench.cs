using System.Numerics;
using BenchmarkDotNet.Attributes;
using Match.Testing;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Match.Bench.Physics;

/// <summary>What the physics of one match costs in a tick: twelve creatures of nine colliders each in the test arena.</summary>
[MemoryDiagnoser]
public class PhysicsBench
{
    private const int Creatures = 12;
    private const int Rewinds = 30;

    private readonly ArenaMatch _match = new(new TestArena { TharnWeakSpots = 3 });
    private TimeMachine _machine = null!;

    [GlobalSetup]
    public void Fill()
    {
        for (var i = 0; i < Creatures; i++)
        {
            var id = _match.AddTharn(new Vector3(i * 6 - 33, 0, i % 2 * 40 - 20), (uint)(i % 2));
            _match.State.WorldState.Movement[id]!.MovementDirection = new Vector2(i % 3 - 1, i % 2 * 2 - 1);
        }

        var history = new GameStateHistory(_match.State.Pools, GameState.HistorySize);
        for (var i = 0; i < GameState.HistorySize; i++)
        {
            _match.Tick();
            history.PutWithCopy(_match.State);
        }

        _machine = new TimeMachine(
            history, _match.State, new ResetPhysicsSystem(_match.World, true), new CreatePhysicsBodySystem(_match.World),
            new FinalizePhysicsSystem(_match.World), new SetTransformToPhysicsSystem(_match.World));
    }

    /// <summary>30 looks into the past; the aim is under 0.1 ms.</summary>
    [Benchmark]
    public int Rewind()
    {
        var now = _match.State.Time;
        for (var i = 1; i < Rewinds; i++) _machine.TravelToTime(now - i);

        return _machine.TravelToTime(now).Time;
    }

    /// <summary>Rebuild and walk, as in every tick.</summary>
    [Benchmark]
    public void Tick() => _match.Tick();

    /// <summary>60 shots across the arena with all that they meet.</summary>
    [Benchmark]
    public int Shots()
    {
        var hits = 0;
        for (var i = 0; i < 60; i++)
            hits += _match.World.RaycastAll(new Vector3(-40, 1.75f, i - 30), new Vector3(40, 0, 30 - i), 100, LayerIds.HitScanMask).Length;

        return hits;
    }
}
