/*
 * Keeps a counter of needle hits for each creature and sets the tick for its next spawn once
 * enough needles are in it. OnExecute first deletes counters that have timed out, then lets the
 * base class run Process over the hits, and last schedules spawns from the updated counts.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Counts the needles in each creature, which make it infectious. No match applies this perk yet.</summary>
public sealed class NeedleGunInfectionSystem : ProjectileDataSystemBase<Projectile, ProjectileHitScanResult>
{
    private const int SpawnIntervalTicks = 10;

    public NeedleGunInfectionSystem() => IsPredicted = false;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScanResult hit)
    {
        if (!hit.IsEnemyTharnHit()) return;

        var counter = State.WorldState.NeedleGunHits.Insert(hit.TargetId);
        // Renewed even when the count is full, so further hits keep a full counter from timing
        // out. The source is that of the latest hit.
        counter.LastUpdated = State.Time;
        counter.SourceAvatarId = projectile.OwnerId;
        counter.SourceDropTeamId = projectile.DropTeamId;
        if (counter.HitCount < State.RuleBook.DropTeamInfectionPerk[projectile.DropTeamId]!.HitCountCapacity) counter.HitCount++;
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        query.Include<ProjectileInfectionSource>();
    }

    protected override void OnExecute()
    {
        // The counters of all players follow the first perk of the match.
        var perks = State.RuleBook.DropTeamInfectionPerk;
        // Without a perk in the match no counter expires and no spawn is scheduled.
        var perk = perks.Count > 0 ? perks.CmpAt(0) : null;
        var counters = State.WorldState.NeedleGunHits;
        // Runs backwards because DeleteAt would otherwise shift entries that are still to be
        // visited.
        for (var i = counters.Count - 1; i >= 0 && perk is not null; i--)
        {
            if (State.Time >= counters.CmpAt(i).LastUpdated + perk.CounterResetTime) counters.DeleteAt(i);
        }

        base.OnExecute();
        if (perk is null) return;

        foreach (var counter in counters.ComponentValues)
        {
            // The comparison includes the spawn tick itself: a value of 110 set at tick 100 stays
            // through tick 110 and is renewed at 111.
            if (counter.HitCount < perk.HitCountStack || counter.SpawnAtTick >= State.Time) continue;

            counter.SpawnAtTick = State.Time + SpawnIntervalTicks;
        }
    }
}
