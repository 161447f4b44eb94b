/*
 * Fills the grid for the selected slot and passes headers, selection and hints on to it.
 * FillInventory runs the whole way: clear, set the slot, let the bag and then the store add their
 * cells to the panel, round off the rows, and give the finished list to the widget. Later calls
 * find a cell by its content id in the panel's map, so they work only on what the last fill put
 * there.
 */
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="IProfileInventoryView"/>
public sealed class ProfileInventoryView(InventoryWidget inventoryWidget, InventoryPanel panel, ITharnDb tharnDb) : IProfileInventoryView
{
    private static readonly int AllSizes = Enum.GetValues<TharnSize>().Length;

    public UIMessage<ContentViewModel> ItemSelected => panel.ItemSelected;

    public void FillInventory<T>(IInventoryPage<T> page) where T : ContentViewModel
    {
        Clear();
        // Has to come before the items, because the panel reads it for their marks and owned
        // cells.
        panel.SelectedSlot = page.Slot;
        foreach (var item in page.Bag) item.FillInventory(panel);
        // With a least number of 0 only the last row is rounded off, and an empty bag gets no
        // fillers at all.
        FillGaps(page.Bag.Count, true, 0);
        inventoryWidget.StoreHeader.Active = page.Store.Count > 0;
        if (page.Store.Count > 0)
        {
            foreach (var item in page.Store) item.FillInventory(panel);
            // With 3 columns and 4 rows the least is 12 cells: 5 things for sale get 7 fillers. An
            // empty store never comes here, so it stays without cells or header.
            FillGaps(page.Store.Count, false, inventoryWidget.ColumnCount * inventoryWidget.MinRowCount);
        }

        inventoryWidget.Fill(panel.Items);
    }

    public void SetTabsActive(bool isActive) => inventoryWidget.TabsRoot.Active = isActive;

    /// <summary>
    /// A slot that takes as many sizes as there are gets null, which reads as "any". With fewer,
    /// only the first size is named.
    /// </summary>
    public void SetTharnHeader(TharnSlotViewModel slot) =>
        inventoryWidget.SetTharnHeaders(new SlotNumber(slot.Id.Number), slot.Sizes.Count == AllSizes ? null : slot.Sizes.FirstOrDefault());

    public void SetAbilitiesHeader(int currentSlot, int tharnDbId, bool isNative) =>
        inventoryWidget.SetAbilitiesHeaders(new SlotNumber(currentSlot), tharnDb.GetUi(tharnDbId)?.DisplayName ?? "", isNative);

    public void SetWeaponsHeader(int type) => inventoryWidget.SetDetailHeaders($"parts.weapon.slot{type}.name", "parts.weapon.partname");

    public void SetArmorHeader(int type) => inventoryWidget.SetDetailHeaders($"parts.armor.slot{type}.name", "parts.equipment.partname");

    /// <summary>
    /// An id that is not in the grid is ignored, and the former selection stays.
    /// </summary>
    public void SelectItem(ContentId id)
    {
        if (panel.ItemMap.TryGetValue(id, out var cell)) inventoryWidget.Select(cell);
    }

    public void SetItemEquipped(ContentId id)
    {
        if (panel.ItemMap.TryGetValue(id, out var cell)) cell.SetEquipped(isSlot: false);
    }

    public void SetConfirmation(bool active) => inventoryWidget.SetConfirmation(active);

    public void ChangeContent() => inventoryWidget.ChangeContent();

    public void SetFullSize(bool isIncrease) => inventoryWidget.SetFullSize(isIncrease);

    /// <summary>
    /// The hint has to lead to a creature and to the slot that the grid was filled for. Before the
    /// first fill there is no such slot, and nothing is shown.
    /// </summary>
    public void ShowTharnProfileTutorialFlag(TutorialFlag flag)
    {
        if (TeamSlotHints.LeadsToCreature(flag.Settings.Type) && flag.MetaSettings.TharnSlotIndex == panel.SelectedSlot?.Id.Index)
            SetTutorial(flag.MetaSettings.TharnContentId);
    }

    /// <param name="flag">What the player should find.</param>
    /// <param name="types">The hints that lead to what is shown now.</param>
    public void ShowEquipmentTutorialFlag(TutorialFlag flag, params ReadOnlySpan<TutorialFlagType> types)
    {
        if (types.Contains(flag.Settings.Type) && flag.MetaSettings.EquipmentSlotIndex == panel.SelectedSlot?.Id.Index)
            SetTutorial(flag.MetaSettings.EquipmentContentId);
    }

    public void HideAllTutorialFlags()
    {
        foreach (var cell in panel.Items) cell.Tutorial?.Hide();
    }

    /// <summary>
    /// The widget goes first, so that its scrolling is stopped and its list empty before the panel
    /// clears the cells.
    /// </summary>
    public void Clear()
    {
        inventoryWidget.Clear();
        panel.Clear();
    }

    private void SetTutorial(ContentId? id)
    {
        if (id is not { } known || !panel.ItemMap.TryGetValue(known, out var cell)) return;
        // A selected cell has been found already, so its pointer goes away instead.
        if (cell.IsSelected) cell.Tutorial?.Hide();
        else cell.Tutorial?.Show();
    }

    /// <summary>Ends the last row, and adds rows up to the least number.</summary>
    private void FillGaps(int count, bool isBought, int minCount)
    {
        var columns = inventoryWidget.ColumnCount;
        // Below the least number it fills up to that number, otherwise to the end of the row. With
        // 3 columns, 7 cells give (3 - 1) % 3 = 2 gaps; 6 give 3 % 3 = 0, where the outer
        // remainder prevents a whole row of fillers. ColumnCount must not be 0.
        var gaps = count < minCount ? minCount - count : (columns - (count % columns)) % columns;
        for (; gaps > 0; gaps--) panel.AddFiller(isBought);
    }
}
