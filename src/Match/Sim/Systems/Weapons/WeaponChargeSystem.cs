using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Refills charges: the fuller the pool, the longer the next one takes.</summary>
public sealed class WeaponChargeSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var (id, charge) in gs.WorldState.WeaponCharge) Refill(gs, id, charge);
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var (id, charge) in gs.WorldState.WeaponCharge)
        {
            if (charge.AvatarId == clientId) Refill(gs, id, charge);
        }
    }

    private static void Refill(GameState gs, uint poolId, WeaponCharge charge)
    {
        var rules = gs.RuleBook.DropTeamWeaponCharge[charge.RulesId]!;
        var isDue = gs.Time >= charge.ChargeTick;
        if (isDue && charge.CurrentChargeCount < rules.MaxChargeCount)
            charge.CurrentChargeCount = Math.Clamp(charge.CurrentChargeCount + rules.ChargingSpeed, 0, rules.MaxChargeCount);

        var fullness = (float)charge.CurrentChargeCount / rules.MaxChargeCount;
        if (isDue || charge.DecreasedAt >= gs.Time)
        {
            charge.ChargeTick = gs.Time
                + (int)(rules.MinChargeTicks + (rules.MaxChargeTicks - rules.MinChargeTicks) * Math.Clamp(fullness, 0, 1));
        }

        if (gs.WorldState.DamageModifierByCharge[poolId] is not { } modifier) return;
        var damage = gs.RuleBook.DropTeamDamageModifierByCharge[charge.RulesId]!;
        modifier.DamageMultiplier = Math.Clamp(
            damage.DamageMultiplier - damage.DamageChangeMultiplier * fullness, damage.MinDamageMultiplier, damage.MaxDamageMultiplier);
        var range = damage.MaxDamageMultiplier - damage.MinDamageMultiplier;
        modifier.NormalizedDamageMultiplier = range > 0 ? (modifier.DamageMultiplier - damage.MinDamageMultiplier) / range : 0;
    }
}
