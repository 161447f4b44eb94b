using Engine;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Shows the scope for as long as the player's creature looks through one.</summary>
public sealed class SniperCrosshairUpdater
{
    private readonly ISniperCrosshair _view;
    private readonly EffectType _type;

    /// <param name="view">The scope.</param>
    /// <param name="type">The effect that lets a creature look through it.</param>
    public SniperCrosshairUpdater(ISniperCrosshair view, EffectType type = EffectType.Sniper)
    {
        (_view, _type) = (view, type);
        view.Init();
    }

    public void PostUpdate(GameState state, uint clientId, Camera battleCamera)
    {
        var effects = state.WorldState.EffectList[clientId];
        var effect = effects is null ? null : EffectUtils.FindEffect(effects, _type);
        if (!_view.IsActive)
        {
            if (effect is not null) _view.Show();
            return;
        }

        if (effect is null)
        {
            _view.Hide(state.WorldState.Dead[clientId] is not null);
            return;
        }

        _view.UpdateWarning(TimeUtils.GetTimeInSeconds(effect.EndTick, state.ClientTime));
        _view.UpdateZoom(battleCamera);
        _view.UpdateFeedback(CrosshairPresenter.HitsEnemy(state, clientId));
    }
}
