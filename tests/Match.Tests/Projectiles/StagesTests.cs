/*
 * Checks in which order ProjectileSystemGroup runs its three stages, and which projectiles at
 * which moment each system sees. The helper systems and the clock write to one shared log, and the
 * tests compare its lines. CreateGroup wires a step, two compensated systems and another step.
 * AddProjectiles has to run before Execute, and its offsets decide at which tick the server shows
 * a projectile.
 */
using Tharn.Common.Projectiles;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Tests.Projectiles;

public sealed class StagesTests
{
    private readonly GameState _state = new(new GameState.GameStatePools()) { Time = 100, Projectiles = new World() };
    private readonly List<string> _log = [];

    [Fact]
    public void TheServerShowsEachProjectileTheMomentThatItsShooterSaw()
    {
        var group = CreateGroup(isServer: true);
        var entities = AddProjectiles(3, 0, 3, null);

        group.Execute(_state);

        // Projectiles with the same offset share one journey, and both systems run before the
        // clock moves on: the first and third at 100 - 3 = 97, then the second at 100. The fourth
        // has no offset component and is seen by neither. The second "now 100" is the return to
        // the present.
        Assert.Equal(
            [
                "before",
                "now 97", $"first sees {entities[0]} {entities[2]} at 97", $"second sees {entities[0]} {entities[2]} at 97",
                "now 100", $"first sees {entities[1]} at 100", $"second sees {entities[1]} at 100",
                "now 100",
                "after",
            ],
            _log);
    }

    [Fact]
    public void TheMatchIsBackInThePresentWhenASystemFailsInThePast()
    {
        var group = CreateGroup(isServer: true, fails: true);
        AddProjectiles(3);

        Assert.Throws<InvalidOperationException>(() => group.Execute(_state));
        // The first system throws at tick 97 before it logs, so this last line can come just from
        // the journey back.
        Assert.Equal("now 100", _log[^1]);
    }

    [Theory]
    [InlineData(false, "before, first sees 1 2 at 100, after")]
    [InlineData(true, "before")]
    public void AClientRunsWhatIsPredictedAndAfterACorrectionOnlyWhatCanRunAgain(bool isRollback, string expected)
    {
        // Without a clock there are no journeys: offsets 3 and 0 are handled in one pass at 100.
        // The second system is left out because it is not predicted, and in a rollback just the
        // step with CanRollback remains.
        var group = CreateGroup(isServer: false);
        AddProjectiles(3, 0);

        group.Execute(_state, 7, isRollback);
        Assert.Equal(expected, string.Join(", ", _log));
    }

    [Fact]
    public void WhatASystemDestroysIsGoneForTheNextOne()
    {
        var entities = AddProjectiles(0, 0);
        var survivors = new Survivors(_log);
        var group = new ProjectileSystemGroup(
            new Clock(_state, _log), new ProjectileStages([new DestroyFirst(entities[0]), survivors], [], []));
        group.Init(_state, true);

        // The test does not sweep the world itself, so hiding the destroyed entity from the second
        // system is up to the group.
        group.Execute(_state);
        Assert.Contains($"left {entities[1]}", _log);
        Assert.DoesNotContain($"left {entities[0]}", _log);
    }

    private ProjectileSystemGroup CreateGroup(bool isServer, bool fails = false)
    {
        var group = new ProjectileSystemGroup(isServer ? new Clock(_state, _log) : null, new ProjectileStages(
            [new Step("before", _log, canRollback: true)],
            [new Sight("first", _log, true, fails), new Sight("second", _log, false, false)],
            [new Step("after", _log, canRollback: false)]));
        group.Init(_state, isServer);
        return group;
    }

    /// <summary>
    /// Null and 0 differ: null adds no ProjectileTimeTravel component, while 0 adds one with a
    /// delta of 0.
    /// </summary>
    private uint[] AddProjectiles(params int?[] offsets) => [.. offsets.Select(offset =>
    {
        var entity = _state.Projectiles!.CreateEntity();
        _state.Projectiles.GetTable<Projectile>().AddDefaultComponent(entity);
        if (offset is { } ticks) _state.Projectiles.GetTable<ProjectileTimeTravel>().AddComponent(entity, new() { TickDelta = ticks });
        return entity.Id;
    })];

    private sealed class Clock(GameState present, List<string> log) : ITimeMachine
    {
        public GameState TravelToTime(int tick)
        {
            log.Add($"now {tick}");
            // A past state gets just the pools and its time, which is enough because the systems
            // here read nothing but Time from it.
            return tick == present.Time ? present : new GameState(present.Pools) { Time = tick };
        }
    }

    private sealed class Step : ProjectileSystemBase
    {
        private readonly string _name;
        private readonly List<string> _log;

        public Step(string name, List<string> log, bool canRollback)
        {
            (_name, _log) = (name, log);
            CanRollback = canRollback;
        }

        protected override void OnExecute() => _log.Add(_name);
    }

    private sealed class Sight : ProjectileCompensationSystemBase<Projectile>
    {
        private readonly string _name;
        private readonly List<string> _log;
        private readonly bool _fails;
        private string _seen = "";

        public Sight(string name, List<string> log, bool isPredicted, bool fails)
        {
            (_name, _log, _fails) = (name, log, fails);
            IsPredicted = isPredicted;
        }

        public override void Process(Entity entity, ref Projectile projectile) => _seen += $" {entity.Id}";

        protected override void OnExecute(IEntityQuery query)
        {
            if (_fails) throw new InvalidOperationException();

            // The same instance runs once for each moment, so ids left from tick 97 would show up
            // again at 100.
            _seen = "";
            base.OnExecute(query);
            _log.Add($"{_name} sees{_seen} at {PastState.Time}");
        }
    }

    private sealed class DestroyFirst(uint target) : ProjectileSystemBase
    {
        protected override void OnExecute() => World.DestroyEntity(target);
    }

    private sealed class Survivors(List<string> log) : ProjectileDataSystemBase<Projectile>
    {
        public override void Process(Entity entity, ref Projectile projectile) => log.Add($"left {entity.Id}");
    }
}
