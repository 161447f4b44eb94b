using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles;

/// <summary>Turns what a ray of the physics world found into the hit of a projectile.</summary>
public static class ProjectileHitScanResultEx
{
    /// <param name="table">Where the projectile's hit is noted.</param>
    /// <param name="entity">The projectile.</param>
    /// <param name="state">The moment in which the ray was cast: it knows whose weak spot was hit.</param>
    /// <param name="hitInfo">What the ray found.</param>
    /// <param name="projectile">The projectile's own component.</param>
    public static void AddProjectileHitScanResult(
        this Ecs.IComponentTable<ProjectileHitScanResult> table, Ecs.Entity entity, GameState state,
        in HitInfo hitInfo, in Projectile projectile)
    {
        var result = new ProjectileHitScanResult { HitPoint = hitInfo.Point, HitNormal = hitInfo.Normal };
        if (hitInfo.GameplayObject is { } hit && FindTarget(state, hit) is { } targetId)
        {
            result.TargetType = hit.ToHitTargetType();
            result.TargetId = targetId;
            if (targetId != hit.EntityId) result.TargetWeakSpotId = hit.EntityId;
            result.TargetAllegiance = state.WorldState.TeamRef[targetId] switch
            {
                null or { TeamId: 0 } => HitTargetAllegiance.None,
                var team when team.TeamId == projectile.OwnerTeamId => HitTargetAllegiance.Ally,
                _ => HitTargetAllegiance.Enemy,
            };
        }

        table.AddComponent(entity, result);
    }

    /// <summary>Who owns the thing that was hit. A weak spot that nobody owns any more counts as terrain.</summary>
    private static uint? FindTarget(GameState state, IGameplayObject hit) => hit.Type switch
    {
        GameObjectType.TowerWeakSpot => state.WorldState.TowerWeakSpot[hit.EntityId]?.TowerId,
        GameObjectType.TharnWeakSpot => state.WorldState.TharnWeakSpot[hit.EntityId]?.AvatarId,
        _ => hit.EntityId,
    };
}

public static class HitTargetTypeEx
{
    /// <summary>What an object is to a projectile; none is plain terrain.</summary>
    public static Components.HitTargetType ToHitTargetType(this IGameplayObject? hit) => hit?.Type switch
    {
        GameObjectType.Tharn or GameObjectType.TharnBodyPart or GameObjectType.TharnWeakSpot => Components.HitTargetType.Tharn,
        GameObjectType.TowerBodyPart or GameObjectType.TowerWeakSpot => Components.HitTargetType.Tower,
        GameObjectType.InvisibleWall => Components.HitTargetType.Wall,
        GameObjectType.Summon => Components.HitTargetType.Summon,
        _ => Components.HitTargetType.Terrain,
    };
}

public static class ProjectileUtils
{
    /// <summary>Whether some enemy's projectile hits the target in this tick, for views that show it.</summary>
    public static bool IsHitByEnemy(World world, uint targetId)
    {
        var results = world.GetTable<ProjectileHitScanResult>();
        for (var i = 0; i < results.Count; i++)
        {
            ref readonly var result = ref results.ComponentAt(i);
            if (result.TargetId == targetId && result.TargetAllegiance == HitTargetAllegiance.Enemy) return true;
        }

        return false;
    }
}

public static class ProjectileOscillationEx
{
    /// <summary>The most by which the phases of two wobbling projectiles differ, in ticks.</summary>
    private const int MaxTimeOffset = 200;

    /// <summary>Lets a projectile wobble from now on, at a phase of its own.</summary>
    public static void AddOscillation(
        this Ecs.IComponentTable<ProjectileOscillation> table, Ecs.Entity entity, Engine.SeededRandom random) =>
        table.AddComponent(entity, Create(random));

    internal static ProjectileOscillation Create(Engine.SeededRandom random) => new() { TimeOffset = random.Range(0, MaxTimeOffset) };
}
