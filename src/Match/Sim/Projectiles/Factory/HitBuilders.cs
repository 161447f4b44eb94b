/*
 * Gives new projectiles what they do to a target beyond the plain damage of their weapon's row.
 * DamageModifierBuilder takes the charge at the moment of firing and runs after the builder of
 * plain damage, whose component it replaces on the server. ProjectileEffectBuilder looks up, shot
 * by shot, which abilities are in the stage that a trigger asks for.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Sim;

namespace Tharn.Common.Projectiles.Factory;

/// <summary>Damage that grows with the weapon's charge.</summary>
internal sealed class DamageModifierBuilder : IProjectileBuilder
{
    public bool IsApplicable(GameState gs, in WeaponData data) =>
        gs.RuleBook.DropTeamDamageModifierByCharge[data.DropTeamWeaponId] is not null;

    public void BuildProjectiles(GameState gs, in WeaponData data, int count, Ecs.Entity[] entities, Projectile[] projectiles)
    {
        // The weapon's ChargeId must lead to a charge entry; its multipliers are copied, so later
        // charging doesn't change this component.
        var charge = gs.WorldState.DamageModifierByCharge[data.Weapon.ChargeId]!;
        // With a base damage of 10 and a multiplier of 1.5 the server's projectile deals 15. A
        // client keeps a base of 0 and gets no damage component here.
        var modifier = new ChargeDamageModifier
        {
            DamageMultiplier = charge.DamageMultiplier,
            NormalizedDamageMultiplier = charge.NormalizedDamageMultiplier,
            BaseDamage = data.IsServer ? gs.RuleBook.DropTeamProjectileDirectDamage[data.DropTeamWeaponId]!.Damage : 0,
        };

        var world = gs.Projectiles!;
        for (var i = 0; i < count; i++)
        {
            world.GetTable<ChargeDamageModifier>().AddComponent(entities[i], modifier);
            if (data.IsServer) world.GetTable<SingleTargetDamage>().AddComponent(entities[i], modifier.ScaledDamage());
        }
    }
}

/// <summary>Status effects that a projectile carries while some ability is in a certain stage.</summary>
internal sealed class ProjectileEffectBuilder : IProjectileBuilder
{
    public bool IsApplicable(GameState gs, in WeaponData data) =>
        gs.RuleBook.AbilityOnProjectileHitTriggers[data.DropTeamWeaponId] is { Count: > 0 };

    public void BuildProjectiles(GameState gs, in WeaponData data, int count, Ecs.Entity[] entities, Projectile[] projectiles)
    {
        foreach (var trigger in gs.RuleBook.AbilityOnProjectileHitTriggers[data.DropTeamWeaponId]!)
        {
            // Checked at each shot and not in IsApplicable, whose answer is asked only once for a
            // weapon while stages come and go.
            if (!IsAnyAbilityIn(gs, trigger)) continue;

            var table = gs.Projectiles!.GetTable<EffectOnTharnHit>();
            for (var i = 0; i < count; i++) table.AddComponent(entities[i], new EffectOnTharnHit { EffectId = trigger.EffectRulesId });
        }
    }

    /// <summary>
    /// Compares rules id and stage alone, over the abilities of the whole world state.
    /// </summary>
    private static bool IsAnyAbilityIn(GameState gs, RuleBook.AbilityOnProjectileHitTrigger trigger)
    {
        foreach (var ability in gs.WorldState.Ability.ComponentValues)
        {
            if (ability.RulesId == trigger.AbilityRulesId && ability.Stage == trigger.AbilityStage) return true;
        }

        return false;
    }
}
