using Tharn.Common.Projectiles.Components;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Puts a projectile's status effect on the creatures that it hit in this tick.</summary>
public sealed class EffectOnTharnHitSystem : ProjectileListDataSystemBase<Projectile, EffectOnTharnHit, TharnHit>
{
    private readonly IEffectFactory _effects;

    public EffectOnTharnHitSystem(IEffectFactory effects)
    {
        _effects = effects;
        IsPredicted = false;
    }

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref EffectOnTharnHit effect, List<TharnHit> hits)
    {
        foreach (var hit in hits) _effects.CreateEffect(State, hit.TharnId, effect.EffectId, 0, 0);
    }
}
