using BenchmarkDotNet.Attributes;
using Match.Testing;
using Tharn.Common.Projectiles;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Bench;

/// <summary>
/// One tick of a match with 1,000 projectiles in flight, fired at three different lags. Ten weapons fire five projectiles each in every
/// tick and as many stop, so that tables, queries and lists all change. The physics answers nothing: what is measured is the store, the
/// factory and the systems.
/// </summary>
[MemoryDiagnoser]
public class ProjectileBench
{
    private const int Weapons = 10;
    private const int ProjectilesPerShot = 5;
    private const int Lifespan = 20;

    private readonly GameState _state = new(new GameState.GameStatePools()) { Projectiles = new World(), Random = new MatchRandom(1) };
    private readonly ProjectileSystemGroup _group;

    public ProjectileBench()
    {
        _state.RuleBook = new Common.RuleBook.TableSet(_state.Pools.RuleBook);
        for (var i = 0; i < Weapons; i++) AddWeapon(_state.WorldState.CreateEntity(), _state.RuleBook.CreateEntity());
        _group = new ProjectileSystemGroup(new Present(_state), new MockWorld(), null!);
        _group.Init(_state, true);
    }

    [GlobalSetup]
    public void FillTheAir()
    {
        for (var i = 0; i < 1000; i++) Tick();
    }

    [Benchmark]
    public void Tick()
    {
        _state.Time++;
        for (var i = 0; i < Weapons; i++)
        {
            _state.WorldState.WeaponShot.CmpAt(i).ShotsFired++;
            _state.WorldState.AvatarVolatile.CmpAt(i).PlayerSimulationTick = _state.Time - i % 3;
        }

        _group.Execute(_state);
    }

    /// <summary>The avatar is its own weapon: one entity less to think of.</summary>
    private static void AddWeapon(Common.WorldState.Entity avatar, Common.RuleBook.Entity rules)
    {
        rules.AddDropTeamWeapon().Range = 100;
        rules.AddDropTeamFlamethrower().HitRadius = 1;
        rules.AddDropTeamProjectileDispersion().HalfHorizontalDispersionRad = 0.1f;
        rules.AddDropTeamProjectileAcceleration().ProjectileAcceleration = 0.1f;
        var shots = rules.AddDropTeamProjectile();
        (shots.ProjectileSpeed, shots.ProjectileLifeDuration, shots.ProjectilesPerShot) = (1, Lifespan, ProjectilesPerShot);

        avatar.AddTeamRef(2);
        avatar.AddAvatarVolatile();
        avatar.AddWeaponTransform();
        avatar.AddWeaponShot();
        avatar.AddWeaponShotMods();
        var weapon = avatar.AddWeapon();
        (weapon.OwnerId, weapon.StatsId) = (avatar.Id, rules.Id);
    }

    private sealed class Present(GameState state) : ITimeMachine
    {
        public GameState TravelToTime(int tick) => state;
    }
}
