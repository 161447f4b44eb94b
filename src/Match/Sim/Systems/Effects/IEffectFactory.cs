using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Starts and removes status effects; one for each list of systems.</summary>
public interface IEffectFactory
{
    /// <summary>Puts the effect of the rule-book entity <paramref name="effectRulesId"/> on a creature, now or after a delay.</summary>
    void CreateEffect(GameState state, uint targetId, uint effectRulesId, uint abilityId, int delayTicks);

    /// <summary>Starts an effect whose delay has run out.</summary>
    void CreateEffect(GameState state, uint targetId, DelayedEffect delayedEffect, uint abilityId);

    void RemoveEffect(GameState state, uint targetId, uint effectRulesId);
}
