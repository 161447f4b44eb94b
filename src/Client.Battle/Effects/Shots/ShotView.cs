using Engine;
using Tharn.Common.Logger;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows the muzzle fire that sits on the weapon as an object of its own, such as a flame that goes on and on.</summary>
public sealed class ShotView(IFxProvider fxProvider, ITharnBodyView bodies, IFxPool pool)
    : WeaponFxView<ShotView.ShotData>(fxProvider, bodies)
{
    protected override bool TryCreate(GameState gs, in TharnBodyData body, WeaponBehaviour weapon, out ShotData data)
    {
        data = default;
        if (SettingsOf(gs, body) is not { } settings)
        {
            var (tharnId, type) = (gs.RuleBook.DropTeamMember[body.DropTeamId]?.TharnDbId,
                gs.RuleBook.DropTeamWeapon[body.DropTeamId]?.WeaponType);
            Log.Error($"Weapon fx settings for tharn#{tharnId} ({type}) are missing");
            return false;
        }

        if (FxProvider.Find<ShotFxBehavior>(settings.Shot) is not { Fx: -1 } prefab) return false;
        data = new ShotData(pool.Get(prefab), weapon.GetByBone(settings.BoneName), body.Body!.IsPlayer);
        return true;
    }

    protected override void Update(GameState gs, uint weaponId, ref ShotData data)
    {
        var fire = data.ShotFxBehaviour;
        // Whoever hides in a bush sees and hears what he fires himself.
        fire.SitOn(data.Muzzle, outlastsBone: data.IsOwn);
        if (gs.WorldState.WeaponShot[weaponId] is not { } shot || data.ProcessedShotCount >= shot.ShotsFired) return;
        fire.Transform.Rotation = gs.WorldState.WeaponTransform[weaponId] is { } aim ? Rotations.Look(aim.Direction) : data.Muzzle.Rotation;
        fire.Play();
        data.ProcessedShotCount = shot.ShotsFired;
    }

    protected override void Destroy(ref ShotData data)
    {
        data.ShotFxBehaviour.Stop();
        pool.DeferredReturn(data.ShotFxBehaviour);
    }

    public record struct ShotData(ShotFxBehavior ShotFxBehaviour, Transform Muzzle, bool IsOwn, int ProcessedShotCount = 0);
}
