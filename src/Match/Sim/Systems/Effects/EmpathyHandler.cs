/*
 * Spreads part of the worst slow or vulnerability among creatures that carry an effect of the same
 * rules. ApplyEffect only collects the modifiers of each carrier into a chain per rules id;
 * Finalize does the sharing once every creature's own values are in, then empties the chains and
 * returns them to the pool for the next tick. Subclasses supply the field and which direction is
 * worse.
 */
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Creatures under the same empathy share a part of the strongest suffering among them.</summary>
public abstract class EmpathyHandler : EffectHandler
{
    private readonly List<EmpathyChain> _chains = new(20);
    private readonly Stack<EmpathyChain> _pool = new(Enumerable.Range(0, 10).Select(_ => new EmpathyChain()));

    public sealed override void ApplyEffect(GameState state, uint targetId, Effect effect, EffectModifiers mods)
    {
        var chain = Find(effect.EffectRulesId);
        if (chain is null)
        {
            chain = _pool.Count > 0 ? _pool.Pop() : new EmpathyChain();
            chain.RulesId = effect.EffectRulesId;
            // Read from the effect that opens the chain; those of later members do not change it.
            chain.Multiplier = EffectUtils.GetNumericValue(effect, state);
            _chains.Add(chain);
        }

        chain.Members.Add(mods);
    }

    public sealed override void Finalize(GameState state)
    {
        foreach (var chain in _chains)
        {
            if (chain.Members.Count > 1) Share(chain);
            chain.Members.Clear();
            _pool.Push(chain);
        }

        _chains.Clear();
    }

    /// <summary>Whether one value is worse than another.</summary>
    protected abstract bool IsWorse(float value, float than);

    /// <summary>
    /// Returned by reference, so that Share writes straight into the creature's modifiers.
    /// </summary>
    protected abstract ref float Field(EffectModifiers mods);

    private void Share(EmpathyChain chain)
    {
        // 1 means unaffected, so only values worse than that can become the worst.
        var worst = 1f;
        foreach (var member in chain.Members)
        {
            if (IsWorse(Field(member), worst)) worst = Field(member);
        }

        if (worst == 1) return;
        // Scales the distance from 1, not the factor itself: a worst slow of 0.5 with multiplier
        // 0.5 gives 0.75. Members at 1 drop to 0.75, while the one at 0.5 keeps its own, worse
        // value.
        var shared = (worst - 1) * chain.Multiplier + 1;
        foreach (var member in chain.Members)
        {
            ref var own = ref Field(member);
            if (IsWorse(shared, own)) own = shared;
        }
    }

    private EmpathyChain? Find(uint rulesId)
    {
        foreach (var chain in _chains)
        {
            if (chain.RulesId == rulesId) return chain;
        }

        return null;
    }

    private sealed class EmpathyChain
    {
        public readonly List<EffectModifiers> Members = new(6);
        public uint RulesId;
        public float Multiplier;
    }
}

public sealed class SlowEmpathyHandler : EmpathyHandler
{
    protected override bool IsWorse(float value, float than) => value < than;

    protected override ref float Field(EffectModifiers mods) => ref mods.SlowMultiplier;
}

public sealed class VulnerabilityEmpathyHandler : EmpathyHandler
{
    protected override bool IsWorse(float value, float than) => value > than;

    protected override ref float Field(EffectModifiers mods) => ref mods.DamageVulnerabilityMultiplier;
}
