using System.Numerics;
using Tharn.Common;
using Tharn.Common.RuleBook;

namespace Tharn.Tests.Systems;

public sealed class WeaponTests : IDisposable
{
    private static readonly Vector3 Place = new(0, 0, -40);
    private readonly RulesMatch _match = new();

    public void Dispose() => _match.Dispose();

    /// <param name="cooldown">Of the rules.</param>
    /// <param name="modifier">An effect on it.</param>
    /// <param name="shots">In 20 ticks.</param>
    /// <param name="projectiles">Of one each, with what a rate above one a tick owes.</param>
    [Theory]
    [InlineData(10, 0f, 2, 2)]
    [InlineData(10, -0.5f, 4, 4)]
    [InlineData(1, -0.5f, 20, 40)]
    public void AWeaponFiresAtItsRate(int cooldown, float modifier, int shots, int projectiles)
    {
        var id = AddGunner(rules => rules.AddDropTeamProjectile().CooldownTicks = cooldown);
        if (modifier != 0) _match.Give(id, _match.AddEffect(EffectType.AttackCooldownReduction, modifier));
        _match.Tick(3);
        _match.AnalyticsOf(id);
        _match.Rows.Input[id]!.FireButtonPressed = true;
        _match.Tick(20);
        Assert.Equal(shots, _match.Rows.WeaponShot.CmpAt(0).ShotsFired);
        Assert.InRange(_match.AnalyticsOf(id).ProjectilesFired, projectiles - 1, projectiles);
        Assert.InRange(_match.Rows.AvatarVolatile[id]!.LastDisclosureTick, _match.State.Time - 10, _match.State.Time);
    }

    [Fact]
    public void ChargesRunOutAndComeBackTheSlowerTheMoreThereAre()
    {
        var id = AddGunner(rules =>
        {
            rules.AddDropTeamProjectile().CooldownTicks = 1;
            var charge = rules.AddDropTeamWeaponCharge();
            (charge.MaxChargeCount, charge.ChargingSpeed, charge.MinChargeTicks, charge.MaxChargeTicks) = (4, 1, 10, 30);
            var damage = rules.AddDropTeamDamageModifierByCharge();
            (damage.DamageMultiplier, damage.DamageChangeMultiplier, damage.MinDamageMultiplier, damage.MaxDamageMultiplier) = (2, 1, 1, 2);
        });
        _match.Tick(3);
        var charge = _match.Rows.WeaponCharge.CmpAt(0);
        _match.Rows.Input[id]!.FireButtonPressed = true;
        _match.Tick(8);
        Assert.Equal((0, 4), (charge.CurrentChargeCount, _match.Rows.WeaponShot.CmpAt(0).ShotsFired));
        _match.Rows.Input[id]!.FireButtonPressed = false;
        var times = new List<int>();
        for (var count = 0; count < 3; count = charge.CurrentChargeCount)
        {
            var start = _match.State.Time;
            _match.TickUntil(() => charge.CurrentChargeCount > count, 40);
            times.Add(_match.State.Time - start);
        }

        Assert.Equal((15, 20), (times[1], times[2]));
        Assert.Equal(1.25f, _match.Rows.DamageModifierByCharge.CmpAt(0).DamageMultiplier, 2);
    }

    [Fact]
    public void ALaserBurnsAChargeATickAndGoesOut()
    {
        var id = AddGunner(rules =>
        {
            rules.AddDropTeamLaser();
            (rules.AddDropTeamWeaponCharge().MaxChargeCount, rules.DropTeamWeaponCharge!.MinChargeTicks) = (5, 100);
        });
        _match.Tick(3);
        _match.Rows.Input[id]!.FireButtonPressed = true;
        for (var i = 0; i < 5; i++)
        {
            _match.Tick();
            Assert.True(_match.Rows.Laser.CmpAt(0).IsActive);
        }

        _match.Tick();
        Assert.False(_match.Rows.Laser.CmpAt(0).IsActive);
    }

    [Fact]
    public void BeamsAndSawsGoOutWithTheMatch()
    {
        var id = AddGunner(rules =>
        {
            rules.AddDropTeamProjectile();
            rules.AddDropTeamLaser();
            rules.AddDropTeamSawBlade();
        });
        _match.Tick(3);
        _match.Rows.Input[id]!.FireButtonPressed = true;
        _match.Tick();
        var (laser, saw) = (_match.Rows.Laser.CmpAt(0), _match.Rows.WeaponSawBlade.CmpAt(0));
        Assert.True(laser.IsActive && saw.IsActive);
        _match.Match.StateId = MatchState.PostCombat;
        _match.Tick();
        Assert.False(laser.IsActive || saw.IsActive);
        Assert.Empty(_match.Errors);
    }

    /// <summary>The shot falls by half g t² on its way, so the barrel points above the target by as much.</summary>
    [Fact]
    public void AGunAimsAboveAFarTarget()
    {
        var id = AddGunner(rules =>
        {
            (rules.AddDropTeamProjectile().CooldownTicks, rules.DropTeamProjectile!.ProjectileSpeed) = (10, 5);
            rules.AddDropTeamProjectileBallistic().GravityPerTick = 0.1f;
        });
        _match.Tick();
        var target = _match.Rows.WeaponTransform.CmpAt(0).Point + new Vector3(0, 0, 50);
        _match.Rows.Input[id]!.LookPoint = target;
        _match.Tick(2);
        var barrel = _match.Rows.WeaponTransform.CmpAt(0);
        Assert.True(barrel.CanShoot);
        Assert.Equal(0.1f * 10 * 10 / 2, barrel.Direction.Y / barrel.Direction.Z * 50, 1);
    }

    [Fact]
    public void EnoughDamagePutsAnEffectOnTheTargetAgainAndAgain()
    {
        var effect = _match.AddEffect(EffectType.Slow, -0.5f);
        var id = AddGunner(rules =>
        {
            (rules.AddDropTeamWeaponStacks().Mode, rules.DropTeamWeaponStacks!.HitMultiplier) = (WeaponStackingMode.OnDamage, 0.1f);
            rules.DropTeamWeaponStacks.StacksTimeoutTicks = 5;
            (rules.AddDropTeamWeaponEffect().EffectRulesId, rules.DropTeamWeaponEffect!.StacksToTriggerEffect) = (effect, 10);
        });
        var victim = _match.Add(1, Place + new Vector3(0, 0, 20));
        _match.Tick();
        _match.Hit(id, victim, 90);
        _match.Tick();
        Assert.Equal((9, 0), (_match.Rows.WeaponStacks[id]!.StacksExact, _match.Rows.EffectList[victim]!.Count));
        _match.Hit(id, victim, 90);
        _match.Tick();
        Assert.Equal((20, 1), (_match.Rows.WeaponEffect[id]!.NextActivationStacks, _match.Rows.EffectList[victim]!.Count));
        _match.Tick(7);
        Assert.Equal((0, 10), (_match.Rows.WeaponStacks[id]!.StacksExact, _match.Rows.WeaponEffect[id]!.NextActivationStacks));
    }

    private uint AddGunner(Action<Entity> rules) => _match.Add(0, Place, member =>
    {
        (member.DropTeamWeapon!.WeaponCount, member.DropTeamWeapon.Range) = (1, 100);
        rules(member);
        if (member.DropTeamProjectile is not { } shots) return;
        (shots.ProjectileSpeed, shots.ProjectileLifeDuration, shots.ProjectilesPerShot) = (MathF.Max(shots.ProjectileSpeed, 1), 3, 1);
        member.AddDropTeamProjectileDirectDamage();
    });
}
