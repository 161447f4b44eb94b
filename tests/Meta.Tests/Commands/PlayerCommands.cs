/*
 * Lists the cases for commands about details, abilities and jokers, as one part of the record
 * CommandCase, together with the catalog they need. A case names a command type, a function that
 * makes the command from a player, and a step that prepares the player beforehand. Ids are read
 * from the player when the command is made, so they include what the preparation has just granted.
 * Positions such as Abilities[1] rely on the order set up in Content.
 */
using Tharn.Meta.Commands;
using Tharn.Meta.Handlers.Details;

namespace Tharn.Meta.Tests;

internal sealed partial record CommandCase
{
    /// <summary>
    /// Must stay the id of the joker in Content, because the case for ReceiveJokerCommand grants an
    /// item of this blueprint.
    /// </summary>
    private static readonly ItemBlueprintId Joker = ItemBlueprintId.ValueOf("lucky");

    /// <summary>
    /// What <see cref="PlayerCommands"/> need: a joker, an ability "roar" that costs 50 soft, and a slot for it that costs 60.
    /// </summary>
    public static TestCatalog Content
    {
        // Each read builds another catalog. "ram" comes first in the ability list and "roar"
        // second, which is what Abilities[1] below counts on.
        get
        {
            var catalog = new TestCatalog()
                .Item("lucky", "joker", ("rarity", "Normal"), ("lootbox_id", "regular_gift"), ("placement", "joker"), ("view_limit", -1))
                .Item("roar_base", "Roar", "ability", [], ("ability_db_id", 5), ("ui/rarity", "Base"), ("mm/gearscore", 0.2),
                    ("ui/power", 10), ("ui/order", 2), ("ui/desc_stat_01", 0.0), ("ui/desc_stat_02", 0.0), ("ui/desc_stat_03", 0.0),
                    ("unlock_price_amount", 50), ("unlock_price_currency", "soft"))
                .With("alpha_base", ("ability", "ram,roar"))
                .With("alpha_as2", ("coming_soon", false), ("unlock_price_amount", 60), ("unlock_price_currency", "soft"));
            for (var level = 1; level <= 3; level++) catalog.Item($"roar_{level}", "");

            return catalog;
        }
    }

    /// <summary>
    /// The purchases take the blueprint of a detail the player already has, so they need no ids
    /// from the catalog. The two install cases first grant a second copy of detail [0] and then
    /// pick [^1], which relies on a new detail being last in the list.
    /// </summary>
    private static IEnumerable<CommandCase> PlayerCommands =>
    [
        Of<BuyWeaponDetailCommand>(
            player => Command.Details.BuyWeaponDetailAndInstall(
                player.Inventory.WeaponDetails[0].Blueprint.BlueprintId, First(player).Id, TharnCurrency.Soft),
            Rich),
        Of<BuyArmorDetailCommand>(
            player => Command.Details.BuyArmorDetail(
                player.Inventory.ArmorDetails[0].Blueprint.BlueprintId, First(player).Id, TharnCurrency.Soft),
            Rich),
        Of<InstallWeaponDetailCommand>(
            player => Command.Details.InstallWeaponDetail(player.Inventory.WeaponDetails[^1].Id, First(player).Id),
            player => player.Inventory.GrantWeaponDetail(player.Inventory.WeaponDetails[0].Blueprint)),
        Of<InstallArmorDetailCommand>(
            player => Command.Details.InstallArmorDetail(player.Inventory.ArmorDetails[^1].Id, First(player).Id),
            player => player.Inventory.GrantArmorDetail(player.Inventory.ArmorDetails[0].Blueprint)),
        Of<UnlockAbilityCommand>(player => Command.UnlockAbility(First(player).Abilities[1], "", default), Rich),
        Of<UnlockAbilitySlotCommand>(player => Command.UnlockAbilitySlot(First(player).AbilitySlots[1], ""), Rich),
        Of<InstallAbilityCommand>(player => Command.InstallAbility(First(player).AbilitySlots[1], First(player).Abilities[1]), Unlock),
        Of<UninstallAbilityCommand>(player => Command.UninstallAbility(First(player).Id.Value, 2), player =>
        {
            // Has to come first, since a locked slot refuses an ability. The command's slot number
            // 2 is AbilitySlots[1], because slot numbers start at 1.
            Unlock(player);
            var tharn = player.Inventory.FindAllTharn()[0];
            // Install reports the change to its second argument; a throwaway TestPlayer takes the
            // report here, and the slot of the real player is still the one that changes.
            tharn.AbilitySlots[1].Install(tharn.Abilities[1], new TestPlayer(Content));
        }),
        Of<MarkViewedAbilitiesCommand>(player => Command.MarkViewsAbilities(First(player).Id.Value, ["roar"]), Unlock),
        Of<ReceiveJokerCommand>(
            player => Command.ReceiveJoker(player.Jokers.Single().Id),
            player => player.Inventory.BackedInventory.GrantItem(Joker, checkBlueprint: true)),
    ];

    /// <summary>
    /// Opens "roar" and the second slot directly, with no payer involved. It needs a catalog in
    /// which that slot is not "coming soon", or the lock throws.
    /// </summary>
    private static void Unlock(TharnPlayer player)
    {
        var tharn = player.Inventory.FindAllTharn()[0];
        tharn.Abilities[1].Lock.Unlock();
        tharn.AbilitySlots[1].Lock.Unlock();
    }
}
