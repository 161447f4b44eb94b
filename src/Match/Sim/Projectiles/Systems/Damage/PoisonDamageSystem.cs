/*
 * Shares one list of owner and target pairs among the clouds of a run, so a second cloud of the
 * same owner skips whoever the first has poisoned, while another owner's cloud still poisons them.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Poisons everybody inside a cloud every few ticks. Clouds of one shooter that overlap poison no more than one.</summary>
public sealed class PoisonDamageSystem(ITharnWorld physics) : AreaDamageSystem<SphereDamagePoison>(physics)
{
    private readonly List<(uint OwnerId, uint TargetId)> _poisoned = new(256);

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref SphereDamagePoison area)
    {
        if (!IsDue(area.PeriodTicks)) return;

        foreach (var target in FindTargets(projectile, area.Radius, hitWeakSpots: false))
        {
            var pair = (projectile.OwnerId, target.MainTargetId);
            if (_poisoned.Contains(pair)) continue;

            _poisoned.Add(pair);
            Hurt(entity, target, area.Damage, area.DamageTypeIndex);
        }
    }

    protected override void OnExecute(IEntityQuery query)
    {
        // Must be emptied before the clouds are processed, or the pairs of an earlier run would
        // keep their targets from being poisoned again.
        _poisoned.Clear();
        base.OnExecute(query);
    }
}
