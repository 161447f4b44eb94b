/*
 * Turns the creatures, details and abilities of a page into cells, and keeps them both in order
 * and by id. A cell is taken from the shared supply, filled as locked or owned, then marked, wired
 * to ItemSelected and stored by Add. SelectedSlot has to be set before the first of them, since
 * marks and owned cells are worked out for that slot. Fillers skip all this and only take up room
 * in the order.
 */
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Makes the cells of the grid of all that could stand in a slot.</summary>
public sealed class InventoryPanel(ProfileCells cells, ITharnDb tharnDb, ITharnProfileNotifications notifications) : IInventoryPanel
{
    /// <summary>
    /// Fillers are not in it, so a search by id finds only cells that have a model.
    /// </summary>
    private readonly Dictionary<ContentId, EntitySlotWidget> _itemMap = [];
    private readonly List<EntitySlotWidget> _items = new(50);

    /// <summary>All cells in their order, with those that are only there to fill a row.</summary>
    public IReadOnlyList<EntitySlotWidget> Items => _items;

    public IReadOnlyDictionary<ContentId, EntitySlotWidget> ItemMap => _itemMap;

    /// <summary>
    /// Clear leaves it as it is, so it names the last filled slot until the next one is set.
    /// </summary>
    public ContentSlotViewModel? SelectedSlot { get; set; }

    public UIMessage<ContentViewModel> ItemSelected { get; } = new();

    public void AddTharn(TharnViewModel tharn)
    {
        var (cell, ui) = (cells.TakeTharn(), tharnDb.GetUi(tharn.DbId));
        if (tharn.Lock.IsLocked) cell.SetLockedContent(tharn, ui);
        else cell.SetOwnedContent(tharn, ui, SelectedSlot!.Id.Index);
        Add(cell, tharn, notifications.GetTharnInventoryNotify(tharn, SelectedSlot!));
    }

    public void AddWeaponDetail(WeaponDetailViewModel detail) =>
        AddEquipment(detail, notifications.GetWeaponDetailInventoryNotify(detail, SelectedSlot!));

    public void AddArmor(ArmorDetailViewModel detail) => AddEquipment(detail, notifications.GetArmorInventoryNotify(detail, SelectedSlot!));

    public void AddAbility(AbilityViewModel ability) =>
        AddEquipment(ability, notifications.GetAbilityInventoryNotify(ability, SelectedSlot!));

    /// <summary>
    /// A filler gets no listener and no id. IsBought still matters, as the widget sorts cells into
    /// bag or store by it.
    /// </summary>
    public void AddFiller(bool isBought)
    {
        var cell = cells.TakeEmpty();
        cell.SetState(EmptySlotState.GridFiller);
        cell.IsBought = isBought;
        _items.Add(cell);
    }

    public void Clear()
    {
        cells.Clear();
        _items.Clear();
        _itemMap.Clear();
    }

    private void AddEquipment(EquipmentContentViewModel item, NotificationData marks)
    {
        var cell = cells.TakeItem(item);
        if (item.Lock.IsLocked) cell.SetLockedContent(item);
        else cell.SetOwnedContent(item, SelectedSlot!.Id.Index);
        cell.SetName(tharnDb.FindDescription(item)?.ShortName);
        Add(cell, item, marks);
    }

    private void Add(EntitySlotWidget cell, ContentViewModel model, NotificationData marks)
    {
        cell.SetNotifications(marks);
        cell.IsBought = model.IsBought;
        cell.SelectionButton.Clicked.AddListener(() => ItemSelected.Set(model));
        _items.Add(cell);
        // The indexer lets an id come twice without an exception: the later cell is then found by
        // id, while both stay in the order.
        _itemMap[model.Id] = cell;
    }
}
