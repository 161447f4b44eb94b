/*
 * Puts a charge glow on a weapon's bone and keeps its place, rotation and count in step with the
 * simulation. The base class calls TryCreate once for a weapon's life, Update on each pass if that
 * succeeded, and Destroy at the end. The glow is borrowed from the pool, so Destroy has to give it
 * back.
 */
using Engine;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Lets weapons that gather charges glow.</summary>
public sealed class WeaponChargeView(IFxProvider fxProvider, ITharnBodyView bodies, IFxPool pool)
    : WeaponFxView<WeaponChargeView.ChargeData>(fxProvider, bodies)
{
    protected override bool TryCreate(GameState gs, in TharnBodyData body, WeaponBehaviour weapon, out ChargeData data)
    {
        data = default;
        if (FxProvider.Find<ChargeFxBehaviour>(SettingsOf(gs, body)?.Charge) is not { } prefab) return false;
        data = new ChargeData(pool.Get(prefab), weapon.GetByBone(prefab.BoneName));
        data.Glow.Init(body.Body!);
        return true;
    }

    protected override void Update(GameState gs, uint weaponId, ref ChargeData data)
    {
        // While either row is missing, the glow keeps its last place and count.
        if (gs.WorldState.Weapon[weaponId] is not { } weapon || gs.WorldState.WeaponCharge[weapon.ChargeId] is not { } charge) return;
        data.Glow.SitOn(data.Bone);
        data.Glow.Transform.Rotation = data.Bone.Rotation;
        data.Glow.SetCharge(charge.CurrentChargeCount);
    }

    protected override void Destroy(ref ChargeData data) => pool.Return(data.Glow);

    public readonly record struct ChargeData(ChargeFxBehaviour Glow, Transform Bone);
}
