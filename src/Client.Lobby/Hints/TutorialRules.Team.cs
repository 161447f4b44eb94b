using Client.Tutorials;
using Tharn.Content;

namespace Client.Lobby;

// Hints that lead to the team and to what its creatures carry.

internal sealed partial class TutorialRules
{
    private void UpdateTeamFlags(IPlayerInventoryViewModel inventory)
    {
        var team = inventory.DropTeam;
        Lead(TutorialFlagType.TharnPurchase, team.Where(slot => slot.State == SlotState.Empty).Select(slot => (slot, FindTharn(slot))));
        if (team.FirstOrDefault(slot => slot.Id.Number == 3) is { } third)
        {
            Lead(TutorialFlagType.TharnPurchaseSlot3, third.State == SlotState.Empty ? [(third, FindTharn(third))] : []);
            if (third.State == SlotState.Full && Find(TutorialFlagType.TharnPurchaseSlot3) is { } flag)
                Model.SetFlagAsFinished(flag, TutorialFlagResult.Completed);
        }

        // The cheapest, and the last of equals.
        Lead(
            TutorialFlagType.TharnLevelUp,
            team.Where(slot => slot.Content is { UpgradePrice.IsAffordable: true, UpgradeShardsPrice: null or { IsAffordable: true } })
                .Reverse().OrderBy(slot => slot.Content!.UpgradePrice!.Value.Price).Select(slot => (slot, slot.ContentId)));
        var forSale = team.FirstOrDefault(slot =>
            slot is { State: SlotState.Locked, Lock: { LockReason: LockReason.LockedByPurchase, UnlockPrice: not null } });
        Lead(TutorialFlagType.SlotPurchase, forSale is { Lock.UnlockPrice.IsAffordable: true } ? [(forSale, FindTharn(forSale))] : []);
        UpdateFactionInfoFlag(team);
    }

    private void UpdateFactionInfoFlag(IReadOnlyList<TharnSlotViewModel> team)
    {
        foreach (var (type, faction) in ((TutorialFlagType, FactionType)[])
            [
                (TutorialFlagType.NewFactionBlue, FactionType.Blue), (TutorialFlagType.NewFactionRed, FactionType.Red),
                (TutorialFlagType.NewFactionGreen, FactionType.Green),
            ])
        {
            Lead(type, team.Reverse().Where(slot => slot.Content is { } tharn && screens.TharnDb.GetFaction(tharn.DbId)?.Faction == faction)
                .Select(slot => (slot, slot.ContentId)));
        }
    }

    private void UpdateEquipmentFlags(IPlayerInventoryViewModel inventory)
    {
        Lead(TutorialFlagType.AbilityPurchase, EquipmentLead.FindAll(inventory, tharn => tharn.Equipment.AbilitySlots, (tharn, slot) =>
            FindEquipment(slot, tharn.DefaultAbilityDbId)).Reverse());
        Lead(TutorialFlagType.WeaponDetailPurchase,
            EquipmentLead.FindAll(inventory, tharn => tharn.Equipment.WeaponDetailSlots, (_, slot) =>
            FindEquipment(slot, null)));
        Lead(TutorialFlagType.ArmorDetailPurchase,
            EquipmentLead.FindAll(inventory, tharn => tharn.Equipment.ArmorDetailSlots, (tharn, slot) =>
            FindEquipment(slot, tharn.DefaultArmorDbId)));
    }

    /// <summary>To the first that there is something for.</summary>
    private void Lead(TutorialFlagType type, IEnumerable<(TharnSlotViewModel Slot, ContentId? Tharn)> places)
    {
        if (Find(type) is not { } flag) return;
        var (slot, tharn) = places.FirstOrDefault(place => place.Tharn is not null);
        flag.CanBeShown = slot is not null;
        if (slot is not null) (flag.MetaSettings.TharnSlotIndex, flag.MetaSettings.TharnContentId) = (slot.Id.Index, tharn);
    }

    private void Lead(TutorialFlagType type, IEnumerable<EquipmentLead> leads)
    {
        if (Find(type) is not { } flag) return;
        var lead = leads.FirstOrDefault();
        flag.CanBeShown = lead is not null;
        lead?.WriteTo(flag.MetaSettings);
    }

    /// <summary>One that the player has, or else one that he can buy.</summary>
    private static ContentId? FindTharn(TharnSlotViewModel slot)
    {
        var page = slot.GetInventoryPage();
        return SuitableContent.GetSuitableContentInBag(page.Bag, slot.Id) ?? SuitableContent.GetSuitableContentInStore(page.Store, slot.Id);
    }

    private static ContentId? FindEquipment<T>(ContentSlotViewModel<T> slot, int? defaultDbId) where T : ContentViewModel
    {
        var page = slot.GetInventoryPage();
        return SuitableContent.GetSuitableContentInBag(page.Bag, slot.Id, defaultDbId)
            ?? SuitableContent.GetSuitableContentInStoreForMoney(page.Store, slot.Id);
    }
}
