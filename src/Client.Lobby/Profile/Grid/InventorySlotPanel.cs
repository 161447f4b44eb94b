/*
 * Builds one cell for each slot of a row and reports clicks through SlotSelected. A slot with
 * content gets a creature or item cell; one without goes to AddEmpty, which picks the look, the
 * button's name and the answer to a click from the slot's state and lock. Cells are kept in the
 * order of the calls, and that position is the index by which the row's view finds them later.
 * Clear has to come before a new row, or the old cells stay in front.
 */
using Client.View;
using Nexarch.Domain.Model;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Makes the cells of a row of slots, be they the team's or those of one creature.</summary>
public sealed class InventorySlotPanel(
    ProfileCells cells, ITharnDb tharnDb, ITharnProfileNotifications notifications, IProfileMessage message)
    : IInventorySlotPanel
{
    private readonly List<EntitySlotWidget> _slots = [];

    public IReadOnlyList<EntitySlotWidget> Slots => _slots;

    public UIMessage<ContentSlotViewModel> SlotSelected { get; } = new();

    public void AddTharn(TharnSlotViewModel slot)
    {
        var marks = notifications.GetTharnSlotNotify(slot);
        if (slot.Content is not { } tharn)
        {
            AddEmpty(slot, EmptySlotType.Default, marks);
            return;
        }

        var cell = cells.TakeTharn();
        cell.SetSlotContent(slot, tharnDb.GetUi(tharn.DbId));
        Add(cell, slot, marks);
    }

    public void AddWeaponDetail(WeaponDetailSlotViewModel slot) => AddEquipment(slot, notifications.GetWeaponDetailSlotNotify(slot));

    public void AddArmor(ArmorDetailSlotViewModel slot) => AddEquipment(slot, notifications.GetArmorDetailSlotNotify(slot));

    public void AddAbility(AbilitySlotViewModel slot) => AddEquipment(slot, notifications.GetAbilitySlotNotify(slot));

    public void Clear()
    {
        cells.Clear();
        _slots.Clear();
    }

    private void AddEquipment<T>(ContentSlotViewModel<T> slot, NotificationData marks) where T : EquipmentContentViewModel
    {
        if (slot.Content is not { } item)
        {
            AddEmpty(slot, EmptySlotType.EmptyAbility, marks);
            return;
        }

        var cell = cells.TakeItem(item);
        cell.SetOwnedState(item.Rarity, IsEquippedType.NotEquipped);
        // The name joins button id, slot number and state: id "armor" and number 2 give
        // "armor_2|equipped". AddEmpty keeps the same form with other states.
        cell.SelectionButton.SceneObject.Name = $"{slot.ButtonTapId}_{slot.Id.Number}|equipped";
        Add(cell, slot, marks);
    }

    private void Add(EntitySlotWidget cell, ContentSlotViewModel slot, NotificationData marks)
    {
        cell.SetNotifications(marks);
        // The click hands on the slot, not its content, so filled and empty cells share one
        // message.
        cell.SelectionButton.Clicked.AddListener(() => SlotSelected.Set(slot));
        _slots.Add(cell);
    }

    private void AddEmpty(ContentSlotViewModel slot, EmptySlotType type, NotificationData marks)
    {
        var cell = cells.TakeEmpty(slot, type);
        // Holds for whatever neither branch below changes. The click handler compares with this
        // very word, so both have to change together.
        var state = "Locked";
        // State is asked before the lock: a slot that is Empty counts as open, whatever its lock
        // says.
        if (slot.State == SlotState.Empty)
        {
            state = "Unlocked";
            cell.SetState(EmptySlotState.EmptyHighlighted);
        }
        else if (slot.Lock is { LockReason: LockReason.LockedByPurchase, UnlockPrice: var price })
        {
            // Without a price the slot counts as not affordable: it becomes "Inactive" and the
            // cell gets null for the money.
            var isAffordable = price is { IsAffordable: true };
            state = isAffordable ? "Active" : "Inactive";
            cell.HideSlotNumber();
            cell.SetLockedByPurchase(price is { } known ? new Money(known.Currency, known.Price) : null, isAffordable);
        }
        else
        {
            // Only a lock by the creature's level looks unlockable; the other reasons that come
            // here share one look.
            cell.SetState(slot.Lock.LockReason == LockReason.LockedByTharnLevel ? EmptySlotState.Unlockable : EmptySlotState.TharnLocked);
        }

        cell.Button.SceneObject.Name = $"{slot.ButtonTapId}_{slot.Id.Number}|{state}";
        // Only "Locked" answers with a message. A slot for sale is selected like an open one, even
        // when it is "Inactive" because the player can't afford it.
        cell.Button.Clicked.AddListener(() =>
        {
            if (state == "Locked") slot.ShowLockMessage(message);
            else SlotSelected.Set(slot);
        });
        cell.SetNotifications(marks);
        _slots.Add(cell);
    }
}
