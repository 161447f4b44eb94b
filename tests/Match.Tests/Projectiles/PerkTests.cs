/*
 * Checks weapon perks on a ShootingRange, which supplies the shooter, the enemy, the physics and a
 * record of created effects and damage. Each test passes one function that writes the rules and
 * another that builds the system under test. It then fires or ticks and reads the effects, the
 * damage or the perk's component. Effects are recorded as pairs of target and effect rules id, so
 * 50 in the expectations is the id that the trigger was given.
 */
using Tharn.Common;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Systems;
using Tharn.Sim.Physics;
using HitTargetType = Tharn.Common.HitTargetType;
using RuleEntity = Tharn.Common.RuleBook.Entity;

namespace Tharn.Tests.Projectiles;

public sealed class PerkTests
{
    [Fact]
    public void EveryThirdHitOnOneTargetFiresTheCountdown()
    {
        var range = new ShootingRange(
            rules =>
            {
                Shots(rules);
                var perk = rules.AddDropTeamWeaponHitCountdownPerk();
                (perk.TargetHitCount, perk.CooldownTicks, perk.ResetOnTargetChange) = (3, 20, true);
                var trigger = rules.AddWeaponHitCountTriggers().Add();
                (trigger.EffectRulesId, trigger.TargetType) = (50, EffectTargetType.Self);
            },
            perk: (_, effects) => new WeaponOnHitTriggerSystem(effects));
        // The countdown starts full, matching TargetHitCount, so the third hit is the first that
        // can fire.
        var countdown = range.State.WorldState[ShootingRange.Shooter]!.AddWeaponHitCountdownPerk();
        (countdown.TargetId, countdown.RemainingHits) = (ShootingRange.Enemy, 3);

        HitAgain(range, 2);
        Assert.Empty(range.Effects.Created);
        HitAgain(range, 1);
        Assert.Equal([(ShootingRange.Shooter, 50u)], range.Effects.Created);
        // Four hits take 8 ticks and so stay inside the cooldown of 20. They are not counted, and
        // the number stays at the 3 it was reset to.
        HitAgain(range, 4);
        Assert.Equal(3, countdown.RemainingHits);

        // Another target starts the count anew, and its first hit is not counted.
        countdown.TargetId = ShootingRange.Ally;
        // With one hit left, a counted hit would fire at once. The 20 ticks that follow use up the
        // cooldown, so the change of target alone explains the reset to 3.
        countdown.RemainingHits = 1;
        range.Tick(20);
        HitAgain(range, 1);
        Assert.Equal(3, countdown.RemainingHits);
    }

    /// <summary>
    /// All accepts body and weak spot alike, while the two narrower filters reject each other's
    /// part. The last two rows put the required heat on either side of the weak spot's own.
    /// </summary>
    [Theory]
    [InlineData(HitTargetType.All, 0f, false, true)]
    [InlineData(HitTargetType.All, 0f, true, true)]
    [InlineData(HitTargetType.EnemyWeakSpot, 0f, false, false)]
    [InlineData(HitTargetType.Enemy, 0f, true, false)]
    [InlineData(HitTargetType.EnemyWeakSpot, 0.4f, true, true)]
    [InlineData(HitTargetType.EnemyWeakSpot, 0.6f, true, false)]
    public void ATriggerFiresForThePartThatItNamesOnceThatIsHotEnough(
        HitTargetType filter, float heat, bool hitsWeakSpot, bool fires)
    {
        var range = new ShootingRange(
            rules =>
            {
                Shots(rules);
                var trigger = rules.AddWeaponHitTriggers().Add();
                (trigger.EffectRulesId, trigger.EffectTargetType) = (50, EffectTargetType.Enemy);
                (trigger.HitTargetType, trigger.WeakSpotHeat) = (filter, heat);
            },
            perk: (_, effects) => new WeaponOnHitTriggerSystem(effects));
        if (hitsWeakSpot)
        {
            var weakSpot = range.State.WorldState.CreateEntity(30);
            // Names the enemy as the owner, so the effect is expected on the enemy and not on
            // entity 30.
            weakSpot.AddTharnWeakSpot().AvatarId = ShootingRange.Enemy;
            // Half of the full value gives a heat of 0.5, which passes the limit of 0.4 and fails
            // that of 0.6.
            weakSpot.AddHealth(100, 50);
            // The body is added to the physics by hand, in the way of the shot, so that the shot
            // meets it before the enemy.
            range.Physics.Bodies.Add(new RoundBody(30, GameObjectType.TharnWeakSpot, new(0, 0, 13), 1));
        }

        HitAgain(range, 1);
        Assert.Equal(fires ? [(ShootingRange.Enemy, 50u)] : [], range.Effects.Created);
    }

    [Fact]
    public void AChargedBladeIsThrownWhenTheButtonIsReleased()
    {
        var range = new ShootingRange(
            rules =>
            {
                Shots(rules).DestroyOnStop = false;
                var saw = rules.AddDropTeamSawBlade();
                (saw.FullChargeTicks, saw.DischargeSpeedPerTick, saw.MaxMeleeRange) = (3, 1, 2);
                rules.AddDropTeamProjectileOscillation().EnabledByDefault = false;
                var perk = rules.AddDropTeamSawBladeShotPerk();
                (perk.Damage, perk.DamageRadius) = (40, 2);
            },
            perk: (physics, _) => new SawBladeShotSystem(physics));
        var saw = range.State.WorldState[ShootingRange.WeaponId]!.AddWeaponSawBlade();
        saw.IsActive = true;
        // Full charge takes 3 ticks, so 6 leave room to spare. The id is kept afterwards because
        // the throw replaces the blade.
        range.Tick(6);
        var blade = saw.SawProjectileId;

        saw.IsActive = false;
        range.Tick(15);
        // Exactly 40 means that the thrown blade did its damage once, though it had 15 ticks to
        // fly.
        Assert.Equal(40, range.Damage[ShootingRange.Enemy]);
        Assert.NotEqual(blade, saw.SawProjectileId);
        // One blade is left and it is the new one, so the thrown one no longer counts as a saw
        // blade.
        Assert.Equal(saw.SawProjectileId, Assert.Single(range.EntitiesWith<SawBlade>()));
    }

    /// <summary>
    /// Returns the component so that a test can alter a single value, as the saw blade test does
    /// with DestroyOnStop.
    /// </summary>
    private static Tharn.Common.RuleBook.DropTeamProjectile Shots(RuleEntity rules)
    {
        var shots = rules.AddDropTeamProjectile();
        (shots.ProjectileSpeed, shots.ProjectileLifeDuration, shots.ProjectilesPerShot) = (20, 20, 1);
        return shots;
    }

    /// <summary>A shot takes a tick to be fired and one to hit.</summary>
    private static void HitAgain(ShootingRange range, int times)
    {
        for (var i = 0; i < times; i++)
        {
            range.Fire();
            range.Tick(2);
        }
    }
}
