namespace Tharn.Sim.Systems;

/// <summary>Rage breaks out when it is fully charged, lasts its time and drops to nothing; an unused charge fades.</summary>
public sealed class RageRemovingAndActivationSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (id, rage) in gs.WorldState.Rage)
        {
            var rules = gs.RuleBook.DropTeamRage[gs.WorldState.Avatar[id]!.SelectedDropTeamMemberId]!;
            if (rage.IsActive)
            {
                rage.ActivationProgress = 1 - TimeUtils.GetProgress(rage.NextStateTick - gs.Time, rules.DurationTicks);
            }
            else if (rage.ActivationProgress >= 1)
            {
                rage.IsActive = true;
                rage.NextStateTick = gs.Time + rules.DurationTicks;
            }

            if (gs.Time < rage.NextStateTick) continue;
            if (rage.IsActive)
            {
                rage.ActivationProgress = 0;
                rage.IsActive = false;
            }
            else if (rage.ActivationProgress > 0)
            {
                rage.ActivationProgress = Math.Clamp(rage.ActivationProgress - rules.RemovePerInterval, 0, 1);
                rage.NextStateTick = gs.Time + rules.RemoveIntervalTicks;
            }
        }
    }
}

/// <summary>Force protection comes back at once and whole, after an undisturbed while.</summary>
public sealed class ForceProtectionRegenSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (id, protection) in gs.WorldState.ForceProtection)
        {
            var rules = gs.RuleBook.DropTeamForceProtection[gs.WorldState.Avatar[id]!.SelectedDropTeamMemberId]!;
            var refillTick = protection.CurrentHealth > 0
                ? gs.WorldState.Combat[id]!.LastDamageTick + rules.NoDamageRegenCooldownTicks
                : gs.WorldState.ForceProtectionLastDamage[id]!.LastDamageTick + rules.FullRegenCooldownTicks;
            if (refillTick == gs.Time) protection.CurrentHealth = protection.MaxHealth;
        }
    }
}
