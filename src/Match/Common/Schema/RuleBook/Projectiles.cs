namespace Tharn.Common.RuleBook;

/// <summary>A weapon that fires projectiles; the other rows of this file add to it.</summary>
public sealed partial class DropTeamProjectile
{
    [Once(12)] public int CooldownTicks;
    [Once] public bool DestroyOnStop = true;
    [Once] public bool IsPredicted;
    [Once] public bool PerformHitScans = true;
    [Once(9)] public int ProjectileLifeDuration;
    [Once(17, Scale = 100)] public float ProjectileSpeed;
    [Once(5)] public int ProjectilesPerShot;
    [Once] public bool StopsOnCollision = true;
}

/// <summary>The projectile gains or loses speed.</summary>
public sealed partial class DropTeamProjectileAcceleration
{
    [Once(16, Scale = 10, Offset = 2000f)] public float ProjectileAcceleration;
    [Once(17, Scale = 100)] public float ProjectileSpeedMax;
    [Once(17, Scale = 100)] public float ProjectileSpeedMin;
}

/// <summary>The projectile falls.</summary>
public sealed partial class DropTeamProjectileBallistic
{
    [Once(18, Scale = 1000, Offset = 100f)] public float GravityPerTick;
}

public sealed partial class DropTeamProjectileBounce
{
    [Once] public bool BounceOffAnySurface;
    [Once(10, Scale = 1000)] public float BounceSpeedDecreaseMod;
    [Once(11)] public int LifeAfterCollision;
    [Once(14, Scale = 1000)] public float MovementStopThreshold;
}

/// <summary>What a hit does.</summary>
public sealed partial class DropTeamProjectileDirectDamage
{
    [Once(Scale = 10)] public float Damage;
    public int DamageTypeIndex;
}

/// <summary>How far shots stray.</summary>
public sealed partial class DropTeamProjectileDispersion
{
    [Once(16, Scale = 10000)] public float HalfHorizontalDispersionRad;
    [Once(16, Scale = 10000)] public float HalfVerticalDispersionRad;
    [Once] public bool HorizontalDispersionIsEven;
    [Once] public bool VerticalDispersionIsEven;
}

/// <summary>The projectile explodes.</summary>
public sealed partial class DropTeamProjectileExplosive
{
    [Once(8, Scale = 10)] public float DetonationRadius;
    public float ExplosionDamageAtBorder;
    public float ExplosionDamageInCenter;
    public int ExplosionDamageTypeIndex;
    [Once(8, Scale = 10)] public float ExplosionHitRadius;
}

/// <summary>The projectile turns towards its target.</summary>
public sealed partial class DropTeamProjectileFollow
{
    [Once(7, Scale = 100)] public float FollowAmountIdle;
    [Once(7, Scale = 100)] public float FollowAmountLocked;
    [Once(13, Scale = 10)] public float TargetLockRadius;
}

/// <summary>The projectile winds its way.</summary>
public sealed partial class DropTeamProjectileOscillation
{
    [Once(13, Scale = 10)] public float AmplitudeH;
    [Once(13, Scale = 10)] public float AmplitudeV;
    [Once] public bool EnabledByDefault = true;
    [Once] public bool OscillateUniformH;
    [Once] public bool OscillateUniformV;
    [Once(13, Scale = 100)] public float TimeCoefH;
    [Once(13, Scale = 100)] public float TimeCoefV;
}

/// <summary>The lifetime of each projectile is drawn anew, from this value up.</summary>
public sealed partial class DropTeamProjectileVarLifetime
{
    [Once(8)] public int MinProjectileLifetimeTicks;
}

/// <summary>The speed of each projectile is drawn anew, from this value up.</summary>
public sealed partial class DropTeamProjectileVarSpeed
{
    [Once(17, Scale = 100)] public float MinProjectileSpeed;
}
