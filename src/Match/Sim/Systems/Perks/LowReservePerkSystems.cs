namespace Tharn.Sim.Systems;

/// <summary>Helps a creature once, when its health gets low.</summary>
public sealed class LowHealthPerkSystem(IEffectFactory effects) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (avatarId, perk) in gs.WorldState.LowHealthPerk)
        {
            if (perk.IsActivated || gs.WorldState.Health[avatarId] is not { } health || health.CurrentHealth > perk.LowHealthThreshold)
                continue;
            PerkTriggers.Apply(
                effects, gs, avatarId, gs.RuleBook.LowHealthTriggers[gs.WorldState.Avatar[avatarId]!.SelectedDropTeamMemberId]);
            perk.IsActivated = true;
            perk.ActivationTick = gs.Time;
        }
    }
}

/// <summary>Helps a creature as long as one of its weapons is empty.</summary>
public sealed class LowWeaponChargePerkSystem(IEffectFactory effects) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var charge in gs.WorldState.WeaponCharge.Values)
        {
            if (charge.CurrentChargeCount >= 1) continue;
            if (gs.WorldState.LowWeaponChargePerk[charge.AvatarId] is not { } perk || perk.ActivationTick == gs.Time) continue;
            var memberId = gs.WorldState.Avatar[charge.AvatarId]!.SelectedDropTeamMemberId;
            if (gs.RuleBook.DropTeamLowWeaponChargePerk[memberId] is not { } rules) continue;
            perk.ActivationTick = gs.Time;
            effects.CreateEffect(gs, charge.AvatarId, rules.EffectRulesId, 0, 0);
        }
    }
}
