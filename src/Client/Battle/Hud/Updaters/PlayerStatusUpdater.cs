using Client.Screens;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle.Hud;

/// <summary>Shows what acts on the player's creature as a row of icons. Works once for each new tick of the shown state.</summary>
public sealed class PlayerStatusUpdater(IHudWindow hudWindow, ITharnDb tharnDb)
{
    private readonly AbilityStatusIconUpdater _ability = new(tharnDb, hudWindow.StatusBar);
    private readonly StatusEffectsIconUpdater _effects = new(hudWindow.StatusBar, hudWindow.BattleHudDb);
    private readonly WeaponEffectIconUpdater _weaponEffect = new(tharnDb, hudWindow.StatusBar);
    private readonly MarkStatusUpdater _markEffects = new(hudWindow);
    private int _lastProcessedTick;

    public void PostUpdate(GameState state, uint clientId)
    {
        if (state.Time == _lastProcessedTick) return;
        _lastProcessedTick = state.Time;
        _ability.Update(state, clientId);
        _effects.Update(state, clientId, state.ClientTime);
        hudWindow.DrawSpeedMod(state.WorldState.EffectModifiers[clientId] is { HasteMultiplier: > 1 });
        hudWindow.StatusBar.UpdateWeakSpot(GetWeakSpotHeat(state, clientId));
        _weaponEffect.Update(state, clientId);
        _markEffects.Update(state, clientId);
    }

    /// <summary>How badly the worst of the creature's weak spots is hurt.</summary>
    private static float GetWeakSpotHeat(GameState state, uint clientId)
    {
        var heat = 0f;
        foreach (var (id, spot) in state.WorldState.TharnWeakSpot)
        {
            if (spot.AvatarId == clientId && state.WorldState.Health[id] is { MaxHealth: > 0 } health)
                heat = Math.Max(heat, 1 - (health.CurrentHealth / health.MaxHealth));
        }

        return heat;
    }
}
