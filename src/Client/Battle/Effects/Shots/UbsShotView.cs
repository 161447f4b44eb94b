/*
 * Turns each weapon's growing shot count into muzzle effects in the engine and into sound. Every
 * call visits the weapons of the living bodies, creates a ShotData on first sight and lets it
 * compare the count with the last one handled. New shots spawn one effect and keep the sound
 * going; calls without shots run down a cooldown that ends it. It must therefore be called every
 * frame, also when nobody fires. Entries whose weapon transform was destroyed are disposed at the
 * end of the call.
 */
using Engine;
using Tharn.Common.Logger;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows and sounds the shots whose muzzle fire the effect engine draws.</summary>
public sealed class UbsShotView(FxEngine fxEngine, IFxProvider fxProvider) : IDisposable
{
    /// <summary>By weapon. Who joins a running match gets ids of any height.</summary>
    private readonly Dictionary<uint, ShotData> _shotHistory = new(64);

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

        // Bodies that are gone are skipped above, so their weapons no longer reach Stop; without
        // this sweep a burst sound could go on after its weapon. Current .NET allows removal from
        // a Dictionary while it is enumerated, but adding here would throw.
        foreach (var (weaponId, shot) in _shotHistory)
        {
            if (!shot.WeaponTransform.IsDestroyed) continue;
            shot.Dispose();
            _shotHistory.Remove(weaponId);
        }
    }

    public void Dispose()
    {
        foreach (var shot in _shotHistory.Values) shot.Dispose();
        _shotHistory.Clear();
    }

    private void UpdateWeapon(GameState gs, uint dropTeamId, uint weaponId, int shotsFired, IFxSpawnPlaceCollection spawnPlaces)
    {
        if (!_shotHistory.TryGetValue(weaponId, out var shot) || shot.WeaponTransform.IsDestroyed)
        {
            // The replacement is made first. If that fails, the dead entry stays in place and the
            // sweep in UpdateShots removes it.
            if (TryCreate(gs, dropTeamId, weaponId, spawnPlaces) is not { } fresh) return;
            // The old entry owns a sound instance, which must be released before the entry is
            // overwritten.
            shot?.Dispose();
            _shotHistory[weaponId] = shot = fresh;
        }

        // Called without new shots too, because that is what lets the cooldown run down.
        shot.ProcessShots(fxEngine, shotsFired);
    }

    private ShotData? TryCreate(GameState gs, uint dropTeamId, uint weaponId, IFxSpawnPlaceCollection spawnPlaces)
    {
        if (gs.WorldState.Weapon[weaponId] is not { } row) return null;
        if (gs.RuleBook.DropTeamWeapon[row.StatsId] is null)
        {
            Log.Error($"cant find shotgun config by id = {row.StatsId}");
            return null;
        }

        if (fxProvider.GetWeaponFx(gs.RuleBook.DropTeamMember[dropTeamId]?.TharnDbId ?? 0) is not { } settings) return null;
        // Until the spawn place is ready no entry is made, and the next call tries again.
        if (spawnPlaces.TryGet(weaponId, out var place) != SpawnPlaceState.Ready) return null;
        var prefab = fxProvider.Find<ShotFxBehavior>(settings.Shot);
        if (prefab is null) Log.Error("Wrong weapon fx request. TharnBodyView: ");
        // A weapon without a muzzle fire keeps its silent entry, so that the mistake is told once.
        return new ShotData(prefab, place!.GetByBone(settings.BoneName));
    }

    private sealed class ShotData(ShotFxBehavior? shotFx, Transform weaponTransform) : IDisposable
    {
        /// <summary>
        /// -1 stands both for a missing template and for one that ShotView plays; either way this
        /// entry spawns nothing and starts no sound.
        /// </summary>
        private readonly int _fxId = shotFx?.Fx ?? -1;
        private readonly ShotSoundPlayer _shotSoundPlayer = new(weaponTransform, shotFx);
        private int _processedShotCount;

        public Transform WeaponTransform => weaponTransform;

        public void ProcessShots(FxEngine engine, int shotsFired)
        {
            // The simulation gives a total, so a count that has not grown means no shot since the
            // last call.
            if (_fxId == -1 || _processedShotCount >= shotsFired || weaponTransform.IsDestroyed)
            {
                _shotSoundPlayer.Stop();
                return;
            }

            // Takes over the whole total: a rise from 4 to 7 gives one muzzle effect, not three.
            _processedShotCount = shotsFired;
            _shotSoundPlayer.Start();
            var handle = engine.SpawnEffect(_fxId, weaponTransform.Position, weaponTransform.EulerAngles);
            // Linked so that the effect stays with the moving muzzle. A handle of -1 means that
            // there is nothing to link.
            if (handle != -1) engine.LinkTransform(handle, weaponTransform);
        }

        public void Dispose() => _shotSoundPlayer.Dispose();
    }

    /// <summary>One sound for the first shot after a pause, and one that lasts as long as shots keep coming.</summary>
    private sealed class ShotSoundPlayer : IDisposable
    {
        private readonly Transform _weaponTransform;
        private readonly Runtime _runtime;
        /// <summary>
        /// Seconds without a shot that still count as the same burst.
        /// </summary>
        private readonly float _shotSoundCooldown;
        private readonly string _oneShotSound;
        /// <summary>
        /// Null when the weapon has no burst sound. Otherwise owned by this player, which must
        /// release it.
        /// </summary>
        private ISoundInstance? _burstSound;
        /// <summary>
        /// Time left in the burst. Below 0 the weapon counts as quiet, from 0 up as firing.
        /// </summary>
        private float _cooldown;

        public ShotSoundPlayer(Transform weaponTransform, ShotFxBehavior? shotFx)
        {
            (_weaponTransform, _runtime) = (weaponTransform, weaponTransform.Runtime);
            (_shotSoundCooldown, _oneShotSound) = (shotFx?.BurstSoundCooldown ?? 0, shotFx?.OneShotSound ?? "");
            if (string.IsNullOrEmpty(shotFx?.BurstSound)) return;
            _burstSound = _runtime.Sound.Create(shotFx.BurstSound);
            _burstSound.Position = weaponTransform.Position;
        }

        /// <summary>In a frame with shots.</summary>
        public void Start()
        {
            // Read before the cooldown is refilled, as it decides whether this shot opens a burst.
            // With a cooldown of 0.2 s, shots 0.1 s apart never let it fall below 0, so the burst
            // sound runs on; after a gap of 0.3 s it has stopped and this shot starts it anew.
            var wasQuiet = _cooldown < 0;
            _cooldown = _shotSoundCooldown;
            if (_weaponTransform.IsDestroyed) return;
            var position = _weaponTransform.Position;
            // Moved with each shot, also in mid-burst, so the sound keeps up with a walking
            // shooter.
            if (_burstSound is not null) _burstSound.Position = position;
            if (!wasQuiet) return;
            _burstSound?.Start();
            if (_oneShotSound.Length > 0) _runtime.Sound.PlayOnce(_oneShotSound, position);
        }

        /// <summary>In a frame without.</summary>
        public void Stop()
        {
            // Already quiet, so the burst sound is stopped once and not in every idle frame.
            if (_cooldown < 0) return;
            _cooldown -= _runtime.Clock.DeltaTime;
            if (_cooldown < 0) _burstSound?.Stop();
        }

        public void Dispose()
        {
            _burstSound?.Stop(false);
            _burstSound?.Release();
            // Cleared so that a second Dispose, or a late Start or Stop, does not touch the
            // released sound.
            _burstSound = null;
        }
    }
}
