namespace Tharn.Common.WorldState;

/// <summary>One weapon of a creature, an entity of its own.</summary>
public sealed partial class Weapon
{
    [Once(Ref)] public uint ChargeId;
    [Once(Ref)] public uint OwnerId;
    [Once(11)] public uint StatsId;
    [Once(2)] public int WeaponIndex;
}

/// <summary>The entity reserved for the weapon of a slot.</summary>
public sealed partial class WeaponSlot
{
    [Once] public uint WeaponId;
}

/// <summary>Where a weapon sits and points.</summary>
public sealed partial class WeaponTransform
{
    [Live] public bool CanShoot;
    [Live(8, Scale = 100, Offset = 1f)][Blend(Spherical)] public Vector3 Direction = Vector3.UnitZ;
    [Live(12, Scale = 10, Offset = 200f)] public float GunAngleX;
    [Live(12, Scale = 10, Offset = 200f)] public float LeverAngleY;
    [Blend(Linear)] public Vector3 Point;
}

/// <summary>The shots of a weapon that fires projectiles.</summary>
public sealed partial class WeaponShot
{
    [Live(16)] public int CooldownTillTick;
    [Live(7, Scale = 100, Optional = true)] public float ProjectileDebt;
    [Live(16)] public int ShotsFired;
    public int ShotsHandled;
    [Live(17, Scale = 100, Offset = 600f)] public Vector3 TargetPosition;
}

/// <summary>What changes the shots of this tick; each side works it out itself.</summary>
public sealed partial class WeaponShotMods
{
    public int BonusProjectilesPerShot;
    public float DispersionDecreaseMultiplierH = 1;
    public float DispersionDecreaseMultiplierV = 1;
    public float DispersionIncreaseMultiplierH = 1;
    public float DispersionIncreaseMultiplierV = 1;
    public bool IsEmpowered;
    public float RangeFlatBonus = 1;
    public float RangeMultiplier = 1;
}

/// <summary>The ammunition of one weapon, or of all weapons of a creature that share it.</summary>
public sealed partial class WeaponCharge
{
    [Once(Ref)] public uint AvatarId;
    [Live(16)] public int ChargeTick;
    [Live(10)] public int CurrentChargeCount;
    [Live(16)] public int DecreasedAt;
    [Live(11)] public uint RulesId;
}

/// <summary>How a weapon's charge changes its damage.</summary>
public sealed partial class DamageModifierByCharge
{
    public float DamageMultiplier;
    [Live(7, Scale = 100)] public float NormalizedDamageMultiplier;
}

/// <summary>Hits on one target after another, which add up to an effect.</summary>
public sealed partial class WeaponStacks
{
    public uint LastTargetId;
    public uint RulesId;
    [Live(16)] public int Stacks;
    public float StacksExact;
    public int TimeoutTick;
}

/// <summary>How many stacks the next effect of the weapon takes.</summary>
public sealed partial class WeaponEffect
{
    [Live(16)] public int LastActivationStacks;
    [Live(16)] public int NextActivationStacks;
}

public sealed partial class WeaponTarget
{
    [Live] public uint TargetId;
}

/// <summary>How often and how hard an enemy was hit lately, for perks that reward it.</summary>
public sealed partial class TargetsHitByWeapon
{
    public float Damage;
    [Live] public int EffectDisposeTick;
    [Live] public int HitCount;
    [Live] public uint TargetId;
}

/// <summary>The beam of a laser weapon.</summary>
public sealed partial class Laser
{
    [Live(16)] public int ActivationTick;
    [Live] public bool IsActive;
}

/// <summary>The creature's laser lays a line of mines that explode together.</summary>
public sealed partial class ExplodingLaser
{
    public int ExplosionTick;
}

public sealed partial class WeaponSawBlade
{
    [Live] public bool IsActive;
    public uint SawProjectileId;
}

/// <summary>A mine that the creature laid.</summary>
public sealed partial class Mine
{
    public int DetonationTick;
    public float FlatDamageBonus;
    [Once(6, Scale = 2, Optional = true)] public float FlatRadiusBonus;
    [Once(14, Scale = 20, Offset = 300f)] public Vector3 Position;
}

/// <summary>An infection by needles: enough hits make it throw projectiles at others.</summary>
public sealed partial class NeedleGunHitCounter
{
    [Live(8)] public int HitCount;
    public int LastUpdated;
    [Live(Ref)] public uint SourceAvatarId;
    [Live(11)] public uint SourceDropTeamId;
    [Live(16, Bias = 1)] public int SpawnAtTick = -1;
}

/// <summary>Hits in sniper mode, until the perk that counts them starts.</summary>
public sealed partial class SniperProjectileImpactCounter
{
    [Live] public int Count;
}

/// <summary>A beam that hits this creature and jumps on to others.</summary>
public sealed partial class ElectricArcEmitter
{
    public float AccumulatedDamage;
    public int BounceCount;
    public int BounceCountIncreaseTick;
    public bool Bounced;
    public int CreationTick;
    public uint DropTeamId;
    public uint OwnerId;
    public int WorkTillTick;
}

/// <summary>One station of an electric arc, in order, for display.</summary>
public sealed partial class ElectricArc
{
    [Live(Ref)] public uint TransformId;
}
