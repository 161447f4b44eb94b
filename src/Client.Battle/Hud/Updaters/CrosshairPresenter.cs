using Tharn.Common.Projectiles.Components;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Tells the crosshair of the player's shots and hits.</summary>
internal sealed class CrosshairPresenter(IHudWindow hudWindow)
{
    private TharnCameraSettings? _dcs;
    private WeaponHitMarkerMode _hitMarkerMode;
    private int _lastShotsFired;
    private bool _laser;

    public void SetTharn(TharnCameraSettings dcs, WeaponHitMarkerMode hitMarkerMode) => (_dcs, _hitMarkerMode) = (dcs, hitMarkerMode);

    public void Draw(GameState state, uint clientId, bool onFocus)
    {
        if (_dcs is null) return;
        var shots = CountShots(state, clientId);
        var unprocessedShots = Math.Max(shots - _lastShotsFired, 0);
        _lastShotsFired = shots;
        hudWindow.DrawCrosshair(onFocus, IsDoingDamage(state, clientId), unprocessedShots, _dcs, _laser);
    }

    /// <summary>Whether a projectile of the player hits an enemy in this tick.</summary>
    public static bool HitsEnemy(GameState state, uint clientId)
    {
        if (state.Projectiles is not { } world) return false;
        var (projectiles, results) = (world.GetTable<Projectile>(), world.GetTable<ProjectileHitScanResult>());
        for (var index = 0; index < projectiles.Count; index++)
        {
            if (projectiles.ComponentAt(index).OwnerId != clientId) continue;
            ref readonly var result = ref results.FindComponent(projectiles.EntityAt(index), out var isFound);
            if (isFound && result.TargetAllegiance == HitTargetAllegiance.Enemy) return true;
        }

        return false;
    }

    /// <summary>A beam counts the ticks that it has been on.</summary>
    private int CountShots(GameState state, uint clientId)
    {
        var shots = 0;
        foreach (var (id, weapon) in state.WorldState.Weapon)
        {
            if (weapon.OwnerId != clientId) continue;
            var laser = state.WorldState.Laser[id];
            _laser = laser is not null;
            if (laser is { IsActive: true }) shots += state.Time - laser.ActivationTick;
            else if (laser is null) shots += state.WorldState.WeaponShot[id]?.ShotsFired ?? 0;
        }

        return shots;
    }

    private bool IsDoingDamage(GameState state, uint clientId)
    {
        if (_hitMarkerMode == WeaponHitMarkerMode.OnProjectileRaycastHit) return HitsEnemy(state, clientId);
        if (_hitMarkerMode != WeaponHitMarkerMode.OnDamage
            || state.WorldState.OutgoingDamageHistory[clientId] is not { } damages)
        {
            return false;
        }

        var types = state.RuleBook.DamageType;
        for (var index = damages.Count - 1; index >= 0 && damages.CmpAt(index).Tick >= state.ServerTime; index--)
        {
            var type = damages.CmpAt(index).DamageTypeIndex;
            if (type >= 0 && type < types.Count && types.CmpAt(type).FlickerWithCrosshair) return true;
        }

        return false;
    }
}
