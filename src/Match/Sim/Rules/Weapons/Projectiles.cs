/*
 * Describes how a weapon's shots fly. WeaponProjectileSettings writes the basic row with cooldown,
 * speed, lifetime and count, and the other classes add rows beside it for acceleration, gravity,
 * bouncing, homing, swinging and a spread of lifetime or speed. No class here reads what another
 * one wrote, so a weapon combines them by listing them among its parts. The bounce also reaches
 * into the basic row, to keep shots from stopping where they hit.
 */
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;

namespace Tharn.Settings.Weapons;

/// <summary>Every weapon that shoots something.</summary>
public sealed class WeaponProjectileSettings : WeaponSettingsBase
{
    public BoolParameter IsPredicted = new("parameters/is_predicted", true, isOptional: true);
    /// <summary>
    /// The row counts this in ticks, so a time parameter has to fill it. At 20 ticks per second the
    /// default of half a second is 10 ticks.
    /// </summary>
    public TimeParameter Cooldown = new("parameters/cooldown", 0.5);
    public TimeParameter ProjectileLifeTime = new("parameters/bullet_lifetime", 3);
    public SpeedParameter Speed = new("parameters/bullet_speed", 10);
    public IntParameter ProjectilesPerShot = new("parameters/bullets_per_shot", 5);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        // The bounce, plasma lance and saw blade settings write to this kind of row too. The saw
        // blade sets IsPredicted and ProjectilesPerShot to fixed values, so it belongs after this
        // part in the weapon's list; otherwise the attributes resolved here would replace them.
        var row = entity.AddDropTeamProjectile();
        IsPredicted.ResolveValue(ruleBook, bundle, ref row.IsPredicted);
        Cooldown.ResolveValue(ruleBook, bundle, ref row.CooldownTicks);
        Speed.ResolveValue(ruleBook, bundle, ref row.ProjectileSpeed);
        ProjectilesPerShot.ResolveValue(ruleBook, bundle, ref row.ProjectilesPerShot);
        ProjectileLifeTime.ResolveValue(ruleBook, bundle, ref row.ProjectileLifeDuration);
    }
}

/// <summary>Projectiles that gain or lose speed.</summary>
public sealed class WeaponProjectileAccelerationSettings : WeaponSettingsBase
{
    /// <summary>
    /// A limit for shots whose speed changes in flight. Its key differs from bullet_speed_min,
    /// which WeaponProjectileVariableSpeedSettings reads for the slowest shot of a salvo, so
    /// setting one doesn't set the other.
    /// </summary>
    public SpeedParameter MinSpeed = new("parameters/bullet_speed_min_limit", 50);
    public SpeedParameter MaxSpeed = new("parameters/bullet_speed_max_limit", 300);
    public AccelerationParameter Acceleration = new("parameters/bullet_acceleration", 20);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamProjectileAcceleration();
        MinSpeed.ResolveValue(ruleBook, bundle, ref row.ProjectileSpeedMin);
        MaxSpeed.ResolveValue(ruleBook, bundle, ref row.ProjectileSpeedMax);
        Acceleration.ResolveValue(ruleBook, bundle, ref row.ProjectileAcceleration);
    }
}

/// <summary>Projectiles that fall.</summary>
public sealed class WeaponProjectileBallisticSettings : WeaponSettingsBase
{
    /// <summary>
    /// The field is GravityPerTick while the attribute is an ordinary acceleration, so the
    /// parameter's type matters: a FloatParameter would skip the conversion for accelerations.
    /// </summary>
    public AccelerationParameter Gravity = new("parameters/gravity_acceleration", 8);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamProjectileBallistic();
        Gravity.ResolveValue(ruleBook, bundle, ref row.GravityPerTick);
    }
}

/// <summary>Projectiles that bounce until their fuse runs out.</summary>
public sealed class WeaponProjectileBounceSettings : WeaponSettingsBase
{
    /// <summary>
    /// Shares its key with the mine's ExplosionDelay, but has a default of 1 instead of 3 and fills
    /// LifeAfterCollision. A weapon with both parts takes both times from the one attribute.
    /// </summary>
    public TimeParameter LifeAfterCollision = new("parameters/delay_before_explosion", 1);
    public SpeedParameter MovementStopThreshold = new("parameters/after_bounce_speedlimit_ms", 0.1);
    public FloatParameter BounceSpeedDecrease = new("parameters/bounce_speed_decrease", 0.7);
    /// <summary>
    /// Starts disabled, so a weapon has to enable it before its attribute can count.
    /// </summary>
    public BoolParameter BounceOffAnySurface = new("parameters/bounce_off_any_surface", false, isOptional: true) { IsEnabled = false };

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        // A shot can only bounce if its first contact doesn't stop it, so the flag in the basic
        // row is cleared as well. WeaponProjectileSettings doesn't write StopsOnCollision, so
        // neither part overwrites the other's values.
        entity.AddDropTeamProjectile().StopsOnCollision = false;
        var row = entity.AddDropTeamProjectileBounce();
        LifeAfterCollision.ResolveValue(ruleBook, bundle, ref row.LifeAfterCollision);
        MovementStopThreshold.ResolveValue(ruleBook, bundle, ref row.MovementStopThreshold);
        BounceSpeedDecrease.ResolveValue(ruleBook, bundle, ref row.BounceSpeedDecreaseMod);
        BounceOffAnySurface.ResolveValue(ruleBook, bundle, ref row.BounceOffAnySurface);
    }
}

/// <summary>Projectiles that turn toward a target.</summary>
public sealed class WeaponProjectileFollowSettings : WeaponSettingsBase
{
    /// <summary>
    /// Zero by default, against 0.5 for FollowAmountLocked: without attributes the row asks for no
    /// turning as long as there is no target.
    /// </summary>
    public FloatParameter FollowAmountIdle = new("parameters/follow_idle", 0);
    public FloatParameter FollowAmountLocked = new("parameters/follow_locked", 0.5);
    public FloatParameter TargetLockRadius = new("parameters/lock_radius", 10);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamProjectileFollow();
        FollowAmountIdle.ResolveValue(ruleBook, bundle, ref row.FollowAmountIdle);
        FollowAmountLocked.ResolveValue(ruleBook, bundle, ref row.FollowAmountLocked);
        TargetLockRadius.ResolveValue(ruleBook, bundle, ref row.TargetLockRadius);
    }
}

/// <summary>Projectiles that swing about their path.</summary>
public sealed class WeaponProjectileOscillationSettings : WeaponSettingsBase
{
    /// <summary>
    /// The key speaks of a period, but this is a FloatParameter and not a TimeParameter, so the
    /// number isn't converted as a time. Changing the type would change the scale of the swing for
    /// existing attributes. The same holds for TimeCoefH.
    /// </summary>
    public FloatParameter TimeCoefV = new("parameters/oscillation_period_v", 2);
    public FloatParameter TimeCoefH = new("parameters/oscillation_period_h", 2);
    public FloatParameter AmplitudeV = new("parameters/oscillation_amplitude_v", 2);
    public FloatParameter AmplitudeH = new("parameters/oscillation_amplitude_h", 2);
    public BoolParameter OscillateUniformV = new("parameters/oscillation_uniform_v", false, isOptional: true);
    public BoolParameter OscillateUniformH = new("parameters/oscillation_uniform_h", false, isOptional: true);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamProjectileOscillation();
        TimeCoefV.ResolveValue(ruleBook, bundle, ref row.TimeCoefV);
        TimeCoefH.ResolveValue(ruleBook, bundle, ref row.TimeCoefH);
        AmplitudeV.ResolveValue(ruleBook, bundle, ref row.AmplitudeV);
        AmplitudeH.ResolveValue(ruleBook, bundle, ref row.AmplitudeH);
        OscillateUniformV.ResolveValue(ruleBook, bundle, ref row.OscillateUniformV);
        OscillateUniformH.ResolveValue(ruleBook, bundle, ref row.OscillateUniformH);
    }
}

/// <summary>Projectiles of one shot that live differently long.</summary>
public sealed class WeaponProjectileVariableLifetimeSettings : WeaponSettingsBase
{
    /// <summary>
    /// Only the lower bound is written here; the ordinary lifetime comes from bullet_lifetime in
    /// WeaponProjectileSettings. By default they are 1 and 3 seconds. Nothing in Fill compares the
    /// two, so the attributes have to keep them in order.
    /// </summary>
    public TimeParameter MinProjectileLifeTime = new("parameters/bullet_lifetime_min", 1);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamProjectileVarLifetime();
        MinProjectileLifeTime.ResolveValue(ruleBook, bundle, ref row.MinProjectileLifetimeTicks);
    }
}

/// <summary>Projectiles of one shot that fly differently fast.</summary>
public sealed class WeaponProjectileVariableSpeedSettings : WeaponSettingsBase
{
    /// <summary>
    /// The lower bound beside the ordinary bullet_speed of WeaponProjectileSettings, by default 5
    /// against 10. As with the lifetimes, their order is up to the attributes.
    /// </summary>
    public SpeedParameter MinSpeed = new("parameters/bullet_speed_min", 5);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamProjectileVarSpeed();
        MinSpeed.ResolveValue(ruleBook, bundle, ref row.MinProjectileSpeed);
    }
}
