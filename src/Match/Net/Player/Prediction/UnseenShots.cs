using Tharn.Common.Projectiles.Factory;
using Tharn.Sim;

namespace Tharn.Net.Prediction;

/// <summary>
/// Weapons pay for a shot when its projectiles are made. A client makes none when only the server may, or when they fly already and just
/// their tick is simulated again; the shot must cost the same all the same.
/// </summary>
internal sealed class UnseenShots
{
    private readonly List<(uint WeaponId, int ShotsFired, int ShotsHandled)> _before = new(4);

    /// <summary>Before the tick.</summary>
    public void Remember(GameState gs, uint clientId)
    {
        _before.Clear();
        foreach (var (id, shot) in gs.WorldState.WeaponShot)
        {
            if (gs.WorldState.Weapon[id]?.OwnerId == clientId) _before.Add((id, shot.ShotsFired, shot.ShotsHandled));
        }
    }

    /// <summary>After the tick.</summary>
    public void Pay(GameState gs)
    {
        foreach (var (id, fired, handled) in _before)
        {
            if (gs.WorldState.WeaponShot[id] is { } shot && shot.ShotsFired > fired && shot.ShotsHandled == handled)
                ProjectileFactory.ResolveBulletCount(gs, id, gs.WorldState.Weapon[id]!, shot);
        }
    }
}
