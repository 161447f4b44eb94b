using Client.Texts;
using Client.View;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Startup;

/// <summary>Lets the player's own team stand in the lobby's scene.</summary>
public static class TeamOnStage
{
    public static void ShowTeam(this ILobby3DView lobby, DropTeam team)
    {
        for (var slot = 1; slot <= DropTeam.MaxSlotsCount; slot++)
        {
            if (team.GetInstalledTharn(slot) is not { } tharn)
            {
                lobby.ClearSlot(slot);
                continue;
            }

            // What it lacks of its equipment it stands there without.
            lobby.SpawnTharn(
                slot, tharn.TharnDbId, tharn.Size, FindDetail(tharn.ArmorSlots, (int)ArmorDetailType.Armor),
                FindDetail(tharn.WeaponSlots, (int)WeaponDetailType.Scope), FindDetail(tharn.WeaponSlots, (int)WeaponDetailType.Ammo),
                FindDetail(tharn.WeaponSlots, (int)WeaponDetailType.Barrel),
                FindDetail(tharn.ArmorSlots, (int)ArmorDetailType.Implant), FindDetail(tharn.ArmorSlots, (int)ArmorDetailType.Reactor));
        }
    }

    /// <summary>The slots are numbered by the kind of detail that fits them. 0 where there is none.</summary>
    private static int FindDetail<T>(IEnumerable<DetailSlot<T>> slots, int kind) where T : IDetailBlueprint =>
        slots.FirstOrDefault(slot => slot.SlotNumber == kind)?.TryGetDetail().Map(detail => detail.Blueprint.DbId).GetOrElse(0) ?? 0;
}
