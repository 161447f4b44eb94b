using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Components;

/// <summary>Hurts the one enemy that the ray hit.</summary>
public struct SingleTargetDamage : IComponentData
{
    public float Damage;
    public int DamageTypeIndex;
}

/// <summary>Scales the damage of a laser by its weapon's charge.</summary>
public struct ChargeDamageModifier : IComponentData
{
    public float DamageMultiplier;
    public float NormalizedDamageMultiplier;
    public float BaseDamage;

    /// <summary>Charged shots always deal the first damage type.</summary>
    public readonly SingleTargetDamage ScaledDamage() => new() { Damage = BaseDamage * DamageMultiplier };
}

/// <summary>Hurts every enemy that comes near, each one once: a flame.</summary>
public struct SphereDamageConstant : IComponentData
{
    public float Radius;
    public float Damage;
    public int DamageTypeIndex;
}

/// <summary>Explodes when it stops, with the same damage everywhere.</summary>
public struct SphereDamageOnStop : IComponentData
{
    public float Radius;
    public float Damage;
    public int DamageTypeIndex;
}

/// <summary>Explodes when it stops, with a damage that changes from the centre to the border.</summary>
public struct SphereVariableDamageOnStop : IComponentData
{
    public float Radius;
    public float DamageInCenter;
    public float DamageAtBorder;
    public int DamageTypeIndex;
}

/// <summary>Hurts every enemy around it on each tick that is a multiple of the period.</summary>
public struct SphereDamagePeriodic : IComponentData
{
    public int PeriodTicks;
    public float Radius;
    public float Damage;
    public int DamageTypeIndex;
}

/// <summary>As <see cref="SphereDamagePeriodic"/>, but clouds of one owner don't add up on a target.</summary>
public struct SphereDamagePoison : IComponentData
{
    public int PeriodTicks;
    public float Radius;
    public float Damage;
    public int DamageTypeIndex;
}

/// <summary>Puts a status effect on every creature that the projectile hits.</summary>
public struct EffectOnTharnHit : IComponentData
{
    public uint EffectId;
}

/// <summary>Every creature hit adds stacks to the owner's weapon.</summary>
public struct WeaponHitStack : IComponentData
{
    public float StacksPerHit;
    public int TimeoutTicks;
}
