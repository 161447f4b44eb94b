using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Components;

/// <summary>Changes the speed by the same amount each tick, within bounds.</summary>
public struct ProjectileAcceleration : IComponentData
{
    public float Acceleration;
    public float MaxSpeed;
    public float MinSpeed;
}

/// <summary>Falls: the speed downward grows by this much each tick.</summary>
public struct ProjectileBallistic : IComponentData
{
    public float GravityPerTick;
}

public enum BounceMode : byte
{
    AnySurface = 0,

    /// <summary>Stops at everything that is not geometry.</summary>
    GeometryOnly = 1,
}

/// <summary>Bounces off what it hits.</summary>
public struct ProjectileBounce : IComponentData
{
    public BounceMode Mode;
    public int BounceCount;
    public int LastBounceTick;
}

/// <summary>Steers towards a point: the one that the shooter aimed at, or the nearest enemy.</summary>
public struct ProjectileFollow : IComponentData
{
    public Vector3 TargetLocation;

    /// <summary>A world-state entity that is never chosen.</summary>
    public uint IgnoreTargetId;

    /// <summary>An enemy is near enough to be followed closely.</summary>
    public bool IsLocked;
}

/// <summary>Wobbles around its line of flight.</summary>
public struct ProjectileOscillation : IComponentData
{
    /// <summary>The phase in ticks, by which the projectiles of one shot differ.</summary>
    public int TimeOffset;
    public int TicksPassed;
}
