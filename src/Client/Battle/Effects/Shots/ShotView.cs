/*
 * Plays muzzle fire that is instantiated on the weapon's bone, and leaves templates with an engine
 * effect alone. In each call it compares every visited weapon's running shot count with the count
 * it last played, and plays the effect when the number has grown. The copy is made on first need
 * and made again if it was destroyed with the body.
 */
using Engine;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows the muzzle fire that sits on the weapon as an object of its own, such as a flame that goes on and on.</summary>
public sealed class ShotView(IFxProvider fxProvider) : IDisposable
{
    private readonly Dictionary<uint, ShotData> _shotHistory = [];

    public void UpdateShots(GameState gs, ITharnBodyView bodies, IFxSpawnPlaceCollection spawnPlaces)
    {
        for (var index = 0; index < bodies.Count; index++)
        {
            var data = bodies[index];
            if (data.Body.IsGone()) continue;
            foreach (var weapon in data.Weapons)
            {
                if (gs.WorldState.WeaponShot[weapon.WeaponId] is not { } shot) break;
                UpdateWeapon(gs, data.DropTeamId, weapon.WeaponId, shot.ShotsFired, spawnPlaces);
            }
        }
    }

    public void Dispose()
    {
        foreach (var shot in _shotHistory.Values)
        {
            // A copy may already have gone with the body it hung on.
            if (shot.ShotFxBehaviour.IsAlive()) shot.ShotFxBehaviour.SceneObject.Destroy();
        }

        _shotHistory.Clear();
    }

    private void UpdateWeapon(GameState gs, uint dropTeamId, uint weaponId, int shotsFired, IFxSpawnPlaceCollection spawnPlaces)
    {
        if (gs.WorldState.Weapon[weaponId] is not { } row) return;
        if (gs.RuleBook.DropTeamWeapon[row.StatsId] is not { } stats)
        {
            Log.Error($"cant find shotgun config by id = {row.StatsId}");
            return;
        }

        if (!_shotHistory.TryGetValue(weaponId, out var shot)) _shotHistory.Add(weaponId, shot = new ShotData());
        // The history entry outlives its copy, so a failed creation is simply tried again at the
        // next call.
        if (shot.ShotFxBehaviour.IsGone() && !TryCreate(gs, dropTeamId, weaponId, stats.WeaponType, spawnPlaces, shot)) return;
        // Compares totals, not single shots: a rise from 3 to 6 between two calls plays the effect
        // once.
        if (shot.ProcessedShotCount >= shotsFired) return;
        // Aimed before Play, so that the fire starts in the direction of the shot. Without a
        // transform row the old rotation stays.
        if (gs.WorldState.WeaponTransform[weaponId] is { } aim) shot.ShotFxBehaviour!.Transform.Rotation = Rotations.Look(aim.Direction);
        shot.ShotFxBehaviour!.Play();
        shot.ProcessedShotCount = shotsFired;
    }

    private bool TryCreate(GameState gs, uint dropTeamId, uint weaponId, WeaponType type, IFxSpawnPlaceCollection spawnPlaces, ShotData shot)
    {
        var tharnId = gs.RuleBook.DropTeamMember[dropTeamId]?.TharnDbId ?? 0;
        if (fxProvider.GetWeaponFx(tharnId) is not { } settings)
        {
            Log.Error($"Weapon fx settings for tharn#{tharnId} ({type}) are missing");
            return false;
        }

        // Only -1 is accepted, the mark of a template that the effect engine does not draw;
        // UbsShotView spawns the others.
        if (fxProvider.Find<ShotFxBehavior>(settings.Shot) is not { Fx: -1 } prefab) return false;
        // The weapon's bones may not be there yet; nothing is stored, and a later call asks again.
        if (spawnPlaces.TryGet(weaponId, out var place) != SpawnPlaceState.Ready) return false;
        shot.ShotFxBehaviour = prefab.SceneObject.Instantiate(place!.GetByBone(settings.BoneName)).GetComponent<ShotFxBehavior>();
        // A new copy has played nothing. If the weapon has already fired 5 shots, 5 exceeds 0 and
        // it plays once right away.
        shot.ProcessedShotCount = 0;
        return true;
    }

    private sealed class ShotData
    {
        public int ProcessedShotCount;
        public ShotFxBehavior? ShotFxBehaviour;
    }
}
