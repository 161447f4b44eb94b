/*
 * Turns the hits that abilities have recorded into damage and effects, and clears them away
 * afterwards. The subsystems receive one ability at a time with the hits of its current stage,
 * look up the rules for that stage and hand the outcome to DamageUtils or the effect factory. They
 * leave the hits in the table, so the clean-up, which uses the same stage test, has to run between
 * the consequences of one tick and the recording of the next hits; otherwise a hit would take
 * effect again or be lost.
 */
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Removes the hits that took effect in the tick before. A hit of a later stage waits for it.</summary>
public sealed class AbilityHitCleanUpSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var table = gs.WorldState.AbilityHits;
        // Both loops run backwards so that a deletion leaves the indexes still to be visited
        // untouched.
        for (var i = table.Count - 1; i >= 0; i--)
        {
            var (id, hits) = table.At(i);
            var ability = gs.WorldState.Ability[id];
            for (var k = hits.Count - 1; k >= 0; k--)
            {
                // Once the ability itself is gone, its hits are dropped whatever their stage,
                // since nothing could bring them into effect.
                if (ability is not null && hits.CmpAt(k).Stage != ability.Stage) continue;
                hits.DeleteAt(k);
                if (gs.AnalyticsMetrics.GetAbilityMetrics(id) is { } metrics) metrics.Targets++;
            }

            if (hits.Count == 0) table.DeleteAt(i);
        }
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback) => Execute(gs);
}

public sealed class AbilityDamageOnHitSystem : AbilityHitSubSystem
{
    public override bool IsPredicted => false;

    public override void Execute(uint abilityId, Ability ability, IReadOnlyList<AbilityHit> hits)
    {
        var amount = GetConstantDamage(ability) + GetLinearDamage(ability);
        // The test looks at the amount before the multiplier of a hit, so a zero or negative sum
        // creates no damage for any target.
        if (amount < 0.001f) return;
        var type = State.RuleBook.AbilityRules[ability.RulesId]!.DamageTypeIndex;
        for (var i = 0; i < hits.Count; i++)
        {
            var hit = hits[i];
            DamageUtils.CreateDamage(State, ability.AvatarId, hit.TargetId, amount * hit.DamageMultiplier, type, abilityId, hit.DelayTicks);
        }
    }

    private float GetConstantDamage(Ability ability)
    {
        if (State.RuleBook.AbilityDamageRulesList[ability.RulesId] is not { } list) return 0;
        foreach (var rules in list)
        {
            // The first row for the stage decides; further rows for the same stage are not added
            // up.
            if (rules.Stage == ability.Stage) return rules.Damage;
        }

        return 0;
    }

    private float GetLinearDamage(Ability ability)
    {
        if (State.RuleBook.AbilityLinearDamageRulesList[ability.RulesId] is not { } list) return 0;
        foreach (var rules in list)
        {
            if (rules.Stage != ability.Stage) continue;
            var damage = rules.InitialDamage + rules.DamageChangePerTick * (State.Time - ability.StageStartTick);
            // The final damage is a ceiling when damage rises and a floor when it falls. From 10
            // by 2 per tick to 30, tick 5 of the stage gives 20, and tick 15 gives 30 instead of
            // 40.
            return rules.FinalDamage > rules.InitialDamage ? MathF.Min(rules.FinalDamage, damage) : MathF.Max(rules.FinalDamage, damage);
        }

        return 0;
    }
}

public sealed class AbilityEffectOnHitSystem(IEffectFactory effects) : AbilityHitSubSystem
{
    public override bool IsPredicted => true;

    public override void Execute(uint abilityId, Ability ability, IReadOnlyList<AbilityHit> hits)
    {
        if (State.RuleBook.AbilityOnHitTriggers[ability.RulesId] is not { } triggers) return;
        foreach (var trigger in triggers)
        {
            if (trigger.AbilityStage != ability.Stage) continue;
            switch (trigger.TargetType)
            {
                case EffectTargetType.Enemy:
                    for (var i = 0; i < hits.Count; i++)
                        effects.CreateEffect(State, hits[i].TargetId, trigger.EffectRulesId, abilityId, hits[i].DelayTicks);
                    break;
                case EffectTargetType.Self:
                    // The owner gets one effect per trigger, however many were hit. Taking hits[0]
                    // relies on the group never passing an empty list.
                    effects.CreateEffect(State, ability.AvatarId, trigger.EffectRulesId, abilityId, hits[0].DelayTicks);
                    break;
                default:
                    throw new NotImplementedException(trigger.TargetType.ToString());
            }
        }
    }
}

/// <summary>A charge through several enemies at once shields its owner.</summary>
public sealed class ChargeAbilityPerkSystem(IEffectFactory effects) : AbilityHitSubSystem
{
    public override bool IsPredicted => false;

    public override void Execute(uint abilityId, Ability ability, IReadOnlyList<AbilityHit> hits)
    {
        if (ability.Stage != AbilityStage.SecondStage) return;
        var memberId = State.WorldState.Avatar[ability.AvatarId]!.SelectedDropTeamMemberId;
        if (State.RuleBook.DropTeamCarnoMultihitPerk[memberId] is not { } perk) return;
        if (hits.Count >= perk.HitsToActivate && perk.ShieldEffectId != 0)
            effects.CreateEffect(State, ability.AvatarId, perk.ShieldEffectId, abilityId, 0);
        // The secondary effect reaches the targets even when they were too few for the shield. An
        // id of 0 means that there is no such effect.
        if (perk.SecondaryEffectId == 0) return;
        for (var i = 0; i < hits.Count; i++) effects.CreateEffect(State, hits[i].TargetId, perk.SecondaryEffectId, abilityId, 0);
    }
}
