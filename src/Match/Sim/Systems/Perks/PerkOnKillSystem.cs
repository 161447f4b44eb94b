using Tharn.Common.RuleBook;
using HealType = Tharn.Common.WorldState.HealType;

namespace Tharn.Sim.Systems;

/// <summary>What a kill gives back to the killer: health, charges, a shorter cooldown, effects.</summary>
public sealed class PerkOnKillSystem(IEffectFactory effects) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var kill in gs.WorldState.Kill.Values)
        {
            if (gs.WorldState.Avatar[kill.KillerId] is not { } killer) continue;
            if (gs.RuleBook.DropTeamPerks[killer.SelectedDropTeamMemberId] is not { } perks) continue;
            Heal(gs, kill.KillerId, perks);
            RestoreCharges(gs, kill.KillerId, perks.RestoreChargeOnKillCount);
            ShortenCooldown(gs, kill.KillerId, perks.AbilityCooldownMod);
            PerkTriggers.Apply(effects, gs, kill.KillerId, gs.RuleBook.OnKillTriggers[killer.SelectedDropTeamMemberId]);
        }
    }

    private static void Heal(GameState gs, uint killerId, DropTeamMemberPerks perks)
    {
        if (perks.HealOnKillRatio <= 0 || gs.WorldState.Health[killerId] is not { } health) return;
        var amount = MathF.Min((health.MaxHealth - health.CurrentHealth) * perks.HealOnKillRatio,
            health.MaxHealth * perks.MaxHealOnKillRatio);
        DamageUtils.CreateHeal(gs, killerId, killerId, amount, HealType.Perk, 0, 1);
    }

    private static void RestoreCharges(GameState gs, uint killerId, int count)
    {
        if (count < 1) return;
        foreach (var charge in gs.WorldState.WeaponCharge.Values)
        {
            if (charge.AvatarId == killerId) charge.CurrentChargeCount += count;
        }
    }

    private static void ShortenCooldown(GameState gs, uint killerId, float modifier)
    {
        if (modifier <= 0) return;
        foreach (var (abilityId, ability) in gs.WorldState.Ability)
        {
            if (ability.AvatarId != killerId || gs.RuleBook.AbilityRules[ability.RulesId]!.Type != AbilityType.Sniper) continue;
            gs.WorldState.CooldownDurationModifier.Insert(abilityId).DurationModifier = modifier;
            return;
        }
    }
}
