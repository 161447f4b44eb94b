using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Components;

/// <summary>A beam that stays on its weapon's muzzle.</summary>
public struct Laser : IComponentData;

/// <summary>The beam lays mines along the geometry that it sweeps.</summary>
public struct LaserMine : IComponentData;

/// <summary>The beam charges enemies with electric arcs.</summary>
public struct Tesla : IComponentData;

/// <summary>A projectile with a length: its tail follows the head.</summary>
public struct PlasmaLance : IComponentData
{
    public Vector3 TailPosition;
    public float TailSpeed;
}

public struct PlasmaLanceDamage : IComponentData
{
    /// <summary>The first tick in which the lance may hurt again.</summary>
    public int DamageTick;
}

/// <summary>A blade in front of its weapon, which reaches further the longer it runs.</summary>
public struct SawBlade : IComponentData
{
    /// <summary>Switched on; follows the weapon one tick late.</summary>
    public bool IsActive;
    public int ChargeTicks;
    public float ChargeNormalized;
    public float Radius;

    /// <summary>Reach without charge.</summary>
    public float MinRange;

    /// <summary>Reach with full charge.</summary>
    public float MaxRange;

    /// <summary>The way that the blade now reaches out further to a surface ahead of it.</summary>
    public float BonusRangeFromHitScan;
    public float MaxBonusHitScanRange;
    public float MaxBonusRangeFromRotation;

    /// <summary>The share of the way to the weapon's direction that the blade turns each tick.</summary>
    public float AngularInterpolationK;
    public float HitScanInterpolationK;
    public int FullChargeTicks;
    public int DischargeSpeedPerTick;
}

/// <summary>The blade's periodic damage without charge and with full charge.</summary>
public struct SawBladeDamage : IComponentData
{
    public float MinMeleeDamage;
    public float MaxMeleeDamage;
}

/// <summary>A fully charged blade is thrown when the button is released.</summary>
public struct SawBladeShot : IComponentData
{
    public uint PerkId;
    public int RandomSeed;
}
