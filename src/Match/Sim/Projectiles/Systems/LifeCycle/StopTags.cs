using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>A hit stops the projectile at the hit point.</summary>
public struct StopOnCollision : IComponentData;

/// <summary>Once stopped, the projectile is destroyed in the next tick.</summary>
public struct DestroyOnStop : IComponentData;
