namespace Tharn.Common.RuleBook;

/// <summary>The creature's weapon; the other rows of this file say what it fires and does.</summary>
public sealed partial class DropTeamWeapon
{
    [Once] public float NozzleOffset;
    [Once(14, Scale = 10)] public float Range;
    [Once(2)] public int WeaponCount;
    [Once(4)] public WeaponType WeaponType;
}

/// <summary>The weapon has charges that fill again.</summary>
public sealed partial class DropTeamWeaponCharge
{
    [Once(10)] public int ChargingSpeed;
    [Once] public bool IsSharedPool;
    [Once(10)] public int MaxChargeCount;
    [Once(12)] public int MaxChargeTicks;
    [Once(12)] public int MinChargeTicks;
}

/// <summary>The damage depends on the charge.</summary>
public sealed partial class DropTeamDamageModifierByCharge
{
    [Once(8, Scale = 10, Offset = 10f)] public float DamageChangeMultiplier;
    [Once(7, Scale = 10)] public float DamageMultiplier;
    [Once(7, Scale = 10)] public float MaxDamageMultiplier;
    [Once(7, Scale = 10)] public float MinDamageMultiplier;
}

/// <summary>Hits or damage add up to stacks.</summary>
public sealed partial class DropTeamWeaponStacks
{
    public float HitMultiplier;
    [Once] public WeaponStackingMode Mode;
    public int StacksTimeoutTicks;
}

/// <summary>The effect that enough stacks cause.</summary>
public sealed partial class DropTeamWeaponEffect
{
    [Once(Ref)] public uint EffectRulesId;
    [Once(6)] public int StacksToTriggerEffect;
}

/// <summary>The weapon is a beam; that the row is there says it all.</summary>
public sealed partial class DropTeamLaser;

/// <summary>The weapon breathes fire.</summary>
public sealed partial class DropTeamFlamethrower
{
    [Once(Scale = 10)] public float Damage;
    public int DamageTypeIndex;
    [Once(Scale = 10)] public float HitRadius;
}

/// <summary>The weapon leaves poison clouds.</summary>
public sealed partial class DropTeamSpraygun
{
    [Once(14, Scale = 10)] public float Damage;
    public int DamageTypeIndex;
    [Once(14, Scale = 100)] public float HitRadius;
}

/// <summary>The beam jumps from target to target.</summary>
public sealed partial class DropTeamTeslaGun
{
    public int BounceAddTime;
    public float BounceDamageCoef;
    public int BounceDamageTypeIndex;
    public float BounceRadius;
    public int BouncesStart;
    public int FirstBounceAddTime;
}

/// <summary>The projectile draws a tail that burns.</summary>
public sealed partial class DropTeamPlasmaLance
{
    [Once(5)] public int DamageInterval;
    [Once(20, Scale = 10)] public float DamagePerInstance;
    public int DamageTypeIndex;
    [Once(14, Scale = 10, Offset = -0.1f)] public float MinLength;
    [Once(14, Scale = 10)] public float Radius;
    [Once(9, Scale = 10, Offset = 20f)] public float TailAcceleration;
    [Once(10, Scale = 10)] public float TailSpeedMax;
    [Once(10, Scale = 10)] public float TailSpeedMin;
}

/// <summary>The weapon is a saw, held in front and charged up.</summary>
public sealed partial class DropTeamSawBlade
{
    [Once(7, Scale = 100)] public float AngularInterpolationK;
    public int DamagePeriodTicks;
    [Once(8, Scale = 10)] public float DamageRadius;
    public int DamageTypeIndex;
    [Once(4, Bias = -1)] public int DischargeSpeedPerTick;
    [Once(6)] public int FullChargeTicks;
    [Once(9, Scale = 10)] public float HitScanBonusRange;
    [Once(9, Scale = 100)] public float HitScanInterpolationK;
    [Once(8, Scale = 10)] public float MaxBonusRangeFromRotation;
    public float MaxMeleeDamage;
    [Once(9, Scale = 10)] public float MaxMeleeRange;
    public float MinMeleeDamage;
}

/// <summary>Damage from above.</summary>
public sealed partial class DropTeamArtillery
{
    [Once(Scale = 10)] public float Damage;
    [Once(Scale = 10)] public float HitRadius;
}

/// <summary>The weapon lays mines.</summary>
public sealed partial class DropTeamMine
{
    public float ExplosionDamage;
    public int ExplosionDamageTypeIndex;
    [Once(12)] public int ExplosionDelayTicks;
    public float ExplosionRadius;
}

/// <summary>Every projectile that collides lays a mine; that the row is there says it all.</summary>
public sealed partial class DropTeamMineOnCollision;
