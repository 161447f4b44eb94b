using Tharn.Common.WorldState;
using Tharn.Meta;

namespace Tharn.Sim.Systems;

/// <summary>The attacker's boosts: the largest one counts.</summary>
public sealed class DamageSourceModSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        var factor = context.DamageType.SupportsDamageStackingPerk ? GetWeaponDamageStackPerkModifiers(damage, source) : 1;
        if (source.EffectMods is { } mods)
        {
            factor = MathF.Max(factor, mods.DamageBoostMultiplier);
            if (target.Avatar is not null && (mods.MTharnDamageBoostMultiplier > 1 || mods.LTharnDamageBoostMultiplier > 1))
            {
                factor = MathF.Max(factor, State.RuleBook.DropTeamMember[target.Avatar.SelectedDropTeamMemberId]!.Size switch
                {
                    TharnSize.L => mods.LTharnDamageBoostMultiplier,
                    TharnSize.M => mods.MTharnDamageBoostMultiplier,
                    _ => factor,
                });
            }

            factor *= mods.DamageReductionMultiplier;
        }

        damage.Amount *= factor;
    }

    private float GetWeaponDamageStackPerkModifiers(Damage damage, in DamageSourceContext source)
    {
        if (source.Avatar is null || State.WorldState.TargetsHitByWeaponHistory[source.Id] is not { Count: > 0 } hits) return 1;
        if (State.RuleBook.DropTeamWeaponDamageStackPerk[source.Avatar.SelectedDropTeamMemberId] is not { ExtraDamagePerStack: > 0 } perk)
            return 1;
        foreach (var hit in hits)
        {
            if (hit.TargetId == damage.TargetId) return perk.ExtraDamagePerStack * hit.HitCount + 1;
        }

        return 1;
    }
}

/// <summary>What the weak spot itself loses.</summary>
public sealed class DamageWeakSpotSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        if (damage.WeakSpotId == 0) return;
        if (State.WorldState.Health[damage.WeakSpotId] is not { } health)
        {
            damage.WeakSpotId = 0;
            return;
        }

        if (health.CurrentHealth < 0) return;
        if (State.WorldState.TharnWeakSpot[damage.WeakSpotId] is { } spot)
        {
            var rules = State.RuleBook.DropTeamWeakSpots[target.Avatar!.SelectedDropTeamMemberId]!.CmpAt(spot.WeakSpotIndex);
            health.CurrentHealth -= rules.DamagePerHit * damage.HitCount;
            if (damage.Amount / damage.HitCount > rules.MinDamage)
                health.CurrentHealth -= MathF.Min(damage.Amount, rules.MaxDamage * damage.HitCount);
        }
        else
        {
            health.CurrentHealth -= damage.Amount;
        }

        var combat = State.WorldState.Combat[damage.WeakSpotId]!;
        combat.LastDamageTick = State.Time;
        combat.LastDamageSourceId = source.Id;
    }
}

/// <summary>The victim's weaknesses and resistances. A weak spot hurts more the more it is worn down.</summary>
public sealed class DamageTargetModSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        var factor = 1f;
        if (damage.WeakSpotId != 0 && State.WorldState.TharnWeakSpot[damage.WeakSpotId] is { } spot
            && State.WorldState.Health[damage.WeakSpotId] is { } spotHealth)
        {
            var most =
                State.RuleBook.DropTeamWeakSpots[target.Avatar!.SelectedDropTeamMemberId]!.CmpAt(spot.WeakSpotIndex).MaxDamageMultiplier;
            var left = Math.Clamp(spotHealth.CurrentHealth / spotHealth.MaxHealth, 0, 1);
            factor = MathF.Max(1, most + (1 - most) * left);
        }

        if (target.EffectMods is { } mods)
            factor = MathF.Max(factor, mods.DamageVulnerabilityMultiplier) * mods.DamageResistanceMultiplier;
        if (damage.WeakSpotId == 0 && target.Health is { DamageResistance: > 0 } health) factor *= 1 - health.DamageResistance;
        damage.Amount *= factor;
    }
}

public sealed class CriticalChanceSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        if (!context.DamageType.SupportsCriticalHit) return;
        var isAbility = damage.AbilityId != 0;
        if (State.WorldState.CriticalRoll[isAbility ? damage.AbilityId : source.Id] is not { } roll) return;
        if (!roll.Roll(State.Random!.Chance)) return;

        var rulesId = isAbility ? State.WorldState.Ability[damage.AbilityId]!.RulesId : source.Avatar!.SelectedDropTeamMemberId;
        var rules = State.RuleBook.CriticalChanceRules[rulesId]!;
        context.CriticalRules = rules;
        var bonus = target.CarapaceIsActive ? rules.Multiplier * rules.CarapaceMultiplier : rules.Multiplier;
        if (bonus <= 0) return;
        damage.Amount *= 1 + bonus;
        context.IsCritical = true;
    }
}

/// <summary>Notes why the hit was special and which protection it met, for everybody who is shown the hit.</summary>
public sealed class DamageFlagsSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        if (context.IsCritical) damage.Flags |= DamageFlags.Critical;
        else if (source.RageIsActive) damage.Flags |= DamageFlags.Rage;
        else if (target.IsMarked) damage.Flags |= DamageFlags.Mark;

        if (target.CarapaceIsActive) damage.Flags |= DamageFlags.Carapace;
        else if (target.ForceProtectionIsActive) damage.Flags |= DamageFlags.ForceProtection;
        else if (target.ArmorIsActive || (target.HasArmor && source.RageIsActive)) damage.Flags |= DamageFlags.Armor;
    }
}

/// <summary>A marked target takes more, and the hit keeps the mark alive.</summary>
public sealed class MarkDamageSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        if (!target.IsMarked || target.ArmorIsActive) return;
        var rules = source.MarkRules!;
        damage.Amount *= target.CarapaceIsActive
            ? rules.MarkDamageMultiplier * rules.MarkCarapaceDamageMultiplier
            : rules.MarkDamageMultiplier;
        source.Mark!.ProgressExact = 1;
        source.Mark.MarkDestroyTick = State.Time + rules.MarkTimeOutTicks;
    }
}

public sealed class RageDamageModifierSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        if (source.RageIsActive && !target.ForceProtectionIsActive) damage.Amount *= source.RageRules!.DamageBoostMultiplier;
    }
}

/// <summary>A hit never takes more than the carapace has left.</summary>
public sealed class CarapaceMultiplierSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        if (target.CarapaceIsActive)
            damage.Amount = MathF.Min(target.Carapace!.DamageResistance * damage.Amount, target.Carapace.CurrentHealth);
    }
}

/// <summary>Armour softens the hit and wears down; a raging attacker wears it down even while it does not protect yet.</summary>
public sealed class ArmorDamageSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        if (!target.HasArmor || (!target.ArmorIsActive && !source.RageIsActive)) return;
        var wear = damage.Amount * target.ArmorRules!.DamageResistanceMultiplier;
        if (target.ArmorIsActive) damage.Amount = wear;
        if (source.RageIsActive) wear *= source.RageRules!.DamageBoostArmorMultiplier;
        target.Armor!.CurrentHealth -= wear;
    }
}

/// <summary>Takes the amount from the one pool that stands in front.</summary>
public sealed class DamageSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        if (target.Health is not { CurrentHealth: > 0 } health) return;
        if (State.WorldState.Combat[target.Id] is { } combat)
        {
            combat.LastDamageTick = State.Time;
            combat.LastDamageSourceId = source.Id;
        }

        if (target.CarapaceIsActive)
        {
            target.Carapace!.CurrentHealth -= damage.Amount;
        }
        else if (!target.ForceProtectionIsActive || context.IsCritical)
        {
            health.CurrentHealth -= damage.Amount;
        }
        else
        {
            target.ForceProtection!.CurrentHealth -= damage.Amount;
            target.ForceProtectionLastDamage!.LastDamageTick = State.Time;
        }

        if (context.DamageType.ShowIncomingDamageDirection) RegisterIncomingDamage(source.Id, target.Id, damage.Flags);
    }

    private void RegisterIncomingDamage(uint sourceId, uint targetId, DamageFlags flags)
    {
        var list = State.WorldState.IncomingDamageList.Insert(targetId);
        foreach (var known in list)
        {
            if (known.SourceId != sourceId) continue;
            known.Flags |= flags;
            return;
        }

        var info = list.Add();
        info.SourceId = sourceId;
        info.Flags = flags;
    }
}

/// <summary>Dealt damage charges the attacker's rage and puts off its decay.</summary>
public sealed class RageAccumulationSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        if (source.Rage is not { IsActive: false } rage) return;
        rage.ActivationProgress = Math.Clamp(rage.ActivationProgress + damage.Amount * source.RageRules!.ActivationDamageCoefficient, 0, 1);
        rage.NextStateTick = State.Time + source.RageRules.StartRemoveTicks;
    }
}

/// <summary>A critical hit goes through the force protection and drains it besides.</summary>
public sealed class ForceProtectionCriticalDamageSystem : DamagePipelineSubSystem
{
    public override void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target)
    {
        if (!context.IsCritical || !target.ForceProtectionIsActive) return;
        var drain = damage.Amount * context.CriticalRules!.ForceProtectionMultiplier;
        target.ForceProtection!.CurrentHealth -= drain;
        target.ForceProtectionLastDamage!.LastDamageTick = State.Time;
        damage.Amount += drain;
    }
}
