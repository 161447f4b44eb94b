using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>What one kind of effect does to a creature in each tick.</summary>
public class EffectHandler
{
    public virtual void ApplyEffect(GameState state, uint targetId, Effect effect, EffectModifiers mods)
    {
    }

    /// <summary>After all creatures had their effects applied.</summary>
    public virtual void Finalize(GameState state)
    {
    }
}

/// <summary>An effect that only sets the creature's modifiers.</summary>
public sealed class ModifierHandler(Action<EffectModifiers, float> apply) : EffectHandler
{
    public override void ApplyEffect(GameState state, uint targetId, Effect effect, EffectModifiers mods) =>
        apply(mods, EffectUtils.GetNumericValue(effect, state));
}

/// <summary>An effect that is a state without a strength.</summary>
public sealed class FlagHandler(Action<EffectModifiers> apply) : EffectHandler
{
    public override void ApplyEffect(GameState state, uint targetId, Effect effect, EffectModifiers mods) => apply(mods);
}

public interface IEffectHandlerFactory
{
    EffectHandler CreateHandler(EffectType type);
}
