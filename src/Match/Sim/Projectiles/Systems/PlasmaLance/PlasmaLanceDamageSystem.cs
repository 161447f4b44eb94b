/*
 * Deals damage at intervals to the targets in a capsule from the head of a lance to its tail.
 * Process waits for the lance's damage tick, collects the targets, raises the amount by
 * GetMultiHitBonus and creates the damage in the present state. Creatures are also noted in the
 * hit table that OnCreate fetches, which ProjectileCleanUpSystem empties.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Hurts everybody between the tail and the head of a lance, more when it pierces several creatures at once.</summary>
public sealed class PlasmaLanceDamageSystem : ProjectileCompensationSystemBase<Projectile, Components.PlasmaLance, PlasmaLanceDamage>
{
    private readonly OverlapUtils _overlaps;
    private IListTable<TharnHit> _hits = null!;

    public PlasmaLanceDamageSystem(ITharnWorld physics)
    {
        _overlaps = new OverlapUtils(physics);
        IsPredicted = false;
    }

    public override void Process(
        Ecs.Entity entity, ref Projectile projectile, ref Components.PlasmaLance lance, ref PlasmaLanceDamage damage)
    {
        if (PresentState.Time < damage.DamageTick) return;

        var rules = PresentState.RuleBook.DropTeamPlasmaLance[projectile.DropTeamId]!;
        // With an interval of 5, damage at tick 100 is followed by the next at 105. The wait is
        // renewed even when the capsule holds no target.
        damage.DamageTick = PresentState.Time + rules.DamageInterval;
        var targets = _overlaps.CollectUniqueTargetsInCapsule(
            PresentState, projectile.OwnerId, projectile.Position, lance.TailPosition, rules.Radius, hitWeakSpots: true);
        // The bonus depends on creatures alone, but the raised amount goes to all targets in the
        // capsule.
        var amount = rules.DamagePerInstance * GetMultiHitBonus(projectile.DropTeamId, targets.TharnCount);
        foreach (var target in targets)
        {
            DamageUtils.CreateDamage(PresentState, projectile.OwnerId, target.DamageTargetId, amount, rules.DamageTypeIndex, 0, 0);
            // Damage goes to the part that was struck, which can be a weak spot, while the noted
            // hit carries the id of the main target.
            if (target.IsTharn) _hits.AddList(entity)?.Add(new TharnHit { TharnId = target.MainTargetId });
        }
    }

    /// <summary>
    /// Must run before the first Process call, which adds to this table.
    /// </summary>
    protected override void OnCreate(GameState gs, bool isServer) => _hits = gs.Projectiles!.GetListTable<TharnHit>();

    private float GetMultiHitBonus(uint dropTeamId, int tharnCount)
    {
        if (PresentState.RuleBook.DropTeamMultiHitDamagePerk[dropTeamId] is not { } perk || tharnCount < perk.MinHitCount) return 1;

        // With MinHitCount 2, MaxHitCount 4, a base bonus of 0.2 and 0.1 per extra hit, two
        // creatures give 1.2, three give 1.3, and four or more give 1.4. A single one gives 1.
        var extraHits = Math.Min(tharnCount, perk.MaxHitCount) - perk.MinHitCount;
        return 1 + perk.MinDamageBonusRatio + perk.DamageBonusRatioPerExtraHit * extraHits;
    }
}
