/*
 * Checks that a projectile is tested against the world as its shooter saw it. A
 * ProjectileSystemGroup with a TimeMachine runs after each match tick, and the local Tick function
 * stores each finished state in the history that the machine reads. Both gunners are alike except
 * for their PlayerSimulationTick, which lies five ticks back for one and in the present for the
 * other. After the target jumps aside, damage may come from the first gunner alone.
 */
using System.Numerics;
using Match.Testing;
using Tharn.Common.Projectiles;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Tests.Projectiles;

/// <summary>Two players fire at the place where a creature stood five ticks ago. One of them still sees it there.</summary>
public sealed class LagTests : IDisposable
{
    /// <summary>
    /// Must stay below the ten ticks run before the jump, or the history would not reach back far
    /// enough.
    /// </summary>
    private const int Lag = 5;

    private readonly ArenaMatch _match = new();

    public void Dispose() => _match.Dispose();

    [Fact]
    public void AShotHitsWhatItsShooterSaw()
    {
        var state = _match.State;
        (state.Projectiles, state.Random) = (new World(), new MatchRandom(1));
        var target = _match.AddTharn(new Vector3(0, 0, -40), 3);
        var laggard = AddGunner(new Vector3(-3, 0, -60));
        var neighbour = AddGunner(new Vector3(3, 0, -60));
        var history = new GameStateHistory(state.Pools, GameState.HistorySize);
        var group = new ProjectileSystemGroup(
            new TimeMachine(
                history, state, new ResetPhysicsSystem(_match.World, true), new CreatePhysicsBodySystem(_match.World),
                new FinalizePhysicsSystem(_match.World), new SetTransformToPhysicsSystem(_match.World)),
            _match.World, new EffectLog());
        group.Init(state, true);

        // Fills the history with states in which the target still stands at its first place.
        for (var i = 0; i < 10; i++) Tick();
        state.WorldState.CTransform[target]!.Position = new Vector3(20, 0, -40);
        // Raising the counter is what asks for a shot; the next run of the group fires it.
        foreach (var gunner in (uint[])[laggard, neighbour]) state.WorldState.WeaponShot[gunner]!.ShotsFired++;
        Tick();
        // The shot is fired in one tick and hits in the next. Both lie within the lag, so the
        // laggard still sees the time before the jump.
        Tick();

        Assert.Equal(target, Assert.Single(state.WorldState.OutgoingDamage[laggard]!.Items.ToArray()).TargetId);
        // Without a hit the component is missing altogether, not merely empty.
        Assert.Null(state.WorldState.OutgoingDamage[neighbour]);

        void Tick()
        {
            // The order matters: the match tick advances the time from which both simulation ticks
            // are set, the group then reads them, and the copy comes last so that it holds the
            // finished state.
            _match.Tick();
            state.WorldState.AvatarVolatile[laggard]!.PlayerSimulationTick = state.Time - Lag;
            state.WorldState.AvatarVolatile[neighbour]!.PlayerSimulationTick = state.Time;
            group.Execute(state);
            history.PutWithCopy(state);
        }
    }

    /// <summary>A creature that is its own weapon and aims at the target's first place.</summary>
    private uint AddGunner(Vector3 position)
    {
        var id = _match.AddTharn(position, 2);
        var rules = _match.State.RuleBook[id]!;
        rules.AddDropTeamProjectileDirectDamage().Damage = 5;
        var shots = rules.AddDropTeamProjectile();
        (shots.ProjectileSpeed, shots.ProjectileLifeDuration, shots.ProjectilesPerShot) = (30, 5, 1);

        var gunner = _match.State.WorldState[id]!;
        gunner.AddAvatarVolatile();
        gunner.AddWeaponShot();
        gunner.AddWeaponShotMods();
        var weapon = gunner.AddWeapon();
        (weapon.OwnerId, weapon.StatsId) = (id, id);
        var aim = gunner.AddWeaponTransform();
        aim.Point = position + Vector3.UnitY;
        // Both points are at height 1, so the shot flies level. It covers about 20 units at a
        // speed of 30, well within its lifetime.
        aim.Direction = Vector3.Normalize(new Vector3(0, 1, -40) - aim.Point);
        return id;
    }
}
