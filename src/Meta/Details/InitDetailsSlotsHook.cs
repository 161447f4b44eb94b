using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Fills every empty slot of a creature with the detail that the catalog has for it.</summary>
internal sealed class InitDetailsSlotsHook : TharnHandlerBase, IAfterCommandExecuteHook
{
    public void Execute() => FillSlots(Inventory);

    public static void FillSlots(TharnInventory inventory)
    {
        foreach (var tharn in inventory.FindAllTharn())
        {
            Fill(tharn.WeaponSlots, inventory.GrantWeaponDetail);
            Fill(tharn.ArmorSlots, inventory.GrantArmorDetail);
        }
    }

    private static void Fill<TBlueprint>(IEnumerable<DetailSlot<TBlueprint>> slots, Func<TBlueprint, Detail<TBlueprint>> grant)
        where TBlueprint : class, IDetailBlueprint
    {
        foreach (var slot in slots.Where(slot => !slot.IsDetailInstalled))
            slot.Blueprint.Default.Just(blueprint => slot.Detail = grant(blueprint));
    }
}
