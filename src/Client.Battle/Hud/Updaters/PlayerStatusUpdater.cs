using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows what acts on the player's creature as a row of icons. Works once for each new tick of the shown state.</summary>
public sealed class PlayerStatusUpdater(IHudWindow hudWindow, ITharnDb tharnDb)
{
    private readonly AbilityStatusIconUpdater _ability = new(tharnDb, hudWindow.StatusBar);
    private readonly StatusEffectsIconUpdater _effects = new(hudWindow.StatusBar, hudWindow.BattleHudDb);
    private readonly StatusOverlayUpdater _overlays = new(hudWindow);
    private readonly WeakSpotStatusUpdater _weakSpots = new(hudWindow.StatusBar);
    private readonly WeaponEffectIconUpdater _weaponEffect = new(tharnDb, hudWindow.StatusBar);
    private readonly MarkStatusUpdater _markEffects = new(hudWindow);
    private int _lastProcessedTick;

    public void PostUpdate(GameState state, uint clientId)
    {
        if (state.Time == _lastProcessedTick) return;
        _lastProcessedTick = state.Time;
        _ability.Update(state, clientId);
        _effects.Update(state, clientId, state.ClientTime);
        _overlays.Update(state, clientId);
        _weakSpots.Update(state, clientId);
        _weaponEffect.Update(state, clientId, state.ClientTime);
        _markEffects.Update(state, clientId);
    }
}
