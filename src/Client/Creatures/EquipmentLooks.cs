using Client.Texts;
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.Creatures;

/// <summary>What armour and weapon details look like, by their ids; 0 stands for none.</summary>
public static class EquipmentLooks
{
    public static ArmorRenderSettings? FindArmorLook(this ITharnDb db, int id) =>
        id > 0 ? db.GetArmorDetailSettings(id)?.RenderSettings : null;

    public static WeaponDetailRenderSettings? FindDetailLook(this ITharnDb db, int id) =>
        id > 0 ? db.GetWeaponDetailSettings(id)?.RenderSettings : null;

    /// <summary>Puts a piece of armour on a creature's skin; null takes off what is worn there.</summary>
    public static void Wear(this ModelInstance creature, ArmorDetailType place, Model? piece)
    {
        var name = Path.GetFileNameWithoutExtension(creature.Model?.Name ?? "");
        var meshes = piece is null
            ? []
            : new[] { name, name + "1" }.Select(key => piece.Meshes.GetValueOrDefault(key)).OfType<Mesh>().ToArray();
        if (piece is not null && meshes.Length == 0) Log.Error($"\"{piece.Name}\" does not fit \"{name}\".");
        creature.Wear(place.ToString(), meshes);
    }
}
