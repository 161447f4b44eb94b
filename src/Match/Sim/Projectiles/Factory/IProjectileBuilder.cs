using Tharn.Common.Projectiles.Components;
using Tharn.Sim;

namespace Tharn.Common.Projectiles.Factory;

/// <summary>One trait of projectiles: looks at a weapon's rules and, when they name the trait, gives it to the new projectiles.</summary>
public interface IProjectileBuilder
{
    /// <summary>Asked once for each weapon, when it first fires.</summary>
    bool IsApplicable(GameState gs, in WeaponData data);

    /// <summary>
    /// Works on the first <paramref name="count"/> elements: changes the base values in <paramref name="projectiles"/> or adds
    /// components to <paramref name="entities"/>. Random numbers are drawn entity by entity, so that server and client draw the same.
    /// </summary>
    void BuildProjectiles(GameState gs, in WeaponData data, int count, Ecs.Entity[] entities, Projectile[] projectiles);
}
