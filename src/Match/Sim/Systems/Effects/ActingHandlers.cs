using Tharn.Common.Logger;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

public sealed class KnockBackHandler : EffectHandler
{
    public override void ApplyEffect(GameState state, uint targetId, Effect effect, EffectModifiers mods)
    {
        if (state.WorldState.KnockBackEffect[targetId] is not { } push || state.WorldState.Avatar[targetId] is not { } avatar) return;
        if (state.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is not { } member) return;
        mods.KnockBack = push.Direction * EffectUtils.GetNumericValue(effect, state) * (1 - member.KnockBackResistance);
    }
}

public class DamageOverTimeHandler : EffectHandler
{
    public override void ApplyEffect(GameState state, uint targetId, Effect effect, EffectModifiers mods) =>
        Hurt(state, targetId, effect, EffectUtils.GetNumericValue(effect, state), effect.AbilityId);

    protected static void Hurt(GameState state, uint targetId, Effect effect, float amount, uint abilityId)
    {
        if (amount <= 0) return;
        var type = state.RuleBook.EffectDamageType[effect.EffectRulesId]?.DamageTypeIndex ?? 0;
        if (type == 0) Log.Warning("Damage type for dot effect is not specified. Using default value.");
        DamageUtils.CreateDamage(
            state, state.RuleBook.EffectRules[effect.EffectRulesId]!.AvatarId, targetId, amount, type, abilityId, 0);
    }
}

/// <summary>Burns away a share of the full health.</summary>
public sealed class BurnHandler : DamageOverTimeHandler
{
    public override void ApplyEffect(GameState state, uint targetId, Effect effect, EffectModifiers mods)
    {
        if (state.WorldState.Health[targetId] is { } health)
            Hurt(state, targetId, effect, EffectUtils.GetNumericValue(effect, state) * health.MaxHealth, 0);
    }
}

public class HealOverTimeHandler : EffectHandler
{
    public override void ApplyEffect(GameState state, uint targetId, Effect effect, EffectModifiers mods) =>
        Heal(state, targetId, effect, EffectUtils.GetNumericValue(effect, state), HealType.Environment);

    protected static void Heal(GameState state, uint targetId, Effect effect, float amount, HealType withoutAbility)
    {
        if (amount <= 0) return;
        var type = effect.AbilityId != 0 ? HealType.Ability : withoutAbility;
        DamageUtils.CreateHeal(
            state, state.RuleBook.EffectRules[effect.EffectRulesId]!.AvatarId, targetId, amount, type, effect.AbilityId, 0);
    }
}

/// <summary>Gives back a share of what is missing.</summary>
public sealed class HealByPercentageOfAbsentHealthHandler : HealOverTimeHandler
{
    public override void ApplyEffect(GameState state, uint targetId, Effect effect, EffectModifiers mods)
    {
        if (state.WorldState.Health[targetId] is not { } health) return;
        var share = EffectUtils.GetNumericValue(effect, state);
        if (share > 0) Heal(state, targetId, effect, share * (health.MaxHealth - health.CurrentHealth), HealType.Perk);
    }
}

/// <summary>Passes another effect on to team mates nearby.</summary>
public sealed class EffectSpreadHandler(IEffectFactory effects) : EffectHandler
{
    public override void ApplyEffect(GameState state, uint targetId, Effect effect, EffectModifiers mods)
    {
        var radius = EffectUtils.GetNumericValue(effect, state);
        if (radius <= 0 || state.RuleBook.EffectRulesRef[effect.EffectRulesId] is not { } passedOn) return;
        if (state.WorldState.CTransform[targetId] is not { } carrier) return;
        foreach (var otherId in state.WorldState.Avatar.Ids)
        {
            if (otherId == targetId || AvatarHelpers.AreTeamsDifferent(state, targetId, otherId)) continue;
            if (state.WorldState.CTransform[otherId] is not { } other) continue;
            if (Vector3.DistanceSquared(carrier.Position, other.Position) >= radius * radius) continue;
            effects.CreateEffect(state, otherId, passedOn.EffectRulesId, effect.AbilityId, 0);
        }
    }
}
