/*
 * Uses weapons on a ShootingRange and checks what they do to creatures, match state and
 * projectiles. Weapons holds a callback for each weapon type that fills the rule entity, mostly
 * through the helpers Shots, Hit and Explode; some tests take an entry, others write their own
 * rules. A test then sets up bodies and components, starts the weapon by a shot or by its button,
 * runs a counted number of ticks and reads the range. Many expected numbers rest on the helpers'
 * values, so a change there shifts several tests.
 */
using System.Numerics;
using Tharn.Common;
using Tharn.Common.Projectiles.Components;
using Tharn.Sim.Physics;
using RuleEntity = Tharn.Common.RuleBook.Entity;

namespace Tharn.Tests.Projectiles;

public sealed class WeaponTests
{
    /// <summary>
    /// These are callbacks and not finished rules, so that each range fills a rule entity of its
    /// own. AllWeapons lists the whole enum, so a new weapon type needs an entry here, or its case
    /// fails on the lookup.
    /// </summary>
    private static readonly Dictionary<WeaponType, Action<RuleEntity>> Weapons = new()
    {
        [WeaponType.Bullet] = rules =>
        {
            Shots(rules);
            Hit(rules);
        },
        [WeaponType.Flame] = rules =>
        {
            Shots(rules);
            var flame = rules.AddDropTeamFlamethrower();
            (flame.Damage, flame.HitRadius) = (5, 2);
        },
        [WeaponType.Laser] = rules =>
        {
            rules.AddDropTeamLaser();
            Hit(rules);
        },
        [WeaponType.NailGun] = rules =>
        {
            Shots(rules);
            Hit(rules);
            rules.AddDropTeamMineOnCollision();
            rules.AddDropTeamMine();
        },
        [WeaponType.ExplodingLaser] = rules =>
        {
            rules.AddDropTeamLaser();
            Hit(rules);
            rules.AddDropTeamMine();
        },
        [WeaponType.ImpulseRifle] = rules =>
        {
            Shots(rules);
            Hit(rules);
            rules.AddDropTeamDamageModifierByCharge();
        },
        [WeaponType.NeedleGun] = rules =>
        {
            Shots(rules);
            Hit(rules);
            var follow = rules.AddDropTeamProjectileFollow();
            (follow.FollowAmountIdle, follow.FollowAmountLocked, follow.TargetLockRadius) = (0.1f, 0.5f, 20);
        },
        [WeaponType.Flak] = rules =>
        {
            Shots(rules);
            Explode(rules, 4);
            rules.AddDropTeamProjectileVarLifetime().MinProjectileLifetimeTicks = 7;
        },
        [WeaponType.Grenade] = rules =>
        {
            Shots(rules);
            Explode(rules, 3);
            rules.AddDropTeamProjectileBallistic().GravityPerTick = 0.1f;
        },
        [WeaponType.Spray] = rules =>
        {
            Shots(rules).ProjectileSpeed = 1;
            var cloud = rules.AddDropTeamSpraygun();
            (cloud.Damage, cloud.HitRadius) = (5, 6);
        },
        [WeaponType.PlasmaLance] = rules =>
        {
            var shots = Shots(rules);
            shots.StopsOnCollision = shots.DestroyOnStop = false;
            var lance = rules.AddDropTeamPlasmaLance();
            (lance.DamagePerInstance, lance.DamageInterval, lance.Radius) = (5, 2, 0.5f);
            (lance.TailSpeedMin, lance.TailSpeedMax, lance.MinLength) = (1, 1.5f, 0.5f);
        },
        [WeaponType.Rocket] = rules =>
        {
            Shots(rules);
            Explode(rules, 3);
            var engine = rules.AddDropTeamProjectileAcceleration();
            (engine.ProjectileAcceleration, engine.ProjectileSpeedMax) = (0.5f, 5);
        },
        [WeaponType.TeslaGun] = rules =>
        {
            rules.AddDropTeamLaser();
            Hit(rules);
            rules.AddDropTeamTeslaGun();
        },
        [WeaponType.SawBlade] = rules =>
        {
            Shots(rules).DestroyOnStop = false;
            var saw = rules.AddDropTeamSawBlade();
            (saw.DamagePeriodTicks, saw.DamageRadius, saw.MaxMeleeRange) = (2, 2, 14);
            (saw.FullChargeTicks, saw.DischargeSpeedPerTick, saw.AngularInterpolationK) = (4, 2, 0.5f);
            (saw.MinMeleeDamage, saw.MaxMeleeDamage) = (1, 5);
        },
        [WeaponType.Artillery] = rules =>
        {
            Shots(rules);
            Explode(rules, 3).ExplosionDamageAtBorder = 3;
        },
        [WeaponType.PlasmaGun] = rules =>
        {
            Shots(rules);
            Hit(rules);
            var bounce = rules.AddDropTeamProjectileBounce();
            (bounce.BounceSpeedDecreaseMod, bounce.LifeAfterCollision) = (0.5f, 20);
        },
    };

    public static TheoryData<WeaponType> AllWeapons => [.. Enum.GetValues<WeaponType>()];

    [Theory]
    [MemberData(nameof(AllWeapons))]
    public void EveryWeaponHurtsTheEnemyAndNobodyElse(WeaponType type)
    {
        var range = new ShootingRange(Weapons[type]);
        range.State.RuleBook.DropTeamWeapon[range.WeaponRules.Id]!.WeaponType = type;
        var weapon = range.State.WorldState[ShootingRange.WeaponId]!;
        // Lasers and saws work while their button is held, so they get IsActive; the rest wait for
        // a counted shot.
        if (range.WeaponRules.DropTeamLaser is not null) weapon.AddLaser().IsActive = true;
        else if (range.WeaponRules.DropTeamSawBlade is not null) weapon.AddWeaponSawBlade().IsActive = true;
        else range.Fire();
        // A weapon whose rules have this modifier needs the component as well, or its shot fails.
        if (range.WeaponRules.DropTeamDamageModifierByCharge is not null) weapon.AddDamageModifierByCharge().DamageMultiplier = 2;

        range.Tick(30);

        // The whole key list is compared, so a hit on the ally or the shooter fails the test too.
        // Distance alone does not spare the ally: a blast of radius 3 at (0, 0, 14) is 3.16 from
        // the ally's centre, within 3 + 1.
        Assert.Equal([ShootingRange.Enemy], range.Damage.Keys);
        Assert.True(range.Damage[ShootingRange.Enemy] >= 3);
    }

    [Fact]
    public void ServerAndClientSeeTheSameShot()
    {
        Action<RuleEntity> shotgun = rules =>
        {
            var shots = Shots(rules);
            (shots.IsPredicted, shots.ProjectilesPerShot) = (true, 12);
            var spread = rules.AddDropTeamProjectileDispersion();
            (spread.HalfHorizontalDispersionRad, spread.HalfVerticalDispersionRad, spread.HorizontalDispersionIsEven) = (0.2f, 0.1f, true);
            rules.AddDropTeamProjectileOscillation();
            rules.AddDropTeamProjectileVarLifetime().MinProjectileLifetimeTicks = 5;
            rules.AddDropTeamProjectileVarSpeed().MinProjectileSpeed = 0.5f;
        };

        var server = new ShootingRange(shotgun);
        var client = new ShootingRange(shotgun, isServer: false);
        // Just the server's generator is seeded anew. Equal projectiles on both sides thus show
        // that the spread does not hang on the state of that generator.
        server.State.Random!.Shots.Seed(5);
        server.Fire();
        client.Fire();
        server.Tick();
        client.Tick();

        Assert.Equal(12, server.All<Projectile>().Select(projectile => projectile.Direction).Distinct().Count());
        Assert.Equal(server.All<Projectile>(), client.All<Projectile>());
        Assert.Equal(server.All<ProjectileOscillation>(), client.All<ProjectileOscillation>());
    }

    /// <summary>
    /// With 5 projectiles per shot, a debt of 2.5 adds 2 and leaves 0.5, while a debt of exactly 1
    /// is not paid yet. A debt of 400.5 brings the shot to 30 and no further, and still just 0.5
    /// remains. Charges cap the shot: 3 give 3 projectiles, 8 give 5 and leave 3, but with 0
    /// charges all 5 fly. Null stands for a weapon without the charge component.
    /// </summary>
    [Theory]
    [InlineData(1f, null, 5, 1f, null)]
    [InlineData(2.5f, null, 7, 0.5f, null)]
    [InlineData(0f, 3, 3, 0f, 0)]
    [InlineData(0f, 0, 5, 0f, 0)]
    [InlineData(0f, 8, 5, 0f, 3)]
    [InlineData(400.5f, null, 30, 0.5f, null)]
    public void AShotPaysDebtsAndCharges(float debt, int? charges, int fired, float debtLeft, int? chargesLeft)
    {
        var range = new ShootingRange(rules => Shots(rules).ProjectilesPerShot = 5);
        if (charges is { } count) range.State.WorldState[ShootingRange.WeaponId]!.AddWeaponCharge().CurrentChargeCount = count;
        range.Shot.ProjectileDebt = debt;
        range.Fire();
        range.Tick();

        Assert.Equal(fired, range.All<Projectile>().Length);
        Assert.Equal(debtLeft, range.Shot.ProjectileDebt);
        Assert.Equal(chargesLeft, range.State.WorldState.WeaponCharge[ShootingRange.WeaponId]?.CurrentChargeCount);
    }

    [Fact]
    public void AShotThatFailsLeavesNothingBehindAndDoesNotStopTheOthers()
    {
        // These rules ask for a charge modifier whose component the weapon entity does not have,
        // which makes the shot fail.
        var range = new ShootingRange(rules =>
        {
            Shots(rules);
            rules.AddDropTeamDamageModifierByCharge();
        });
        range.AddWeapon(ShootingRange.WeaponId + 1, rules => Shots(rules));
        range.Fire();
        range.State.WorldState.WeaponShot[ShootingRange.WeaponId + 1]!.ShotsFired = 1;
        range.Tick(2);

        Assert.Equal(ShootingRange.WeaponId + 1, Assert.Single(range.All<Projectile>()).WeaponId);
        Assert.Single(range.All<ProjectileHitScan>());
        // The failed shot counts as handled, so the second tick does not try it again.
        Assert.Equal(1, range.Shot.ShotsHandled);
    }

    [Fact]
    public void AProjectileFliesForItsLifespanAndIsGoneAfterIt()
    {
        var range = new ShootingRange(rules => Shots(rules).ProjectileLifeDuration = 3);
        range.Physics.Bodies.Clear();
        range.Fire();
        var places = new List<float>();
        // Runs until there is no longer exactly one projectile. The first tick creates it at 0,
        // the next three move it by 2 each, and it rests at 6 for one more tick before it goes.
        for (range.Tick(); range.All<Projectile>() is [var projectile]; range.Tick()) places.Add(projectile.Position.Z);

        Assert.Equal([0, 2, 4, 6, 6], places);
    }

    /// <summary>
    /// The ball at 6 has its surface at 5, which the projectile, at 4 after three ticks, reaches in
    /// the fourth. A rock sends it back at half speed, 2 * 0.5 = 1. A creature does so with
    /// BounceOffAnySurface; without it the projectile stops at 5 and keeps its speed value of 2.
    /// </summary>
    [Theory]
    [InlineData(false, GameObjectType.Undefined, 0u, false)]
    [InlineData(false, GameObjectType.Tharn, ShootingRange.Enemy, true)]
    [InlineData(true, GameObjectType.Tharn, ShootingRange.Enemy, false)]
    public void ABouncingProjectileComesBackSlowerOrStopsAtCreatures(bool anySurface, GameObjectType type, uint id, bool stops)
    {
        var range = new ShootingRange(rules =>
        {
            Shots(rules).StopsOnCollision = false;
            var bounce = rules.AddDropTeamProjectileBounce();
            (bounce.BounceOffAnySurface, bounce.BounceSpeedDecreaseMod, bounce.LifeAfterCollision) = (anySurface, 0.5f, 4);
        });
        range.Physics.Bodies.Clear();
        range.Physics.Bodies.Add(new RoundBody(id, type, new Vector3(0, 0, 6), 1));
        range.Fire();
        range.Tick(4);

        var projectile = Assert.Single(range.All<Projectile>());
        Assert.Equal(stops, projectile.IsStopped);
        Assert.Equal(stops ? 2 : 1, projectile.Speed);
        Assert.Equal(stops ? 1 : -1, projectile.Direction.Z, 3);
        Assert.Equal(stops ? 5 : 3.9f, projectile.Position.Z, 3);
        // The bounce swaps the 20 ticks of life for the 4 of LifeAfterCollision, and one of them
        // is already used.
        if (!stops) Assert.Equal(3, projectile.RemainingLifespan);
    }

    /// <summary>
    /// The zone has radius 5 around the origin. With the firing point and the shooter both inside,
    /// the enemy is hurt; with either of them at 9, outside the zone, he is not.
    /// </summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(0, 9, false)]
    [InlineData(9, 0, false)]
    public void NobodyFiresAcrossTheBorderOfASafeZone(float firedAt, float standsAt, bool hurts)
    {
        var range = new ShootingRange(Weapons[WeaponType.Bullet]);
        range.Physics.Map = new SafeZones((Vector3.Zero, 5));
        range.State.WorldState.WeaponTransform[ShootingRange.WeaponId]!.Point = new Vector3(0, 0, firedAt);
        range.Fire();
        range.Tick();
        // The shooter moves after the shot was made, so the second case holds just if his position
        // is looked at later than that.
        range.State.WorldState.CTransform[ShootingRange.Shooter]!.Position = new Vector3(standsAt, 0, 0);
        range.Tick(12);

        Assert.Equal(hurts, range.Damage.ContainsKey(ShootingRange.Enemy));
    }

    [Fact]
    public void TheLastShotOfACycleIsEmpoweredAndFliesFurthest()
    {
        var range = new ShootingRange(rules =>
        {
            Shots(rules).ProjectileLifeDuration = 100;
            var perk = rules.AddDropTeamEmpoweredShotPerk();
            (perk.EmpoweredShotInterval, perk.EmpoweredShotRangeMultiplier) = (3, 2);
        });
        range.State.WorldState[ShootingRange.Shooter]!.AddEffectModifiers().AdditionalBulletsPerShot = 0.5f;
        for (var shot = 0; shot < 4; shot++)
        {
            range.Fire();
            range.Tick();
        }

        // Each projectile has aged one tick for each shot after it, hence the -3, -2 and -1. The
        // starting life grows over the cycle from 100 through 150 to 201, and the fourth shot
        // begins again at 100. Half an extra bullet per shot brings no fifth projectile within
        // these four.
        var lifespans = range.All<Projectile>().Select(projectile => projectile.RemainingLifespan);
        Assert.Equal([100 - 3, 150 - 2, 201 - 1, 100], lifespans);
        Assert.Single(range.All<ProjectileEmpowered>());
    }

    [Fact]
    public void AFlameBurnsOnceAndOverlappingCloudsPoisonOnce()
    {
        var flame = new ShootingRange(Weapons[WeaponType.Flame]);
        flame.Fire();
        flame.Tick(30);
        Assert.Equal(5, flame.Damage[ShootingRange.Enemy]);

        var clouds = new ShootingRange(Weapons[WeaponType.Spray]);
        var alone = new ShootingRange(Weapons[WeaponType.Spray]);
        // Both shots are handled in the same tick, so that the two clouds overlap all the way.
        clouds.Shot.ShotsFired = 2;
        alone.Fire();
        clouds.Tick(30);
        alone.Tick(30);
        Assert.Equal(alone.Damage[ShootingRange.Enemy], clouds.Damage[ShootingRange.Enemy]);
    }

    [Fact]
    public void ALancePiercesCreaturesAndShrinksAtARock()
    {
        var range = new ShootingRange(Weapons[WeaponType.PlasmaLance]);
        // The rock's face is at 30. Made at 0 in the first tick and moving by 2 in each later one,
        // the head gets there in tick 16; in tick 17 it stays while the tail closes up behind it.
        range.Physics.Bodies.Add(new RoundBody(0, GameObjectType.Undefined, new Vector3(0, 0, 31), 1));
        range.Fire();
        range.Tick(17);
        var (head, lance) = (Assert.Single(range.All<Projectile>()), Assert.Single(range.All<PlasmaLance>()));
        Assert.Equal(30, head.Position.Z, 3);
        Assert.InRange(lance.TailPosition.Z, 20, 29.9f);

        range.Tick(10);
        Assert.Empty(range.All<Projectile>());
    }

    [Fact]
    public void ASawHurtsMoreWithChargeAndRestsWithoutItsButton()
    {
        var range = new ShootingRange(Weapons[WeaponType.SawBlade]);
        var saw = range.State.WorldState[ShootingRange.WeaponId]!.AddWeaponSawBlade();
        range.Tick(10);
        Assert.Empty(range.Damage);
        Assert.Equal(saw.SawProjectileId, range.State.Projectiles!.GetTable<SawBlade>().EntityAt(0).Id);

        saw.IsActive = true;
        // Ten ticks are more than the 4 needed for a full charge, at which the damage is the
        // maximum of 5.
        range.Tick(10);
        Assert.Equal(1, Assert.Single(range.All<SawBlade>()).ChargeNormalized);
        Assert.Equal(5, Assert.Single(range.All<SphereDamagePeriodic>()).Damage);

        saw.IsActive = false;
        // At 2 points a tick, a charge of 4 is gone after two ticks. Damage from the time of
        // running down is cleared next, so that the ten ticks after it have to be quiet by
        // themselves.
        range.Tick(4);
        range.Damage.Clear();
        range.Tick(10);
        Assert.Empty(range.Damage);
        Assert.Equal(0, Assert.Single(range.All<SawBlade>()).ChargeTicks);

        // The saw's projectile goes with the weapon's saw component, not with the button.
        range.State.WorldState.WeaponSawBlade.Clear();
        range.Tick();
        Assert.Empty(range.All<Projectile>());
    }

    [Fact]
    public void ABeamLastsWhileItsLaserIsOnAndLaysATrailOfMines()
    {
        var range = new ShootingRange(Weapons[WeaponType.ExplodingLaser]);
        range.Physics.Bodies.Clear();
        range.Physics.Bodies.Add(new RoundBody(0, GameObjectType.Undefined, new Vector3(0, 0, 50), 20));
        range.State.WorldState[ShootingRange.Shooter]!.AddExplodingLaser();
        var mines = range.State.WorldState[ShootingRange.Shooter]!.AddMineList();
        var laser = range.State.WorldState[ShootingRange.WeaponId]!.AddLaser();
        var aim = range.State.WorldState.WeaponTransform[ShootingRange.WeaponId]!;

        // The rock's face is at 50 - 20 = 30. Three ticks with a steady aim leave one mine there,
        // not three.
        laser.IsActive = true;
        range.Tick(3);
        Assert.Equal(30, Assert.Single(range.All<Projectile>()).Position.Z, 3);
        Assert.Equal(30, Assert.Single(mines.Items.ToArray()).Position.Z, 3);

        // Swept a little, the beam fills the gap half way; swept far, it starts anew where it hits.
        aim.Direction = Vector3.Normalize(new Vector3(0.1f, 0, 1));
        range.Tick();
        // The ray along (0.1, 0, 1) meets the rock at x = 3.02, so a mine at about 1.51 lies half
        // way from the first one at 0.
        Assert.InRange(mines.CmpAt(1).Position.X, 1.4f, 1.6f);
        aim.Direction = Vector3.Normalize(new Vector3(-0.35f, 0, 1));
        range.Tick();
        // This swing ends at x = -11.9, too far for filling the gap, so the mine lies exactly at
        // the beam's end.
        Assert.Equal(range.All<Projectile>()[0].Position, mines.CmpAt(2).Position);

        laser.IsActive = false;
        range.Tick();
        Assert.Empty(range.All<Projectile>());
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void AHomingProjectileFindsTheEnemyThatItsShooterSees(bool isHidden, bool hurts)
    {
        var range = new ShootingRange(Weapons[WeaponType.NeedleGun]);
        // Just the ball moves; CTransform still says (0, 0, 15), where the weapon aims. A straight
        // flight would pass 8 units from the ball's centre, so a hit means that the projectile has
        // turned.
        range.Physics.Bodies.First(body => body.EntityId == ShootingRange.Enemy).Center = new Vector3(-8, 0, 15);
        range.State.WorldState[ShootingRange.Enemy]!.AddEffectModifiers().Invisible = isHidden;
        range.Fire();
        range.Tick(20);

        Assert.Equal(hurts, range.Damage.ContainsKey(ShootingRange.Enemy));
    }

    [Fact]
    public void ATeslaBeamChargesItsTargetWithOneEmitter()
    {
        var range = new ShootingRange(Weapons[WeaponType.TeslaGun]);
        range.State.WorldState[ShootingRange.WeaponId]!.AddLaser().IsActive = true;
        range.Tick(3);

        var emitter = Assert.Single(range.State.WorldState.ElectricArcEmitterList[ShootingRange.Enemy]!.Items.ToArray());
        // Three ticks of a beam that does 5 add up to 15 in a single emitter, which works until
        // the current tick.
        Assert.Equal((ShootingRange.Shooter, 15f, range.State.Time), (emitter.OwnerId, emitter.AccumulatedDamage, emitter.WorkTillTick));
        Assert.NotNull(range.State.WorldState.ElectricArcList[ShootingRange.Enemy]);
    }

    [Fact]
    public void HitsOfACreatureOrItsWeakSpotBringEffectsAndStacksToTheCreature()
    {
        var range = new ShootingRange(rules =>
        {
            Shots(rules);
            Hit(rules);
            rules.AddDropTeamWeaponStacks().HitMultiplier = 2;
            rules.AddAbilityOnProjectileHitTriggers().Add().EffectRulesId = 77;
        });
        range.State.RuleBook.AbilityOnProjectileHitTriggers[range.WeaponRules.Id]!.CmpAt(0).AbilityStage = AbilityStage.FirstStage;
        range.State.WorldState.CreateEntity().AddAbility().Stage = AbilityStage.FirstStage;
        var stacks = range.State.WorldState[ShootingRange.Shooter]!.AddWeaponStacks();
        range.State.WorldState.CreateEntity(30).AddTharnWeakSpot().AvatarId = ShootingRange.Enemy;
        // The weak spot's face is at 13 and the creature's at 14, so the step from 12 to 14 meets
        // both, and the ray reports the weak spot first because it was inserted first. Out of this
        // must come one effect and one gain of 2 stacks, booked on the creature and not on id 30.
        range.Physics.Bodies.Insert(0, new RoundBody(30, GameObjectType.TharnWeakSpot, new Vector3(0, 0, 14), 1));
        range.Fire();
        range.Tick(10);

        Assert.Equal([(ShootingRange.Enemy, 77u)], range.Effects.Created);
        Assert.Equal(2, stacks.StacksExact);
        Assert.Equal(ShootingRange.Enemy, stacks.LastTargetId);
    }

    /// <summary>
    /// Speed times life gives a reach of 2 * 20 = 40 units, well past the enemy at 15. The
    /// component is returned so that a caller can change single values.
    /// </summary>
    private static Tharn.Common.RuleBook.DropTeamProjectile Shots(RuleEntity rules)
    {
        var shots = rules.AddDropTeamProjectile();
        (shots.ProjectileSpeed, shots.ProjectileLifeDuration, shots.ProjectilesPerShot) = (2, 20, 1);
        return shots;
    }

    private static Tharn.Common.RuleBook.DropTeamProjectileDirectDamage Hit(RuleEntity rules)
    {
        var hit = rules.AddDropTeamProjectileDirectDamage();
        hit.Damage = 5;
        return hit;
    }

    private static Tharn.Common.RuleBook.DropTeamProjectileExplosive Explode(RuleEntity rules, float radius)
    {
        var explosion = rules.AddDropTeamProjectileExplosive();
        (explosion.ExplosionHitRadius, explosion.DetonationRadius) = (radius, 0.5f);
        explosion.ExplosionDamageInCenter = explosion.ExplosionDamageAtBorder = 5;
        return explosion;
    }
}
