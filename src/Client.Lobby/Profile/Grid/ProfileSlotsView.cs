/*
 * Fills the row of slots, selects among them and points hints at them. The panel makes the cells
 * and the widget lays them out; an index here is a position in the panel's list, so FillSlots has
 * to run before a slot can be selected or pointed at. When the selection moves, the grid beside
 * the row, if there is one, is told which way to swipe. Both kinds of hint end in Point, which
 * shows or hides the pointer.
 */
using Client.Tutorials;
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IProfileSlotsView"/>
/// <param name="inventory">The grid of what could stand in the selected slot; null where the row stands alone.</param>
public sealed class ProfileSlotsView(SlotsWidget slotsWidget, InventorySlotPanel panel, InventoryWidget? inventory = null)
    : IProfileSlotsView, ITeamSlotsView
{
    /// <summary>
    /// Outlives Clear and FillSlots, so the next swipe is measured from the slot that was selected
    /// last.
    /// </summary>
    private int _selectedSlotIndex;

    public UIMessage<ContentSlotViewModel> SlotSelected => panel.SlotSelected;

    public void FillSlots(IReadOnlyList<ISlotWidgetData> slots)
    {
        Clear();
        foreach (var slot in slots) slot.FillView(panel);
        slotsWidget.Fill(panel.Slots);
    }

    public void SelectSlot(int slotIndex, bool changeContentType, bool changeContentFilter)
    {
        // An index past the end is ignored, as a row can be shorter than the caller expects; a
        // negative one is not allowed.
        if (slotIndex >= panel.Slots.Count) return;
        slotsWidget.Select(panel.Slots[slotIndex]);
        // The highlight above is set even for the same index, since new cells come without one.
        // Only the swipe is left out.
        if (slotIndex == _selectedSlotIndex) return;
        // Has to come before the new index is stored: going from 1 to 3 compares 1 < 3 and swipes
        // left to right.
        inventory?.PlayContentChange(changeContentType, changeContentFilter, _selectedSlotIndex < slotIndex);
        _selectedSlotIndex = slotIndex;
    }

    public void EquipItemInSlot(int slotIndex)
    {
        if (slotIndex < panel.Slots.Count) panel.Slots[slotIndex].SetEquipped(isSlot: true);
    }

    /// <summary>
    /// One slot leaves nothing to choose, so the row is hidden; 2 or 3 give Fixed, 4 and more give
    /// Scroll.
    /// </summary>
    public void SetMode(int slotCount) => SetMode(slotCount switch
    {
        < 2 => SlotsWidgetMode.Hidden,
        < 4 => SlotsWidgetMode.Fixed,
        _ => SlotsWidgetMode.Scroll,
    });

    public void SetMode(SlotsWidgetMode mode) => slotsWidget.SetMode(mode, isFromLobby: false);

    public void SetConfirmation(bool active) => slotsWidget.SetConfirmation(active);

    public void ChangeContent() => slotsWidget.ChangeContent();

    public void ShowTharnProfileTutorialFlag(TutorialFlag flag, ContentId? tharn = null)
    {
        if (TeamSlotHints.FindWords(flag.Settings.Type) is not { } key || FindSlot(flag.MetaSettings.TharnSlotIndex) is not { } cell)
            return;
        // The pointer is wanted while the slot is not selected and the given creature, if any, is
        // not the one that the hint means.
        Point(cell, flag, key, !cell.IsSelected && (tharn is null || tharn != flag.MetaSettings.TharnContentId));
    }

    /// <param name="flag">What the player should find.</param>
    /// <param name="tharn">Whose abilities are shown.</param>
    /// <param name="equipment">In the selected slot.</param>
    public void ShowAbilityProfileTutorialFlag(TutorialFlag flag, ContentId? tharn, ContentId? equipment)
    {
        if (flag.Settings.Type is not (TutorialFlagType.CraftAbility or TutorialFlagType.AbilityPurchase)) return;
        if (FindSlot(flag.MetaSettings.EquipmentSlotIndex) is not { } cell) return;
        // Here the creature has to be the one that the hint means, and the slot must not hold the
        // wanted ability yet. A null creature never fits, while a null ability does.
        var isWanted = !cell.IsSelected && tharn is not null && tharn == flag.MetaSettings.TharnContentId
            && (equipment is null || equipment != flag.MetaSettings.EquipmentContentId);
        Point(cell, flag, flag.Settings.Type == TutorialFlagType.AbilityPurchase ? "tutorial.ability.insert" : "", isWanted);
    }

    public void HideAllTutorialFlags()
    {
        foreach (var slot in panel.Slots) slot.Tutorial?.Hide();
        if (slotsWidget.TutorialTooltip is { } tooltip) tooltip.Active = false;
    }

    public void Clear()
    {
        slotsWidget.Clear();
        panel.Clear();
    }

    /// <summary>
    /// Null for an index outside the row, so a hint for a slot that isn't shown is dropped.
    /// </summary>
    private EntitySlotWidget? FindSlot(int index) => panel.Slots.ElementAtOrDefault(index);

    private void Point(EntitySlotWidget cell, TutorialFlag flag, string key, bool isWanted)
    {
        if (!isWanted)
        {
            cell.Tutorial?.Hide();
            return;
        }

        cell.Tutorial?.Show();
        // Set only when the pointer really appears; a hint that isn't wanted leaves the flag
        // untouched.
        flag.IsShown = true;
        // An empty key stands for a hint without words, which points but opens no tooltip.
        if (key.Length > 0) slotsWidget.ShowTooltip(cell, key);
    }
}
