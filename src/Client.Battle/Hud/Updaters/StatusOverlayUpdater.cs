using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows that the player's creature is faster than usual.</summary>
internal sealed class StatusOverlayUpdater(IHudWindow window)
{
    public void Update(GameState state, uint clientId) =>
        window.DrawSpeedMod(state.WorldState.EffectModifiers[clientId] is { HasteMultiplier: > 1 });
}
