using Tharn.Sim;

namespace Client.Battle;

/// <summary>An icon for each enemy who has marked the player.</summary>
internal sealed class MarkStatusUpdater(IHudWindow hudWindow)
{
    private readonly List<IStatusEffect> _effects = new(6);

    public void Update(GameState state, uint clientId)
    {
        var count = 0;
        foreach (var (_, mark) in state.WorldState.MarkOwner)
        {
            if (!mark.IsActive || mark.TargetId != clientId) continue;
            if (count == _effects.Count)
            {
                _effects.Add(hudWindow.StatusBar.CreateStatusEffect(hudWindow.BattleHudDb.StatusEffects.Mark, StatusEffectStyle.Debuff));
                hudWindow.DrawVignette(HUDGradientColor.BigDebuff);
            }

            _effects[count++].Update(mark.Progress);
        }

        for (var index = _effects.Count - 1; index >= count; index--)
        {
            _effects[index].Dispose();
            _effects.RemoveAt(index);
        }
    }
}
