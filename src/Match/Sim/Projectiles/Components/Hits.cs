using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Components;

/// <summary>Casts a ray along its path of the tick and notes what it hits.</summary>
public struct ProjectileHitScan : IComponentData;

/// <summary>What a projectile's ray hit. Not to be confused with the rule book's filter of the same name.</summary>
public enum HitTargetType : byte
{
    Terrain = 0,
    Tower = 1,
    Tharn = 2,
    Summon = 3,
    Wall = 4,
}

/// <summary>How the target stands to the projectile's team.</summary>
public enum HitTargetAllegiance : byte
{
    None = 0,
    Ally = 1,
    Enemy = 2,
}

/// <summary>What the projectile hit in this tick; gone at the start of the next one.</summary>
public struct ProjectileHitScanResult : IComponentData
{
    /// <summary>The entity hit; of a weak spot, its creature or tower; 0 for terrain.</summary>
    public uint TargetId;

    /// <summary>The weak spot hit, or 0.</summary>
    public uint TargetWeakSpotId;
    public HitTargetType TargetType;
    public HitTargetAllegiance TargetAllegiance;
    public Vector3 HitPoint;
    public Vector3 HitNormal;

    /// <summary>A tower's body is geometry to a projectile, its weak spots are not.</summary>
    public readonly bool IsGeometryHit() =>
        TargetType == HitTargetType.Terrain || (TargetType == HitTargetType.Tower && TargetWeakSpotId == 0);

    public readonly bool IsEnemyTharnHit() => TargetType == HitTargetType.Tharn && TargetAllegiance == HitTargetAllegiance.Enemy;
}

/// <summary>Stops as soon as an enemy is this near.</summary>
public struct StopOnTouch : IComponentData
{
    public float Radius;
}

/// <summary>A creature that this projectile hit in this tick.</summary>
public struct TharnHit : IComponentListData
{
    public uint TharnId;
}

/// <summary>A target that this projectile has hurt and won't hurt again.</summary>
public struct BlackListedTarget : IComponentListData
{
    public uint TargetId;
}
