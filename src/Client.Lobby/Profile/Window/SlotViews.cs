using Client.View;

namespace Client.Lobby;

/// <summary>The row of slots that the screen is about: the team's, or those of one creature.</summary>
public interface IProfileSlotsView
{
    /// <summary>Any slot but those that only tell why they are locked.</summary>
    UIMessage<ContentSlotViewModel> SlotSelected { get; }

    void FillSlots(IReadOnlyList<ISlotWidgetData> slots);

    /// <param name="changeContentType">How the grid below changes when it is another slot than before.</param>
    /// <param name="changeContentFilter">Which parts of it change.</param>
    void SelectSlot(int slotIndex, bool changeContentType, bool changeContentFilter);

    /// <summary>Shows that something was put into the slot.</summary>
    void EquipItemInSlot(int slotIndex);

    /// <summary>By the number of slots.</summary>
    void SetMode(int slotCount);

    void SetMode(SlotsWidgetMode mode);

    void SetConfirmation(bool active);
}

/// <summary>The grid of all that could stand in the selected slot.</summary>
public interface IProfileInventoryView
{
    UIMessage<ContentViewModel> ItemSelected { get; }

    void FillInventory<T>(IInventoryPage<T> page) where T : ContentViewModel;

    void SetTabsActive(bool isActive);

    void SetTharnHeader(TharnSlotViewModel slot);

    void SetAbilitiesHeader(int currentSlot, int tharnDbId, bool isNative);

    void SetWeaponsHeader(int type);

    void SetArmorHeader(int type);

    void SelectItem(ContentId id);

    /// <summary>Shows that the thing was put into the slot.</summary>
    void SetItemEquipped(ContentId id);

    void SetConfirmation(bool active);

    /// <summary>There is no row of slots above it.</summary>
    void SetFullSize(bool isIncrease);
}

/// <summary>What can be done with the shown thing and the selected slot, and the way to the next slot.</summary>
public interface IProfileButtonsView
{
    UIMessage SlotSelectionLeft { get; }

    UIMessage SlotSelectionRight { get; }

    UIMessage<ContentViewModel> ChooseInSlot { get; }

    UIMessage<ContentViewModel> RemoveFromSlot { get; }

    void SetArrowsActive(bool active);

    void SetTharnData(TharnViewModel tharn, TharnSlotViewModel selectedSlot);

    void SetWeaponDetailData(WeaponDetailViewModel detail, WeaponDetailSlotViewModel selectedSlot);

    void SetArmorData(ArmorDetailViewModel detail, ArmorDetailSlotViewModel selectedSlot);

    void SetAbilityData(AbilityViewModel ability, AbilitySlotViewModel selectedSlot);

    void SetEmptyTharnSlot(SlotId slotId);

    void SetEmptyAbilitySlot(SlotId slotId);

    void SetConfirmation(bool active);
}
