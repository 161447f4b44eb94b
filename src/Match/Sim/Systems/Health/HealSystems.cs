using Tharn.Common.Logger;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Applies the heals that are due; a creature with a carapace is healed there.</summary>
public sealed class HealSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        var healing = gs.WorldState.IncomingHealing;
        for (var i = 0; i < healing.Count; i++)
        {
            var (targetId, heals) = healing.At(i);
            if ((gs.WorldState.Carapace[targetId] ?? gs.WorldState.Health[targetId]) is not { } pool) continue;
            foreach (var heal in heals)
            {
                pool.CurrentHealth += heal.Amount;
                if (heal.Type != HealType.Ability) continue;
                if (heal.AbilityId == 0) Log.Warning("Ability Heal with AbilityId == Null.Id");
                if (gs.AnalyticsMetrics.GetAbilityMetrics(heal.AbilityId) is { } metrics) metrics.Heal += heal.Amount;
            }
        }
    }
}

/// <summary>Health and carapace come back by themselves after some quiet time.</summary>
public sealed class HealthRegenSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        Regenerate(gs, gs.WorldState.HealthRegen, gs.WorldState.Health);
        Regenerate(gs, gs.WorldState.CarapaceRegen, gs.WorldState.Carapace);
    }

    private static void Regenerate(GameState gs, Table<HealthRegen> table, Table<Health> pools)
    {
        foreach (var (id, regen) in table)
        {
            var quietFrom = gs.WorldState.Combat[id]!.LastDamageTick + regen.RegenDelayTicks;
            regen.IsActive = quietFrom < gs.Time;
            regen.NextRegenTick = Math.Max(regen.NextRegenTick, quietFrom);
            if (!regen.IsActive || gs.Time < regen.NextRegenTick) continue;
            if (pools[id] is not { } pool)
            {
                Log.Warning("Entity with no Health has HealthRegen component attached. Id: " + id);
                continue;
            }

            pool.CurrentHealth += regen.HealthPerInterval;
            regen.NextRegenTick = gs.Time + regen.RegenIntervalTicks;
        }
    }
}

/// <summary>Turns dealt damage into heals of the attacker in the next tick.</summary>
public sealed class LifeStealSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (id, mods) in gs.WorldState.EffectModifiers)
        {
            if (mods.WeaponLifeStealRatio <= 0 && mods.AbilityLifeStealRatio <= 0) continue;
            if (gs.WorldState.OutgoingDamage[id] is not { } hits) continue;
            foreach (var damage in hits)
            {
                var type = gs.RuleBook.DamageType.CmpAt(damage.DamageTypeIndex);
                if (type.SupportsAbilityLifeSteal) Steal(gs, id, damage, mods.AbilityLifeStealRatio);
                if (type.SupportsWeaponLifeSteal) Steal(gs, id, damage, mods.WeaponLifeStealRatio);
            }
        }
    }

    private static void Steal(GameState gs, uint id, Damage damage, float ratio)
    {
        if (ratio > 0) DamageUtils.CreateHeal(gs, id, id, damage.Amount * ratio, HealType.Perk, damage.AbilityId, 1);
    }
}
