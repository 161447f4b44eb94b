using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows how badly the worst of the creature's own weak spots is hurt.</summary>
internal sealed class WeakSpotStatusUpdater(IStatusBar statusBar)
{
    public void Update(GameState state, uint clientId)
    {
        var heat = 0f;
        foreach (var (id, spot) in state.WorldState.TharnWeakSpot)
        {
            if (spot.AvatarId == clientId && state.WorldState.Health[id] is { MaxHealth: > 0 } health)
                heat = Math.Max(heat, 1 - (health.CurrentHealth / health.MaxHealth));
        }

        statusBar.UpdateWeakSpot(heat);
    }
}
