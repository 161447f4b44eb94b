using System.Numerics;
using Match.Testing;
using Tharn.Meta;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Tests.Systems;

public sealed class ZoneTests : IDisposable
{
    private readonly RulesMatch _match = new(arena: new TestArena { HasDamageZone = true, HasDestructible = true });

    public void Dispose() => _match.Dispose();

    [Theory]
    [InlineData(TharnSize.S, 100)]
    [InlineData(TharnSize.L, 300)]
    [InlineData(TharnSize.XL, 300)]
    public void ADamageZoneHurtsBySizeAtOnceAndThenAtIntervals(TharnSize size, float damage)
    {
        (_match.Rules.GamePlay[1]!.DamagePerSlot, _match.Rules.GamePlay[1]!.DamageZoneTickInterval) = ([100, 200, 300], 10);
        var id = _match.Add(0, new Vector3(50, 0, 0), rules => rules.DropTeamMember!.Size = size);
        var hits = new List<int>();
        for (var lost = 0f; hits.Count < 3;)
        {
            _match.Tick();
            if (_match.Lost(id) == lost) continue;
            Assert.Equal(damage, _match.Lost(id) - lost);
            lost = _match.Lost(id);
            hits.Add(_match.State.Time);
        }

        Assert.Equal((10, 10), (hits[1] - hits[0], hits[2] - hits[1]));
        _match.Health(id).CurrentHealth = 1;
        _match.Tick(10);
        Assert.Equal((1u, 1u), (_match.Rows.AvatarStatistic[id]!.Deaths, _match.Rows.AvatarStatistic[id]!.KilledByEnvironment));
    }

    /// <param name="speed">A tick. It is rounded, and seldom ends exactly at a height.</param>
    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.0167f)]
    public void ADamageZoneRisesAndSinksByItsTimes(float speed)
    {
        var zone = _match.Rows.DamageZone.CmpAt(0);
        var rules = _match.Rules.DamageZone.CmpAt(0);
        rules.Speed = speed;
        _match.TickUntil(() => zone.isActive, rules.OnTimeInterval);
        Assert.Equal(rules.OnTimeInterval, _match.State.Time);
        _match.Tick(rules.OffTimeInterval - 1);
        Assert.Equal(rules.SecondStateHeight, zone.Height, 2);
        Assert.Equal(zone.Height, _match.World.Map!.DamageZones[0].Position.Y);
        _match.Tick();
        Assert.False(zone.isActive);
        _match.Tick(150);
        Assert.Equal(rules.FirstStateHeight, zone.Height, 2);
    }

    /// <param name="x">One bush is for all, the other for the smallest.</param>
    [Theory]
    [InlineData(25, true)]
    [InlineData(-50, false)]
    public void ABushHidesWhomItIsLargeEnoughForUntilTheyShoot(float x, bool hides)
    {
        _match.Rules.GamePlay[1]!.FireDisclosureCooldown = 20;
        var inside = _match.Add(0, new Vector3(x, 0, 0));
        var neighbour = _match.Add(1, new Vector3(x, 0, 3));
        var outside = _match.Add(1, new Vector3(x, 0, 30));
        _match.Tick(3);
        Assert.Equal(!hides, AvatarHelpers.IsVisible(_match.State, outside, inside));
        Assert.True(AvatarHelpers.IsVisible(_match.State, neighbour, inside));

        _match.Rows.AvatarVolatile[inside]!.LastDisclosureTick = _match.State.Time;
        _match.Tick(2);
        Assert.True(AvatarHelpers.IsVisible(_match.State, outside, inside));
        _match.Tick(20);
        Assert.Equal(!hides, AvatarHelpers.IsVisible(_match.State, outside, inside));
        _match.MoveTo(inside, new Vector3(x, 0, -30));
        _match.Tick(2);
        Assert.True(AvatarHelpers.IsVisible(_match.State, outside, inside));
        Assert.Null(_match.Rows.InBush[inside]);
    }

    [Fact]
    public void ThingsBreakLetShotsThroughAndComeBack()
    {
        var thing = _match.Rows.Destructible.IdAt(0);
        var shooter = _match.Add(0, new Vector3(40, 0, -20));
        _match.Tick();
        Assert.True(IsBlocked());
        _match.Hit(shooter, thing, 500);
        _match.Tick(3);
        Assert.False(IsBlocked());
        _match.Tick(_match.Rules.Destructible.CmpAt(0).RestoreTime + 2);
        Assert.True(IsBlocked());

        // A large creature walks through it.
        var giant = _match.Add(0, new Vector3(40, 0, 4), rules => rules.DropTeamMember!.Size = TharnSize.XL);
        _match.Tick(4);
        Assert.False(IsBlocked());
        Assert.NotNull(_match.Rows.CTransform[giant]);

        // On its own player's client it need not wait for the server, and ticks that are played again don't bring back what is gone.
        _match.Rows[thing]!.AddHealth(500, 500);
        Assert.True(IsBlockedFor(shooter, isRollback: false));
        Assert.False(IsBlockedFor(giant, isRollback: false));
        Assert.False(IsBlockedFor(shooter, isRollback: true));

        bool IsBlockedFor(uint clientId, bool isRollback)
        {
            new DestructibleObjectsSystem(_match.World).Execute(_match.State, clientId, isRollback);
            return IsBlocked();
        }

        bool IsBlocked() =>
            _match.World.IsTargetObscured(new Vector3(40, 1.5f, -10), new Vector3(40, 1.5f, 10), LayerIds.GeometryShieldsAndWallsMask);
    }

    [Fact]
    public void AMineHurtsWhomItReachesAndMayLeaveSomethingBehind()
    {
        _match.Rules.GamePlay[1]!.TempDamageZoneTickInterval = 5;
        var owner = _match.Add(0, new Vector3(0, 0, -60), rules =>
        {
            rules.DropTeamWeapon!.WeaponCount = 1;
            (rules.AddDropTeamMine().ExplosionDamage, rules.DropTeamMine!.ExplosionRadius) = (100, 5);
            var residue = rules.AddDropTeamResidualDamageZonePerk();
            (residue.DamagePerActivation, residue.Radius, residue.LifeTime) = (10, 5, 12);
        });
        var (near, far) = (_match.Add(1, new Vector3(0, 0, -36)), _match.Add(1, new Vector3(0, 0, -20)));
        var ally = _match.Add(0, new Vector3(3, 0, -40));
        _match.Tick();
        var mine = _match.Rows.MineList[owner]!.Add();
        (mine.Position, mine.DetonationTick) = (new Vector3(0, 1, -40), _match.State.Time + 3);
        _match.Tick(2);
        Assert.Equal(0, _match.Lost(near));
        _match.Tick();
        Assert.Equal((100, 0, 0), (_match.Lost(near), _match.Lost(far), _match.Lost(ally)));
        _match.Tick(20);
        Assert.InRange(_match.Lost(near), 120, 130);
        Assert.Equal(0, _match.Rows.DamageZoneList[owner]!.Count);
    }

    [Fact]
    public void TheCurrentJumpsFromNeighbourToNeighbourAndGetsWeaker()
    {
        var shooter = _match.Add(0, new Vector3(0, 0, -70), rules =>
        {
            var gun = rules.AddDropTeamTeslaGun();
            (gun.BounceRadius, gun.BounceDamageCoef, gun.BounceAddTime) = (10, 0.5f, 100);
        });
        var source = _match.Add(1, new Vector3(0, 0, -60));
        var (second, first) = (_match.Add(1, new Vector3(0, 0, -47)), _match.Add(1, new Vector3(0, 0, -54)));
        var tooFar = _match.Add(1, new Vector3(30, 0, -60));
        _match.Tick();
        var emitter = _match.Rows[source]!.AddElectricArcEmitterList().Add();
        (emitter.OwnerId, emitter.DropTeamId, emitter.BounceCount, emitter.BounceCountIncreaseTick) = (shooter, _match.MemberOf(shooter),
            2, 10_000);
        (emitter.AccumulatedDamage, emitter.WorkTillTick) = (100, _match.State.Time + 1);
        _match.Tick();
        Assert.Equal([first, second], _match.Rows.ElectricArcList[source]!.Items.ToArray().Select(arc => arc.TransformId));
        _match.Tick();
        Assert.Equal((0, 50, 25, 0), (_match.Lost(source), _match.Lost(first), _match.Lost(second), _match.Lost(tooFar)));
        Assert.Null(_match.Rows.ElectricArcList[source]);
    }
}
