using Client.Tutorials;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>
/// Says whether hints can lead to something that can be made of shards. What the game has offered to make, and the player has made, comes
/// first:
/// he should find it and put it on.
/// </summary>
internal sealed class CraftTutorialUpdater(ITutorialModel tutorialModel)
{
    public void UpdateProfileData(IPlayerInventoryViewModel inventory)
    {
        UpdateCraftTharnFlag(inventory);
        UpdateEquipment(
            TutorialFlagType.CraftDetail, tutorialModel.TutorialPrefs?.AutoCraftedWeaponId, inventory,
            tharn => tharn.Equipment.WeaponDetailSlots);
        UpdateEquipment(
            TutorialFlagType.CraftAbility, tutorialModel.TutorialPrefs?.AutoCraftedAbilityType, inventory,
            tharn => tharn.Equipment.AbilitySlots);
    }

    /// <summary>To one that waits, or else to the strongest that can be made. Of equals the last counts.</summary>
    private void UpdateCraftTharnFlag(IPlayerInventoryViewModel inventory)
    {
        if (Find(TutorialFlagType.CraftTharn) is not { } flag) return;
        var crafted = Read(tutorialModel.TutorialPrefs?.AutoCraftedTharnId);
        var found = crafted is not null
            ? inventory.DropTeam.SelectMany(slot => slot.GetInventoryPage().Bag, (slot, tharn) => (Slot: slot, Tharn: tharn))
                .LastOrDefault(place => place.Tharn.Id.ShopId == crafted)
            : inventory.DropTeam.Where(slot => !slot.Lock.IsLocked)
                .SelectMany(slot => slot.GetInventoryPage().Store, (slot, tharn) => (Slot: slot, Tharn: tharn))
                .Where(place => place.Tharn.CanCraftWithShards).OrderBy(place => place.Tharn.Power).LastOrDefault();
        flag.CanBeShown = found.Tharn is not null;
        if (found.Tharn is null) return;
        (flag.MetaSettings.TharnSlotIndex, flag.MetaSettings.TharnContentId) = (found.Slot.Id.Index, found.Tharn.Id);
        flag.MetaSettings.IsAutoCrafted = crafted is not null;
    }

    private void UpdateEquipment<T>(
        TutorialFlagType type, string? craftedId, IPlayerInventoryViewModel inventory,
        Func<TharnViewModel, IEnumerable<ContentSlotViewModel<T>>> slots)
        where T : ContentViewModel
    {
        if (Find(type) is not { } flag) return;
        var crafted = Read(craftedId);
        var lead = EquipmentLead.FindAll(inventory, slots, (_, slot) => crafted is not null
            ? slot.GetInventoryPage().Bag.FirstOrDefault(item => item.Id.ShopId == crafted)?.Id
            : slot.GetInventoryPage().Store.FirstOrDefault(item => item.CanCraftWithShards)?.Id).LastOrDefault();
        flag.CanBeShown = lead is not null;
        if (lead is null) return;
        lead.WriteTo(flag.MetaSettings);
        flag.MetaSettings.IsAutoCrafted = crafted is not null;
    }

    private TutorialFlag? Find(TutorialFlagType type) =>
        tutorialModel.GetFlag(type) is { Result: TutorialFlagResult.None } flag ? flag : null;

    private static string? Read(string? id) => string.IsNullOrEmpty(id) ? null : id;
}
