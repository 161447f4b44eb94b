/*
 * Turns a bounce of this tick into a mine in the list of the projectile's owner. Process checks
 * that the bounce is new and that the owner can still lay mines, then GetBonus scales radius and
 * damage with the number of bounces.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Lays a mine at every bounce, stronger each time. No match applies this perk yet.</summary>
public sealed class MineOnBouncePerkSystem : ProjectileDataSystemBase<Projectile, ProjectileBounce, ProjectileHitScanResult>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileBounce bounce, ref ProjectileHitScanResult hit)
    {
        // The bounce data outlives its tick, so without the comparison one bounce would lay a mine
        // again in later ticks. The owner must also still have the same member selected that fired
        // the projectile.
        if (bounce.LastBounceTick != State.Time
            || State.WorldState.MineList[projectile.OwnerId] is not { } mines
            || State.WorldState.Avatar[projectile.OwnerId]?.SelectedDropTeamMemberId != projectile.DropTeamId
            || State.RuleBook.DropTeamMine[projectile.DropTeamId] is not { } rules)
        {
            return;
        }

        var perk = State.RuleBook.DropTeamMineOnBouncePerk[projectile.DropTeamId]!;
        var mine = mines.Add();
        mine.Position = hit.HitPoint;
        mine.DetonationTick = State.Time + rules.ExplosionDelayTicks;
        mine.FlatRadiusBonus = GetBonus(perk.ExplosionRadiusPerBounce, bounce.BounceCount, perk.MaxExplosionRadiusBonus);
        mine.FlatDamageBonus = GetBonus(perk.ExplosionDamagePerBounce, bounce.BounceCount, perk.MaxExplosionDamageBonus);
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        query.Include<ProjectileMineOnBounce>();
        if (!IsServer) query.Include<PredictedClientTag>();
    }

    /// <summary>
    /// With 0.5 per bounce and a maximum of 1.2, two bounces give 1 and three give 1.2. A step of
    /// zero or less gives no bonus, whatever the maximum.
    /// </summary>
    private static float GetBonus(float perBounce, int bounces, float max) => perBounce > 0 ? MathF.Min(perBounce * bounces, max) : 0;
}
