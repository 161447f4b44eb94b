/*
 * Drives abilities from idle through charge, first stage, second charge and second stage to
 * cooldown and back to idle. AbilityStageSystem decides the changes from the button, from the flag
 * IsNextStageActivated and from StageEndTick, and stamps a new stage with the current time. The
 * two effect systems recognise a fresh stage by that stamp, so they must run after it within the
 * same tick. On the server it also stores how far back the ability's targets are to be looked for.
 */
using Tharn.Common.RuleBook;
using Ability = Tharn.Common.WorldState.Ability;

namespace Tharn.Sim.Systems;

/// <summary>
/// Activity is read from the numeric order of the stages: whatever is numbered above Idle counts as
/// used, so the order of the enum's values matters here.
/// </summary>
public static class AbilityEx
{
    /// <summary>Whether the ability is being used.</summary>
    public static bool IsActive(this AbilityStage stage) => (uint)stage > (uint)AbilityStage.Idle;
}

/// <summary>Moves every ability through its stages, by its button and by time.</summary>
public sealed class AbilityStageSystem : AbilitySubSystem
{
    /// <summary>An idle ability waits to the end of any match.</summary>
    private const int LastTick = 65534;

    public override bool IsPredicted => true;

    public override void Execute(uint abilityId, Ability ability)
    {
        var rules = State.RuleBook.AbilityRules[ability.RulesId]!;
        ReadInput(ability, rules);
        // Only Idle and the first stage can be left by request; the other stages run until their
        // time is over.
        if (ability.IsNextStageActivated)
        {
            if (ability.Stage == AbilityStage.Idle) SetStage(ability, AbilityStage.FirstStageCharge, rules.FirstStageChargeTicks);
            else if (ability.Stage == AbilityStage.FirstStage)
                SetStage(ability, AbilityStage.SecondStageCharge, rules.SecondStageChargeTicks);
        }

        // A stage includes its end tick: entered at 100 for 3 ticks it ends at 103, and the next
        // one begins at 104. A stage just set above does not time out here, unless its duration is
        // negative.
        if (ability.StageEndTick < State.Time) TimeOut(abilityId, ability, rules);
        // Comes after the stage changes, because the lag may depend on whether the new stage is
        // active.
        if (IsServer) ability.ClientServerTickDelta = GetLag(ability, rules);
    }

    /// <summary>
    /// The button decides in Idle, and in the first stage of TwoStages and Toggle. In the first
    /// stage of TwoStagesAuto the flag is left alone, since the ability's own system sets it;
    /// everywhere else it is cleared, so that no old request lives on.
    /// </summary>
    private void ReadInput(Ability ability, AbilityRules rules)
    {
        var readsButton = ability.Stage == AbilityStage.Idle
            || (ability.Stage == AbilityStage.FirstStage && rules.Kind is AbilityKind.TwoStages or AbilityKind.Toggle);
        if (readsButton)
            ability.IsNextStageActivated = State.WorldState.Input[ability.AvatarId]!.AbilityButtonPressedMask[ability.InputIndex];
        else if (ability.Stage != AbilityStage.FirstStage || rules.Kind != AbilityKind.TwoStagesAuto)
            ability.IsNextStageActivated = false;
    }

    private void TimeOut(uint abilityId, Ability ability, AbilityRules rules)
    {
        switch (ability.Stage)
        {
            case AbilityStage.Cooldown:
                // SetStage adds the current time again, so the idle stage ends at LastTick itself.
                SetStage(ability, AbilityStage.Idle, LastTick - State.Time);
                break;
            case AbilityStage.FirstStageCharge:
                SetStage(ability, AbilityStage.FirstStage, rules.FirstStageTicks);
                break;
            case AbilityStage.SecondStageCharge:
                SetStage(ability, AbilityStage.SecondStage, rules.SecondStageTicks);
                break;
            // A first stage that runs out without a request goes straight to cooldown, without a
            // second stage.
            case AbilityStage.FirstStage or AbilityStage.SecondStage:
                var cooldown = rules.CooldownTicks;
                // The modifier serves one cooldown and is then deleted. Halves round to the even
                // number: 0.5 of 5 ticks is 2.5 and gives 2.
                if (State.WorldState.CooldownDurationModifier[abilityId] is { } modifier)
                {
                    cooldown = (int)MathF.Round(modifier.DurationModifier * cooldown);
                    State.WorldState.CooldownDurationModifier.Delete(abilityId);
                }

                SetStage(ability, AbilityStage.Cooldown, cooldown);
                break;
        }
    }

    private void SetStage(Ability ability, AbilityStage stage, int durationTicks)
    {
        ability.Stage = stage;
        ability.StageStartTick = State.Time;
        ability.StageEndTick = State.Time + durationTicks;
        // Cleared so that one press or request causes only one change of stage.
        ability.IsNextStageActivated = false;
    }

    private int GetLag(Ability ability, AbilityRules rules)
    {
        var isCompensated = rules.LagCompensationMode == AbilityLagCompensationMode.Enabled
            || (rules.LagCompensationMode == AbilityLagCompensationMode.EnabledWhenActive && ability.Stage.IsActive());
        if (!isCompensated) return 0;
        var seen = State.WorldState.AvatarVolatile[ability.AvatarId]!.PlayerSimulationTick;
        // Does not look back beyond the owner's last spawn: at time 500, with the player seeing
        // tick 488 and a spawn at 495, the lag is 5 and not 12.
        return State.Time - Math.Max(seen, State.WorldState.Avatar[ability.AvatarId]!.LastSpawnTick);
    }
}

/// <summary>The second stage ends what the first one put on its owner; so does a stance that runs out before it is left.</summary>
public sealed class RemoveFirstStageEffectsSystem(IEffectFactory effects) : AbilitySubSystem
{
    public override bool IsPredicted => true;

    public override void Execute(uint abilityId, Ability ability)
    {
        if (ability.StageStartTick != State.Time) return;
        var isStanceOver = ability.Stage == AbilityStage.Cooldown
            && State.RuleBook.AbilityRules[ability.RulesId]!.Kind == AbilityKind.Toggle;
        if (ability.Stage != AbilityStage.SecondStage && !isStanceOver) return;
        if (State.RuleBook.AbilityStageTriggers[ability.RulesId] is not { } triggers) return;
        foreach (var trigger in triggers)
        {
            if (trigger.AbilityStage != AbilityStage.FirstStage) continue;
            // The client takes away only effects of predicted types and leaves the others to the
            // server.
            if (IsServer || EffectUtils.IsPredicted(State.RuleBook.EffectRules[trigger.EffectRulesId]!.Type))
                effects.RemoveEffect(State, ability.AvatarId, trigger.EffectRulesId);
        }
    }
}

/// <summary>What a stage does to the ability's owner when it begins.</summary>
public sealed class AbilityEffectOnStageSystem(IEffectFactory effects) : AbilitySubSystem
{
    public override bool IsPredicted => true;

    public override void Execute(uint abilityId, Ability ability)
    {
        // Without the test of the start tick, the effects would be created again in every tick of
        // the stage.
        if (ability.StageStartTick != State.Time || State.RuleBook.AbilityStageTriggers[ability.RulesId] is not { } triggers) return;
        foreach (var trigger in triggers)
        {
            if (trigger.AbilityStage == ability.Stage) effects.CreateEffect(State, ability.AvatarId, trigger.EffectRulesId, abilityId, 0);
        }
    }
}
