using Engine;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>
/// An icon for each lasting effect that has one, in the order of the creature's effects. An icon stays as long as its effect.
/// </summary>
internal sealed class StatusEffectsIconUpdater(IStatusBar statusBar, BattleHudDb hudDb)
{
    private readonly Queue<EffectData> _effects = new(16);
    private readonly List<EffectData> _unorderedEffects = new(8);
    private int _time;

    public void Update(GameState state, uint clientId, int tick)
    {
        _time = tick;
        if (state.WorldState.EffectList[clientId] is not { } effects)
        {
            DisposeFirst(_effects.Count);
            DisposeUnordered();
            return;
        }

        var existing = _effects.Count;
        foreach (var effect in effects)
        {
            if (!UpdateExisting(state, effect, ref existing)) _effects.Enqueue(CreateEffectIcon(state, effect));
        }

        DisposeFirst(existing);
        DisposeUnordered();
    }

    private bool UpdateExisting(GameState state, Effect effect, ref int existing)
    {
        while (existing >= 1)
        {
            var data = _effects.Dequeue();
            existing--;
            if (data.Type == effect.Type)
            {
                UpdateDuration(state, effect, data.Visual);
                _effects.Enqueue(data);
                return true;
            }

            _unorderedEffects.Add(data);
        }

        return false;
    }

    private EffectData CreateEffectIcon(GameState state, Effect effect)
    {
        for (var index = 0; index < _unorderedEffects.Count; index++)
        {
            var data = _unorderedEffects[index];
            if (data.Type != effect.Type) continue;
            _unorderedEffects.RemoveAt(index);
            UpdateDuration(state, effect, data.Visual);
            return data;
        }

        if (GetSprite(effect.Type) is not { } sprite) return new EffectData(effect.Type, null);
        var style = EffectUtils.GetEffectDesc(effect.Type).IsHarmful ? StatusEffectStyle.Debuff : StatusEffectStyle.Buff;
        var visual = statusBar.CreateStatusEffect(sprite, style);
        UpdateDuration(state, effect, visual);
        return new EffectData(effect.Type, visual);
    }

    private Sprite? GetSprite(EffectType type) => type switch
    {
        EffectType.DamageResistance => hudDb.StatusEffects.DamageResistance,
        EffectType.Slow => hudDb.StatusEffects.Slow,
        EffectType.DamageVulnerability => hudDb.StatusEffects.Vulnerability,
        EffectType.DamageReduction => hudDb.StatusEffects.DamageReduceDebuff,
        EffectType.DamageResistanceFlak => hudDb.StatusEffects.FlakDefense,
        EffectType.DamageResistanceRockets => hudDb.StatusEffects.RocketsDefense,
        _ => null,
    };

    private void UpdateDuration(GameState state, Effect effect, IStatusEffect? visual)
    {
        if (visual is null) return;
        var duration = state.RuleBook.EffectRules[effect.EffectRulesId]?.DurationTicks ?? 0;
        visual.Update(duration <= 0 ? 1 : 1 - TimeUtils.GetProgress(_time, effect.EndTick, duration));
    }

    private void DisposeFirst(int count)
    {
        for (; count > 0; count--) _effects.Dequeue().Visual?.Dispose();
    }

    private void DisposeUnordered()
    {
        foreach (var effect in _unorderedEffects) effect.Visual?.Dispose();
        _unorderedEffects.Clear();
    }

    /// <param name="Visual">Null for effects without an icon; they only keep their place.</param>
    private readonly record struct EffectData(EffectType Type, IStatusEffect? Visual);
}
