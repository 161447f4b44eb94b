using Engine;
using Tharn.Common.Logger;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows and sounds the shots whose muzzle fire the effect engine draws.</summary>
public sealed class UbsShotView(FxEngine fxEngine, IFxProvider fxProvider, ITharnBodyView bodies)
    : WeaponFxView<UbsShotView.ShotData>(fxProvider, bodies)
{
    protected override bool TryCreate(GameState gs, in TharnBodyData body, WeaponBehaviour weapon, out ShotData data)
    {
        data = default;
        if (SettingsOf(gs, body) is not { } settings) return false;
        var prefab = FxProvider.Find<ShotFxBehavior>(settings.Shot);
        if (prefab is null) Log.Error("Wrong weapon fx request. TharnBodyView: ");
        if (prefab is not { Fx: not -1 }) return false;
        var muzzle = weapon.GetByBone(settings.BoneName);
        data = new ShotData { FxId = prefab.Fx, Muzzle = muzzle, Sound = new ShotSoundPlayer(muzzle, prefab) };
        return true;
    }

    protected override void Update(GameState gs, uint weaponId, ref ShotData data)
    {
        if (gs.WorldState.WeaponShot[weaponId] is not { } shot || data.ProcessedShotCount >= shot.ShotsFired)
        {
            data.Sound.Stop();
            return;
        }

        data.ProcessedShotCount = shot.ShotsFired;
        data.Sound.Start();
        var handle = fxEngine.SpawnEffect(data.FxId, data.Muzzle.Position, data.Muzzle.EulerAngles);
        if (handle != -1) fxEngine.LinkTransform(handle, data.Muzzle);
    }

    protected override void Destroy(ref ShotData data) => data.Sound.Release();

    public struct ShotData
    {
        public int FxId;
        public Transform Muzzle;
        public ShotSoundPlayer Sound;
        public int ProcessedShotCount;
    }

    /// <summary>One sound for the first shot after a pause, and one that lasts as long as shots keep coming.</summary>
    public struct ShotSoundPlayer(Transform muzzle, ShotFxBehavior shotFx)
    {
        private readonly ISoundInstance? _burstSound = shotFx.BurstSound.Length > 0 ? muzzle.Runtime.Sound.Create(shotFx.BurstSound) : null;
        private float _cooldown;

        /// <summary>In a frame with shots.</summary>
        public void Start()
        {
            var wasQuiet = _cooldown < 0;
            _cooldown = shotFx.BurstSoundCooldown;
            if (_burstSound is not null) _burstSound.Position = muzzle.Position;
            if (!wasQuiet) return;
            _burstSound?.Start();
            if (shotFx.OneShotSound.Length > 0) muzzle.Runtime.Sound.PlayOnce(shotFx.OneShotSound, muzzle.Position);
        }

        /// <summary>In a frame without.</summary>
        public void Stop()
        {
            if (_cooldown < 0) return;
            _cooldown -= muzzle.Runtime.Clock.DeltaTime;
            if (_cooldown < 0) _burstSound?.Stop();
        }

        public readonly void Release()
        {
            _burstSound?.Stop(false);
            _burstSound?.Release();
        }
    }
}
