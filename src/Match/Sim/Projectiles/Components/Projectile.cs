using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Components;

/// <summary>What every projectile has. All its other components switch behaviour on.</summary>
public struct Projectile : IComponentData
{
    /// <summary>The avatar that fired.</summary>
    public uint OwnerId;

    /// <summary>The weapon's entity in the rule book: the key of every rule that a system reads for this projectile.</summary>
    public uint DropTeamId;

    /// <summary>The weapon's entity in the world state.</summary>
    public uint WeaponId;
    public WeaponType WeaponType;

    /// <summary>The owner's team at firing: it decides who is an enemy, also after the owner is gone.</summary>
    public uint OwnerTeamId;

    /// <summary>The muzzle at firing.</summary>
    public Vector3 Origin;
    public Vector3 Position;
    public Vector3 Direction;

    /// <summary>Distance per tick.</summary>
    public float Speed;

    /// <summary>Ticks of flight left.</summary>
    public int RemainingLifespan;

    /// <summary>Neither flies nor scans any more. With <see cref="Systems.DestroyOnStop"/> it is gone in the next tick.</summary>
    public bool IsStopped;
}

/// <summary>On the server: how many ticks ago the world was as the owner saw it, and as this projectile meets it.</summary>
public struct ProjectileTimeTravel : IComponentData
{
    public int TickDelta;
}

/// <summary>On the server: the projectile belongs to the past that is being simulated right now.</summary>
public struct ProjectileCompensationTag : IComponentData;

/// <summary>On a client: the local player's own shot.</summary>
public struct PredictedClientTag : IComponentData;
