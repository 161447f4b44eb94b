using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Shows beside a creature what it carries, a cell for each slot.</summary>
public sealed class TharnEquipmentPanel(
    ProfileCells cells, ITharnProfileNotifications notifications, IProfileMessage message, TharnInventoryWidget inventoryWidget)
    : IInventorySlotPanel
{
    private readonly List<EntitySlotWidget> _weaponSlots = new(3);
    private readonly List<EntitySlotWidget> _armorSlots = new(3);
    private readonly List<EntitySlotWidget> _abilitySlots = new(3);

    public UIMessage<WeaponDetailSlotViewModel> WeaponDetailSlotSelected { get; } = new();

    public UIMessage<ArmorDetailSlotViewModel> ArmorSlotSelected { get; } = new();

    public UIMessage<AbilitySlotViewModel> AbilitySlotSelected { get; } = new();

    public IReadOnlyList<EntitySlotWidget> WeaponSlots => _weaponSlots;

    public IReadOnlyList<EntitySlotWidget> ArmorSlots => _armorSlots;

    public IReadOnlyList<EntitySlotWidget> AbilitySlots => _abilitySlots;

    public void AddTharn(TharnSlotViewModel slot) => throw new NotSupportedException("Tharn slots are not supported.");

    public void AddWeaponDetail(WeaponDetailSlotViewModel slot) => _weaponSlots.Add(Add(
        slot, inventoryWidget.WeaponDetails, notifications.GetWeaponDetailSlotNotify(slot), EmptySlotType.Default,
        () => WeaponDetailSlotSelected.Set(slot)));

    public void AddArmor(ArmorDetailSlotViewModel slot) => _armorSlots.Add(Add(
        slot, inventoryWidget.ArmorDetails, notifications.GetArmorDetailSlotNotify(slot), EmptySlotType.Default,
        () => ArmorSlotSelected.Set(slot)));

    public void AddAbility(AbilitySlotViewModel slot) => _abilitySlots.Add(Add(
        slot, inventoryWidget.Abilities, notifications.GetAbilitySlotNotify(slot), EmptySlotType.EmptyAbility,
        () => AbilitySlotSelected.Set(slot)));

    public void Clear()
    {
        cells.Clear();
        _weaponSlots.Clear();
        _armorSlots.Clear();
        _abilitySlots.Clear();
    }

    private EntitySlotWidget Add<T>(
        ContentSlotViewModel<T> slot, IReadOnlyList<Transform> anchors, NotificationData marks, EmptySlotType emptyType, Action select)
        where T : EquipmentContentViewModel
    {
        var place = anchors[slot.Id.Index];
        EntitySlotWidget cell;
        if (slot.Content is { } item)
        {
            var full = cells.TakeItem(item, place);
            full.SetOwnedState(item.Rarity, IsEquippedType.NotEquipped);
            full.SelectionButton.SceneObject.Name = slot.ButtonTapId + "|equipped";
            full.SelectionButton.Clicked.AddListener(select);
            cell = full;
        }
        else
        {
            cell = AddEmpty(slot, place, emptyType, select);
        }

        cell.SetSelectionState(EmptySlotSelectionState.Default);
        cell.SetNotifications(marks);
        return cell;
    }

    private EmptySlotWidget AddEmpty(ContentSlotViewModel slot, Transform place, EmptySlotType type, Action select)
    {
        var isInDevelopment = slot.Lock.LockReason == LockReason.InDevelopment;
        var cell = cells.TakeEmpty(slot, isInDevelopment ? EmptySlotType.Default : type, place);
        var isOpen = slot.State == SlotState.Empty;
        cell.SetState(isOpen ? EmptySlotState.EmptyHighlighted : isInDevelopment ? EmptySlotState.ItemLocked : EmptySlotState.Unlockable);
        cell.Button.SceneObject.Name = $"{slot.ButtonTapId}_{slot.Id.Number}|{(isOpen ? "unlocked" : "locked")}";
        cell.Button.Clicked.AddListener(isOpen ? select : () => slot.ShowLockMessage(message));
        return cell;
    }
}
