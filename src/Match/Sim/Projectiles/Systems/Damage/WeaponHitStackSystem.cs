using Tharn.Common.Projectiles.Components;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Adds to the stacks of the owner's weapon for every creature that a projectile hit in this tick.</summary>
public sealed class WeaponHitStackSystem : ProjectileListDataSystemBase<Projectile, WeaponHitStack, TharnHit>
{
    public WeaponHitStackSystem() => IsPredicted = false;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref WeaponHitStack stack, List<TharnHit> hits)
    {
        if (hits.Count == 0 || State.WorldState.WeaponStacks[projectile.OwnerId] is not { } stacks) return;

        stacks.StacksExact += stack.StacksPerHit * hits.Count;
        stacks.TimeoutTick = State.Time + stack.TimeoutTicks;
        stacks.LastTargetId = hits[0].TharnId;
    }
}
