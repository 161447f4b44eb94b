using Engine;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Lets weapons that gather charges glow.</summary>
public sealed class WeaponChargeView(IFxProvider fxProvider, ITharnBodyView tharnBodyView)
{
    private readonly Dictionary<uint, ChargeFxBehaviour?> _weaponChargeInstances = new(100);

    public void PostUpdate(GameState gs, IFxSpawnPlaceCollection spawnPlaces)
    {
        for (var index = 0; index < tharnBodyView.Count; index++)
        {
            var data = tharnBodyView[index];
            if (!data.IsAlive || data.Body.IsGone()) continue;
            foreach (var weapon in data.Weapons)
            {
                if (gs.WorldState.WeaponCharge[weapon.WeaponId] is not { } charge) break;
                var settings = fxProvider.GetWeaponFx(gs.RuleBook.DropTeamMember[data.DropTeamId]?.TharnDbId ?? 0);
                if (string.IsNullOrEmpty(settings?.Charge)) continue;
                if (!_weaponChargeInstances.TryGetValue(weapon.WeaponId, out var behaviour) || behaviour.IsGone())
                {
                    behaviour = fxProvider.Find<ChargeFxBehaviour>(settings.Charge)?.SceneObject.Instantiate().GetComponent<ChargeFxBehaviour>();
                    behaviour?.Init(data.Body);
                    _weaponChargeInstances[weapon.WeaponId] = behaviour;
                }

                if (behaviour is null || spawnPlaces.TryGet(weapon.WeaponId, out var place) != SpawnPlaceState.Ready) continue;
                behaviour.SetTransform(place!.GetByBone(behaviour.BoneName));
                behaviour.SetCharge(charge.CurrentChargeCount);
            }
        }
    }
}
