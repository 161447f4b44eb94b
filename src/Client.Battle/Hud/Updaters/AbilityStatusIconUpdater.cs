using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>An icon for each ability whose first stage takes a second or more, while that stage runs.</summary>
internal sealed class AbilityStatusIconUpdater(ITharnDb tharnDb, IStatusBar statusBar)
{
    private const int MinAbilityDurationTicks = 20;

    private readonly List<AbilityEffect> _effects = new(4);
    private (uint Member, int SpawnTick) _life;

    public void Update(GameState state, uint clientId)
    {
        UpdateRules(state, clientId);
        UpdateStage(state, clientId);
    }

    private void UpdateRules(GameState state, uint clientId)
    {
        var avatar = state.WorldState.Avatar[clientId];
        var life = (avatar?.SelectedDropTeamMemberId ?? 0, avatar?.LastSpawnTick ?? 0);
        if (_life == life) return;
        _life = life;
        foreach (var effect in _effects) effect.Effect?.Dispose();
        _effects.Clear();
        if (state.RuleBook.DropTeamAbilityDescriptions[_life.Member] is not { } descriptions) return;
        foreach (var description in descriptions)
        {
            if (description.MetaState != AbilityMetaState.Active) continue;
            var settings = state.RuleBook.AbilityRules[description.RulesId] is { } rules ? tharnDb.GetAbilitySettings(rules.DbId) : null;
            _effects.Add(new AbilityEffect(settings?.UiSettings?.Icon, null));
        }
    }

    /// <summary>The creature's abilities lie in the order of their descriptions.</summary>
    private void UpdateStage(GameState state, uint clientId)
    {
        var next = 0;
        foreach (var (_, ability) in state.WorldState.Ability)
        {
            if (ability.AvatarId != clientId) continue;
            if (next >= _effects.Count) return;
            var (icon, effect) = _effects[next];
            var duration = ability.StageEndTick - ability.StageStartTick;
            if (ability.Stage == AbilityStage.FirstStage && duration >= MinAbilityDurationTicks)
            {
                effect ??= statusBar.CreateStatusEffect(icon, StatusEffectStyle.Ability);
                effect.Update((ability.StageEndTick - state.ClientTime) / (float)duration);
            }
            else
            {
                effect?.Dispose();
                effect = null;
            }

            _effects[next++] = new AbilityEffect(icon, effect);
        }
    }

    private readonly record struct AbilityEffect(Sprite? Icon, IStatusEffect? Effect);
}
