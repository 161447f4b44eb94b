using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Components;

/// <summary>The shot is the strong one of its cycle.</summary>
public struct ProjectileEmpowered : IComponentData;

/// <summary>Lays a mine where it hits geometry.</summary>
public struct ProjectileMineOnHit : IComponentData;

/// <summary>Lays a mine where it bounces.</summary>
public struct ProjectileMineOnBounce : IComponentData;

/// <summary>Its hits quicken the owner's fire.</summary>
public struct ProjectileRapidFire : IComponentData;

/// <summary>Its hits infect the target.</summary>
public struct ProjectileInfectionSource : IComponentData;

/// <summary>Fires the triggers that only react to infected projectiles.</summary>
public struct ProjectileInfection : IComponentData;
