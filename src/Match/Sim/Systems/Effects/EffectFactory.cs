using Engine;
using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Starts effects by the rules of their stacking. On a client only those that it predicts.</summary>
public sealed class EffectFactory(bool isServer) : IEffectFactory
{
    public void CreateEffect(GameState state, uint targetId, uint effectRulesId, uint abilityId, int delayTicks)
    {
        var rules = state.RuleBook.EffectRules[effectRulesId]!;
        if (!isServer && !EffectUtils.IsPredicted(rules.Type)) return;
        if (delayTicks <= 0 && rules.DelayTicks <= 0)
        {
            Start(state, targetId, effectRulesId, rules, abilityId);
            return;
        }

        if (state.WorldState.DelayedEffectList[targetId] is not { } waiting) return;
        var delayed = waiting.Add();
        delayed.EffectRulesId = effectRulesId;
        delayed.ApplyTick = state.Time + delayTicks + rules.DelayTicks;
    }

    public void CreateEffect(GameState state, uint targetId, DelayedEffect delayedEffect, uint abilityId)
    {
        var rules = state.RuleBook.EffectRules[delayedEffect.EffectRulesId]!;
        if (isServer || EffectUtils.IsPredicted(rules.Type)) Start(state, targetId, delayedEffect.EffectRulesId, rules, abilityId);
    }

    public void RemoveEffect(GameState state, uint targetId, uint effectRulesId)
    {
        if (state.WorldState.EffectList[targetId] is not { } list) return;
        for (var i = 0; i < list.Count; i++)
        {
            if (list.CmpAt(i).EffectRulesId != effectRulesId) continue;
            list.DeleteAt(i);
            return;
        }
    }

    private static void Start(GameState state, uint targetId, uint effectRulesId, EffectRules rules, uint abilityId)
    {
        if (state.WorldState.EffectList[targetId] is not { } list || FindPlace(list, rules.Type, effectRulesId) is not { } effect) return;
        effect.EffectRulesId = effectRulesId;
        effect.StartTick = state.Time + 1;
        effect.EndTick = rules.DurationTicks < 0 ? -1 : state.Time + 1 + rules.DurationTicks;
        effect.AbilityId = abilityId;
        effect.Type = rules.Type;
        if (rules.Type == EffectType.KnockBack) SetKnockBack(state, targetId, rules.AvatarId);
    }

    private static Effect? FindPlace(ComponentList<Effect> list, EffectType type, uint effectRulesId)
    {
        switch (EffectUtils.GetStackingType(type))
        {
            case EffectStackingType.OverrideOld:
                return EffectUtils.FindEffect(list, type) ?? list.Add();
            case EffectStackingType.OverrideOldFromSameSource:
                return EffectUtils.FindEffect(list, effectRulesId) ?? list.Add();
            case EffectStackingType.IgnoreNew:
                return EffectUtils.FindEffect(list, type) is null ? list.Add() : null;
            case EffectStackingType.IgnoreNewFromSameSource:
                return EffectUtils.FindEffect(list, effectRulesId) is null ? list.Add() : null;
            case EffectStackingType.KeepAll:
                return list.Add();
            default:
                Log.Error("Unrecognised stacking type of effect " + type);
                return null;
        }
    }

    /// <summary>Away from whoever caused it, over the ground.</summary>
    private static void SetKnockBack(GameState state, uint targetId, uint authorId)
    {
        var direction = Vector3.Zero;
        if (state.WorldState.CTransform[authorId] is { } from && state.WorldState.CTransform[targetId] is { } to)
            direction = Vectors.Normalize((to.Position - from.Position) with { Y = 0 });
        state.WorldState.KnockBackEffect.Insert(targetId).Direction = direction;
    }
}
