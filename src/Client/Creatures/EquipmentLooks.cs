using Tharn.Content;

namespace Client.Creatures;

/// <summary>What armour and weapon details look like, by their ids; 0 stands for none.</summary>
public static class EquipmentLooks
{
    public static ArmorRenderSettings? FindArmorLook(this ITharnDb db, int id) =>
        id > 0 ? db.GetArmorDetailSettings(id)?.RenderSettings : null;

    public static WeaponDetailRenderSettings? FindDetailLook(this ITharnDb db, int id) =>
        id > 0 ? db.GetWeaponDetailSettings(id)?.RenderSettings : null;
}
