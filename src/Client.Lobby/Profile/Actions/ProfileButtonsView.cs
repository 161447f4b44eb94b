/*
 * Shows how a creature or a piece of equipment stands to the selected slot, and reports what the
 * player presses. A Set method for a thing first goes through Begin, which stores the ids and
 * draws the marks, then picks one look of the widget and binds the button that look needs. Presses
 * leave as messages, or as AlreadyEquipped where there is nothing to change. The stored ids later
 * decide whether a tutorial hint belongs to what is shown, so fill the view before showing hints.
 */
using Client.Kit;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IProfileButtonsView"/>
public sealed class ProfileButtonsView : IProfileButtonsView
{
    private readonly ProfileButtonsWidget _profileButtonsWidget;
    private readonly IProfileMessage _message;
    private readonly ITharnDb _tharnDb;
    private readonly ITharnProfileNotifications _notifications;
    /// <summary>
    /// The thing shown last. Tutorial hints are compared with it and with _slotId.
    /// </summary>
    private ContentId _itemId;
    private SlotId _slotId;

    public ProfileButtonsView(
        ProfileButtonsWidget widget, IProfileMessage message, ITharnDb tharnDb, ITharnProfileNotifications notifications)
    {
        (_profileButtonsWidget, _message, _tharnDb, _notifications) = (widget, message, tharnDb, notifications);
        widget.Left.Clicked.AddListener(SlotSelectionLeft.Set);
        widget.Right.Clicked.AddListener(SlotSelectionRight.Set);
    }

    public UIMessage SlotSelectionLeft { get; } = new();

    public UIMessage SlotSelectionRight { get; } = new();

    /// <summary>
    /// Sent by the Choose button, with the thing that was shown when the button was bound.
    /// </summary>
    public UIMessage<ContentViewModel> ChooseInSlot { get; } = new();

    /// <summary>
    /// Sent for equipment only; a creature's Chosen button just says that it is equipped.
    /// </summary>
    public UIMessage<ContentViewModel> RemoveFromSlot { get; } = new();

    public void SetArrowsActive(bool active) => _profileButtonsWidget.SetArrowActive(active);

    public void SetTharnData(TharnViewModel tharn, TharnSlotViewModel selectedSlot)
    {
        Begin(tharn, selectedSlot, _notifications.GetTharnEquipButtonNotify(tharn, selectedSlot));
        ShowTharnState(tharn, selectedSlot);
        // Of most creatures there is one, and that is no news.
        _profileButtonsWidget.ShopLimitText.SceneObject.Active = tharn.MaxCount > 1;
        // Owning 2 of 2 takes the first text, 1 of 3 the second. With a limit of 1 the line is
        // hidden above.
        _profileButtonsWidget.ShopLimitText.Localize(
            tharn.OwnedCount == tharn.MaxCount ? "dropteam.limit.display.1" : "dropteam.limit.display.2",
            "@" + _tharnDb.GetUi(tharn.DbId)?.DisplayName,
            tharn.OwnedCount, tharn.MaxCount);
    }

    /// <summary>
    /// The three kinds of equipment share their rules and differ only in the text shown when their
    /// creature isn't bought.
    /// </summary>
    public void SetWeaponDetailData(WeaponDetailViewModel detail, WeaponDetailSlotViewModel selectedSlot) =>
        SetEquipmentData(detail, selectedSlot, "weapon.button.unlock.subheader");

    public void SetArmorData(ArmorDetailViewModel detail, ArmorDetailSlotViewModel selectedSlot) =>
        SetEquipmentData(detail, selectedSlot, "armor.requirement.header");

    public void SetAbilityData(AbilityViewModel ability, AbilitySlotViewModel selectedSlot) =>
        SetEquipmentData(ability, selectedSlot, "skill.button.locked.subheader");

    public void SetEmptyTharnSlot(SlotId slotId) => SetEmptySlot(slotId, "dropteam.tharnslot.1", "dropteam.tharnslot.empty");

    public void SetEmptyAbilitySlot(SlotId slotId) => SetEmptySlot(slotId, "skill.name", "weapon.notequipped");

    public void SetConfirmation(bool active) => _profileButtonsWidget.SetConfirmation(active);

    public void ShowTharnProfileTutorialFlag(TutorialFlag flag)
    {
        // The pattern covers all three types before && applies, so slot and creature must match
        // for each of them.
        if (flag.Settings.Type is TutorialFlagType.TharnPurchase or TutorialFlagType.CraftTharn or TutorialFlagType.TharnPurchaseSlot3
            && flag.MetaSettings.TharnSlotIndex == _slotId.Index && flag.MetaSettings.TharnContentId == _itemId)
        {
            _profileButtonsWidget.Tutorial.Show();
        }
    }

    /// <param name="flag">What the player should find.</param>
    /// <param name="types">The hints that lead to what is shown now; none for all that name it.</param>
    public void ShowEquipmentTutorialFlag(TutorialFlag flag, params ReadOnlySpan<TutorialFlagType> types)
    {
        // With no types given, every hint naming this slot and thing passes. Otherwise its type
        // must also be among them.
        if ((types.IsEmpty || types.Contains(flag.Settings.Type)) && flag.MetaSettings.EquipmentSlotIndex == _slotId.Index
            && flag.MetaSettings.EquipmentContentId == _itemId)
        {
            _profileButtonsWidget.Tutorial.Show();
        }
    }

    /// <summary>
    /// Showing a hint doesn't hide an earlier one, nor does filling the view, so this has to be
    /// called when it no longer applies.
    /// </summary>
    public void HideAllTutorialFlags() => _profileButtonsWidget.Tutorial.Hide();

    /// <summary>
    /// Has to run for each new thing, or hints would be matched against the one before.
    /// </summary>
    private void Begin(ContentViewModel item, ContentSlotViewModel slot, NotificationData marks)
    {
        (_itemId, _slotId) = (item.Id, slot.Id);
        _profileButtonsWidget.SetNotifications(marks);
    }

    private void ShowTharnState(TharnViewModel tharn, TharnSlotViewModel selectedSlot)
    {
        if (tharn.Lock.IsLocked)
        {
            // Only a creature that can be bought gets the two lines saying so; other locks get one
            // line.
            if (tharn.Lock.LockReason != LockReason.LockedByPurchase) _profileButtonsWidget.SetLocked("dropteam.tharnslot.lock");
            else _profileButtonsWidget.SetNotBought("dropteam.tharnslot.buytharn.header", "dropteam.tharnslot.buytharn.subheader");
        }
        else if (tharn.EquippedSlot is not { } slot)
        {
            _profileButtonsWidget.SetChoose("dropteam.button.choose");
            _profileButtonsWidget.Choose.Does(() => ChooseInSlot.Set(tharn));
        }
        else
        {
            // Bound for both looks below, as a creature isn't taken off from here, whichever slot
            // it is in.
            _profileButtonsWidget.Chosen.Does(_message.AlreadyEquipped);
            // Slots are compared by Index, but the player is shown Number.
            if (slot.Index == selectedSlot.Id.Index) _profileButtonsWidget.SetChosen("dropteam.tharnslot.equipped");
            else _profileButtonsWidget.SetChosenInAnotherSlot("dropteam.tharnslot.inslot", new SlotNumber(slot.Number));
        }
    }

    /// <summary>
    /// The order of the cases decides what the player reads. A missing creature outweighs all else,
    /// as nothing can be equipped without it. Being equipped comes before being locked, so a locked
    /// thing that sits in a slot still shows as equipped. Only what is free and unlocked is asked
    /// whether it fits the slot.
    /// </summary>
    private void SetEquipmentData<T>(T item, EquipmentSlotViewModel<T> selectedSlot, string buyTharnKey) where T : EquipmentContentViewModel
    {
        Begin(item, selectedSlot, _notifications.GetItemEquipButtonNotify(item, selectedSlot));
        _profileButtonsWidget.ShopLimitText.SceneObject.Active = false;
        if (item.Lock.LockReason == LockReason.LockedByTharnPurchase || !item.IsTharnBought)
        {
            _profileButtonsWidget.SetNotBought("dropteam.tharnslot.buytharn.header", buyTharnKey);
        }
        else if (item.EquippedSlot is { } slot)
        {
            ShowEquipped(item, slot, selectedSlot.Id);
        }
        else if (item.Lock.IsLocked)
        {
            // The lock only chooses the text here; buying itself is offered by the action panel.
            _profileButtonsWidget.SetLocked(item.Lock.LockReason == LockReason.LockedByPurchase
                ? "perk.button.notpurchased"
                : "perk.button.lock");
        }
        else if (item.CanEquip(selectedSlot.Id))
        {
            // Reached only when the thing is in no slot and CanEquip accepts the selected one.
            _profileButtonsWidget.SetChoose("perk.equip");
            _profileButtonsWidget.Choose.Does(() => ChooseInSlot.Set(item));
        }
        else if (item.EquippedCopySlot is { } copy)
        {
            // A copy in another slot is named only after CanEquip has refused, so a copy that
            // doesn't prevent equipping goes unmentioned.
            _profileButtonsWidget.SetCopyEquippedInOtherSlot(new SlotNumber(copy.Number));
        }
        else
        {
            // Nothing explains the refusal, so the general lock text is shown.
            _profileButtonsWidget.SetLocked("perk.button.lock");
        }
    }

    private void ShowEquipped(EquipmentContentViewModel item, SlotId slot, SlotId selectedSlot)
    {
        // Taking off needs both: the thing sits in the selected slot and it allows removal. From
        // another slot the button only says that it is equipped, even if the thing could be
        // removed there.
        var canBeTakenOff = slot == selectedSlot && item.CanBeUnequipped;
        _profileButtonsWidget.Chosen.Does(canBeTakenOff ? () => RemoveFromSlot.Set(item) : _message.AlreadyEquipped);
        // The look follows the same cases as the press above; keep the two in step, or the text
        // would promise something else than the button does.
        if (slot != selectedSlot) _profileButtonsWidget.SetChosenInAnotherSlot("perk.anotherslot", new SlotNumber(slot.Number));
        else if (canBeTakenOff) _profileButtonsWidget.SetChosen("perk.unequip", "Unequip");
        else _profileButtonsWidget.SetChosen("weapon.button.equipped");
    }

    private void SetEmptySlot(SlotId slotId, string headerKey, string subheaderKey)
    {
        _slotId = slotId;
        _profileButtonsWidget.SetEmpty(headerKey, new SlotNumber(slotId.Number), subheaderKey);
        // The count belongs to a creature, so it must not stay from the one shown before.
        _profileButtonsWidget.ShopLimitText.SceneObject.Active = false;
    }
}
