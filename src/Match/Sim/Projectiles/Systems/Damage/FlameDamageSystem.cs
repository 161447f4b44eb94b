/*
 * Keeps for each flame a list of the targets it has burnt, stored on the flame's own entity, so
 * two flames can each burn the same enemy once.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Burns every enemy that a flame comes near, each one once in the flame's life.</summary>
public sealed class FlameDamageSystem(ITharnWorld physics) : AreaDamageSystem<SphereDamageConstant>(physics)
{
    private IListTable<BlackListedTarget> _blackLists = null!;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref SphereDamageConstant area)
    {
        var targets = FindTargets(projectile, area.Radius);
        // The count is tested first so that a flame near nobody gets no list; AddList returns null
        // for a dead entity, which then burns nobody.
        if (targets.Count == 0 || _blackLists.AddList(entity) is not { } burnt) return;

        foreach (var target in targets)
        {
            var mark = new BlackListedTarget { TargetId = target.MainTargetId };
            if (burnt.Contains(mark)) continue;

            burnt.Add(mark);
            Hurt(entity, target, area.Damage, area.DamageTypeIndex);
        }
    }

    protected override void OnCreate(GameState gs, bool isServer)
    {
        // The base call fetches the table in which Hurt notes creature hits.
        base.OnCreate(gs, isServer);
        _blackLists = gs.Projectiles!.GetListTable<BlackListedTarget>();
    }
}
