using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Fills every empty slot of a creature with the detail that the catalog has for it.</summary>
internal sealed class InitDetailsSlotsHook : TharnHandlerBase, IAfterCommandExecuteHook
{
    public void Execute()
    {
        foreach (var tharn in Inventory.FindAllTharn())
        {
            Fill(tharn.WeaponSlots, Inventory.GrantWeaponDetail);
            Fill(tharn.ArmorSlots, Inventory.GrantArmorDetail);
        }
    }

    private static void Fill<TBlueprint>(IEnumerable<DetailSlot<TBlueprint>> slots, Func<TBlueprint, Detail<TBlueprint>> grant)
        where TBlueprint : class, IDetailBlueprint
    {
        foreach (var slot in slots.Where(slot => !slot.IsDetailInstalled))
        {
            slot.Blueprint.Default.Just(blueprint => slot.Detail = grant(blueprint));
        }
    }
}
