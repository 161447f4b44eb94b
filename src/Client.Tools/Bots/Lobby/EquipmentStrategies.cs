/*
 * Strategies that buy, install and remove weapon details, armors and abilities for the creatures
 * in the drop team. Three generic bases hold the decisions, and the small sealed classes only say
 * which shop items or slots they work on; installing abilities has its own loop. All of them yield
 * commands that start when the sequence is advanced, and the base class advances it only after the
 * last answer. Listing such a sequence beforehand would send all commands at once.
 */
using Client.Lobby;
using Session.Models;

namespace Client.Tools;

/// <summary>Buys one thing for each creature of the team that can have one.</summary>
public abstract class BuyEquipmentStrategy<T> : LobbyBotAsyncManyStrategy where T : ContentViewModel
{
    protected abstract IEnumerable<T> GetItemsInShop(TharnViewModel tharn);

    /// <summary>
    /// Each creature gets at most one purchase a run, and none if nothing in its shop is
    /// affordable.
    /// </summary>
    protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData)
    {
        foreach (var tharn in GetDropTeam(metaData))
        {
            // Evaluated when the creature's turn comes, after the answer to the purchase before,
            // so money already spent can count. Either way of paying is enough.
            if (PickAny(GetItemsInShop(tharn).Where(item => item.CanCraftWithShards || item.CanPurchaseWithMoney)) is { } item)
                yield return item.BuyAsync(metaData, null, null);
        }
    }
}

/// <summary>Puts something else into every slot of the team's creatures, also into full ones.</summary>
public abstract class InstallEquipmentStrategy<T> : LobbyBotAsyncManyStrategy where T : ContentViewModel
{
    /// <summary>
    /// May include locked slots, as the caller filters them out.
    /// </summary>
    protected abstract IEnumerable<ContentSlotViewModel<T>> GetEquipmentSlots(TharnViewModel tharn);

    protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData)
    {
        foreach (var slot in GetDropTeam(metaData).SelectMany(GetEquipmentSlots).Where(slot => slot.State != SlotState.Locked))
        {
            // The bag is asked for anew at each slot, so the choice can take account of what
            // earlier commands moved. A slot that nothing fits is passed over.
            if (PickAny(slot.GetInventoryPage().Bag.Where(item => item.CanEquip(slot.Id))) is { } item)
                yield return item.InstallAsync(metaData, slot.Id);
        }
    }
}

/// <summary>Takes out of the team's creatures whatever they can be without.</summary>
public abstract class ClearEquipmentStrategy<T> : LobbyBotAsyncManyStrategy where T : ContentViewModel
{
    /// <summary>
    /// Leave out here whatever must stay in place; the caller itself checks only for full slots and
    /// CanBeUnequipped.
    /// </summary>
    protected abstract IEnumerable<ContentSlotViewModel<T>> GetEquipmentSlots(TharnViewModel tharn);

    /// <summary>
    /// The test for Full has to come first, because Content is read without a null check after it.
    /// It must stay a lazy query, since select is what starts each command.
    /// </summary>
    protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData) =>
        from slot in GetDropTeam(metaData, shuffle: false).SelectMany(GetEquipmentSlots)
        where slot.State == SlotState.Full && slot.Content!.CanBeUnequipped
        select slot.Content!.UninstallAsync(metaData, slot.Id);
}

public sealed class BuyWeaponDetailsStrategy : BuyEquipmentStrategy<WeaponDetailViewModel>
{
    protected override IEnumerable<WeaponDetailViewModel> GetItemsInShop(TharnViewModel tharn) =>
        tharn.Equipment.GetAllWeaponDetailsInStore();
}

public sealed class BuyArmorsStrategy : BuyEquipmentStrategy<ArmorDetailViewModel>
{
    protected override IEnumerable<ArmorDetailViewModel> GetItemsInShop(TharnViewModel tharn) =>
        tharn.Equipment.GetAllArmorDetailsInStore();
}

public sealed class BuyAbilitiesStrategy : BuyEquipmentStrategy<AbilityViewModel>
{
    protected override IEnumerable<AbilityViewModel> GetItemsInShop(TharnViewModel tharn) => tharn.Equipment.GetAllAbilitiesInStore();
}

public sealed class InstallWeaponDetailsStrategy : InstallEquipmentStrategy<WeaponDetailViewModel>
{
    protected override IEnumerable<ContentSlotViewModel<WeaponDetailViewModel>> GetEquipmentSlots(TharnViewModel tharn) =>
        tharn.Equipment.WeaponDetailSlots;
}

public sealed class InstallArmorsStrategy : InstallEquipmentStrategy<ArmorDetailViewModel>
{
    protected override IEnumerable<ContentSlotViewModel<ArmorDetailViewModel>> GetEquipmentSlots(TharnViewModel tharn) =>
        tharn.Equipment.ArmorDetailSlots;
}

/// <summary>Takes out all abilities but those that creatures have for good, in their first slot.</summary>
public sealed class ClearAbilitiesStrategy : ClearEquipmentStrategy<AbilityViewModel>
{
    /// <summary>
    /// Index 0 is the first slot, which InstallAbilitiesStrategy leaves alone as well.
    /// </summary>
    protected override IEnumerable<ContentSlotViewModel<AbilityViewModel>> GetEquipmentSlots(TharnViewModel tharn) =>
        tharn.Equipment.AbilitySlots.Where(slot => slot.Id.Index != 0);
}

/// <summary>
/// Fills the ability slots of each creature from one shuffled queue instead of drawing anew for
/// each slot.
/// </summary>
public sealed class InstallAbilitiesStrategy : LobbyBotAsyncManyStrategy
{
    protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData)
    {
        foreach (var tharn in GetDropTeam(metaData, shuffle: false))
        {
            // Taken once per creature, so no entry is offered to two slots. With three open slots
            // and two abilities, two commands are sent and the third slot is left as it is. An
            // ability whose command was refused is not tried again in this run.
            var bag = new Queue<AbilityViewModel>(tharn.Equipment.GetAllAbilitiesInBag(includeNative: false).Shuffle());
            // Full slots are included, so an ability may be put where another one is.
            foreach (var slot in tharn.Equipment.AbilitySlots.Where(slot => slot.Id.Index != 0 && slot.State != SlotState.Locked))
            {
                if (bag.TryDequeue(out var ability)) yield return ability.InstallAsync(metaData, slot.Id);
            }
        }
    }
}
