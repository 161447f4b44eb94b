/*
 * Rebuilds creature modifiers from the effect lists and moves those lists on with time.
 * DelayEffectTimerSystem turns delayed entries into effects through the factory, EffectTimerSystem
 * removes the ones that have ended, and EffectSystem passes what is in the lists to one handler
 * per effect type, which writes into the target's EffectModifiers. On a client the two timers
 * touch only the local avatar's list, while EffectSystem still walks the lists of all targets but
 * skips types that are neither predicted nor visible.
 */
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Works out every creature's modifiers anew from the effects that it has.</summary>
public sealed class EffectSystem : ExecutableSystem
{
    private readonly EffectHandler[] _handlers;

    public EffectSystem(IEffectHandlerFactory factory)
    {
        _handlers = new EffectHandler[EffectUtils.EffectTypeCount];
        // The index is the numeric value of the type, so the factory is also asked for values that
        // lie in gaps of the enum.
        for (var i = 0; i < _handlers.Length; i++) _handlers[i] = factory.CreateHandler((EffectType)i);
    }

    public override void Execute(GameState gs) => Apply(gs, isServer: true);

    public override void Execute(GameState gs, uint clientId, bool isRollback) => Apply(gs, isServer: false);

    private void Apply(GameState gs, bool isServer)
    {
        var lists = gs.WorldState.EffectList;
        for (var i = 0; i < lists.Count; i++)
        {
            var (targetId, effects) = lists.At(i);
            var mods = gs.WorldState.EffectModifiers.Insert(targetId);
            // Handlers may keep the strongest value seen so far, so without the reset an ended
            // effect would go on counting.
            mods.Reset();

            // An effect may end others or pass itself on while it is applied.
            for (var j = 0; j < effects.Count; j++)
            {
                var effect = effects.CmpAt(j);
                if (isServer || EffectUtils.IsPredicted(effect.Type) || EffectUtils.IsVisible(effect.Type))
                    _handlers[(int)effect.Type].ApplyEffect(gs, targetId, effect, mods);
            }
        }

        // Runs only after all targets are done, because a handler such as EmpathyHandler compares
        // the finished modifiers of several creatures.
        foreach (var handler in _handlers) handler.Finalize(gs);
    }
}

/// <summary>Starts effects whose delay has run out.</summary>
public sealed class DelayEffectTimerSystem(IEffectFactory effects) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var lists = gs.WorldState.DelayedEffectList;
        for (var i = 0; i < lists.Count; i++) Start(gs, lists.IdAt(i), lists.ListAt(i));
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        if (gs.WorldState.DelayedEffectList[clientId] is { } list) Start(gs, clientId, list);
    }

    private void Start(GameState gs, uint targetId, ComponentList<DelayedEffect> delayed)
    {
        // Backwards, so that deleting an entry does not make the loop skip its neighbour.
        for (var i = delayed.Count - 1; i >= 0; i--)
        {
            var effect = delayed.CmpAt(i);
            // Only the exact tick starts the effect: one due at 100 starts at 100, while at 101 it
            // would be deleted without starting.
            if (effect.ApplyTick == gs.Time) effects.CreateEffect(gs, targetId, effect, 0);
            if (effect.ApplyTick <= gs.Time) delayed.DeleteAt(i);
        }
    }
}

public sealed class EffectTimerSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var lists = gs.WorldState.EffectList;
        for (var i = 0; i < lists.Count; i++) End(gs, lists.IdAt(i), lists.ListAt(i));
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        if (gs.WorldState.EffectList[clientId] is { } list) End(gs, clientId, list);
    }

    private static void End(GameState gs, uint targetId, ComponentList<Effect> effects)
    {
        for (var i = effects.Count - 1; i >= 0; i--)
        {
            var effect = effects.CmpAt(i);
            // A negative EndTick means that time never ends the effect; otherwise it is gone from
            // EndTick itself onwards.
            if (effect.EndTick < 0 || gs.Time < effect.EndTick) continue;
            // A knock-back also has a component of its own, which has to go together with its
            // effect.
            if (effect.Type == EffectType.KnockBack) gs.WorldState.KnockBackEffect.Delete(targetId);
            effects.DeleteAt(i);
        }
    }
}
