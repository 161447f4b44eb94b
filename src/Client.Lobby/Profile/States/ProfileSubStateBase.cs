using Client.Tutorials;
using Nexarch.Sandbox;
using Session.Models;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>
/// Base of the creature room's states: a row of slots, and a grid of what could stand in the selected one. It selects, shows what a
/// purchase would bring, and sends what the player decides.
/// </summary>
public abstract partial class ProfileSubStateBase<TModel>(
    SlotId selectedSlotId, ContentId? selectedItemId, string screenName, ProfileRoom room)
    : IProfileSubState
    where TModel : ContentViewModel
{
    private PlayerDataVersion? _shownVersion;
    private MetaTutorialUpdater _tutorial = null!;

    public string ScreenName => screenName;

    public SlotId SelectedSlotId { get; private set; } = selectedSlotId;

    /// <summary>Null for an empty slot.</summary>
    public ContentId? SelectedItemId { get; protected set; } = selectedItemId;

    protected ProfileRoom Room => room;

    protected IProfileWindow Window => room.Window;

    protected virtual bool IsShowSlotsBar => true;

    /// <summary>Below the description of the selected thing.</summary>
    protected abstract IActionPanelEvents<TModel> ActionPanel { get; }

    public void Enter(IMetaData metaData)
    {
        _tutorial = CreateTutorial();
        _tutorial.Enter(metaData);
        Window.Inventory.SetTabsActive(true);
        OnEnter(metaData);
        var slots = GetInventorySlots(metaData);
        SelectedItemId ??= slots[SelectedSlotId.Index].ContentId;
        Window.Inventory.SetFullSize(slots.Count < 2);
        if (IsShowSlotsBar) Window.Slots.SetMode(slots.Count);
        ReloadProfile(metaData);
    }

    public void Exit()
    {
        _hasLeft = true;
        _tutorial.Exit();
        OnExit();
    }

    public void Update(IMetaData metaData)
    {
        ReloadProfile(metaData);
        ProcessRotation();
        OnUpdate(metaData);
        if (!room.Spinner.IsBusy) HandleInput(metaData);
        _tutorial.Show(metaData);
    }

    public virtual void HandleNewRewards(IMetaData metaData, RewardCollection rewards)
    {
    }

    /// <summary>What leads a newcomer here.</summary>
    protected abstract MetaTutorialUpdater CreateTutorial();

    protected abstract void OnEnter(IMetaData metaData);

    protected abstract void OnExit();

    protected abstract IReadOnlyList<ContentSlotViewModel<TModel>> GetInventorySlots(IMetaData metaData);

    protected abstract void OnSelectSlot(IMetaData metaData);

    protected abstract void OnSelectItem(IMetaData metaData, TModel item);

    protected abstract void OnSelectEmptyItem(IMetaData metaData);

    protected abstract void OnShowPreview(IMetaData metaData, TModel item, ProfileAction action);

    /// <param name="action">What the player was looking at.</param>
    /// <param name="isSuccess">He has bought it.</param>
    protected abstract void OnClosePreview(ProfileAction action, bool isSuccess);

    /// <returns>True when the thing was new until now.</returns>
    protected abstract bool RemoveNewItemNotification(ContentId id);

    protected abstract void RemoveAccessNotification(ContentId id);

    protected abstract void ShowTharnInfo();

    /// <summary>Each frame, also while an answer is awaited.</summary>
    protected virtual void OnUpdate(IMetaData metaData)
    {
    }

    protected virtual void ProcessRotation() => room.Rotate(Window.SwipeView.Rotation);

    protected ContentId? GetEquippedItemId(IMetaData metaData) => GetInventorySlots(metaData)[SelectedSlotId.Index].ContentId;

    /// <summary>A new slot begins with what is in it; the same one keeps the player's choice.</summary>
    protected void SelectSlot(IMetaData metaData, SlotId slotId)
    {
        var isChanged = slotId != SelectedSlotId;
        SelectedSlotId = slotId;
        Window.Slots.SelectSlot(slotId.Index, false, true);
        OnSelectSlot(metaData);
        TrySelectItemById(metaData, isChanged ? GetEquippedItemId(metaData) : SelectedItemId);
    }

    /// <summary>What is not to be seen gives way to what is in the slot.</summary>
    protected void TrySelectItemById(IMetaData metaData, ContentId? id)
    {
        var slot = GetInventorySlots(metaData)[SelectedSlotId.Index];
        var item = Find(id) ?? Find(slot.ContentId);
        if (item is not null) Window.Inventory.SelectItem(item.Id);
        SelectItem(metaData, item);

        TModel? Find(ContentId? wanted) => slot.GetInventoryPage().FirstOrDefault(known => known.Id == wanted);
    }

    /// <summary>
    /// Shows the player as he is now. Whatever covers the room is waited for, unless the room is still empty; a new link alone changes
    /// nothing.
    /// </summary>
    private void ReloadProfile(IMetaData metaData)
    {
        if (metaData.LatestPlayerSnapshot is not { } player || player.Version == _shownVersion) return;
        if (_shownVersion is not null && room.View.IsPopupOpen) return;
        _shownVersion = player.Version;
        ClosePreview(metaData);
        RefreshView(metaData);
        _tutorial.TakePlayer(metaData);
    }

    private void RefreshView(IMetaData metaData)
    {
        var slots = GetInventorySlots(metaData);
        Window.Slots.FillSlots(slots);
        Window.Buttons.SetArrowsActive(slots.Count(static slot => slot.State != SlotState.Locked) > 1);
        SelectSlot(metaData, SelectedSlotId);
    }

    private void SelectItem(IMetaData metaData, TModel? item)
    {
        SelectedItemId = item?.Id;
        if (item is null) OnSelectEmptyItem(metaData);
        // All marks that it has left behind go too.
        else if (RemoveNewItemNotification(item.Id)) RefreshView(metaData);
        else OnSelectItem(metaData, item);
        _tutorial.RefreshView();
    }

    /// <summary>Round and round, past slots that are locked.</summary>
    private void SelectNeighbour(IMetaData metaData, int step)
    {
        var slots = GetInventorySlots(metaData);
        for (var distance = 1; distance < slots.Count; distance++)
        {
            var index = (SelectedSlotId.Index + (step * distance) + slots.Count) % slots.Count;
            if (slots[index].State == SlotState.Locked) continue;
            SelectSlot(metaData, slots[index].Id);
            return;
        }
    }

    private void HandleInput(IMetaData metaData)
    {
        if (Window.TharnDescription.TharnInfo.TryGet(out _, out var faction))
        {
            ShowTharnInfo();
            FinishFactionHint(faction);
        }
        else if (Window.Slots.SlotSelected.TryGet(out var slot))
        {
            if (slot.State != SlotState.Locked && slot.Id != SelectedSlotId) SelectSlot(metaData, slot.Id);
            else if (slot.ContentId != SelectedItemId) TrySelectItemById(metaData, slot.ContentId);
        }
        else if (Window.Buttons.SlotSelectionLeft.TryGet())
        {
            SelectNeighbour(metaData, -1);
        }
        else if (Window.Buttons.SlotSelectionRight.TryGet())
        {
            SelectNeighbour(metaData, 1);
        }
        else if (Window.Inventory.ItemSelected.TryGet(out var item))
        {
            if (item.Id == SelectedItemId) return;
            Window.Inventory.SelectItem(item.Id);
            SelectItem(metaData, item as TModel);
        }
        else if (Window.Buttons.ChooseInSlot.TryGet(out var chosen))
        {
            EquipInSlot(metaData, chosen);
        }
        else if (Window.Buttons.RemoveFromSlot.TryGet(out var removed))
        {
            Send(() => removed.UninstallAsync(metaData, SelectedSlotId));
        }
        else
        {
            HandleActionPanel(metaData);
        }
    }

    private void FinishFactionHint(FactionType faction)
    {
        TutorialFlagType? hint = faction switch
        {
            FactionType.Blue => TutorialFlagType.NewFactionBlue,
            FactionType.Green => TutorialFlagType.NewFactionGreen,
            FactionType.Red => TutorialFlagType.NewFactionRed,
            _ => null,
        };
        if (hint is { } known) room.Services.TutorialModel?.SetFlagAsFinished(known, TutorialFlagResult.Completed);
    }
}
