using Client.Texts;
using Client.Tutorials;
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>A creature of the team, as its cell shows it.</summary>
public sealed record TeamTharn(int DbId, TharnRank Rank, int Level, bool CanGrow, bool IsHighestLevel);

/// <summary>A slot of the team.</summary>
/// <param name="Tharn">Null for an empty or locked one.</param>
public sealed record TeamSlot(SlotId Id, LockInfo Lock, TeamTharn? Tharn);

/// <summary>The player's team in a row of cells.</summary>
public interface ITeamSlotsView
{
    /// <summary>A creature, an empty slot or one for sale was pressed.</summary>
    UIMessage<TeamSlot> SlotSelected { get; }

    void FillSlots(IEnumerable<TeamSlot> slots);

    void ShowTharnProfileTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();

    void Clear();
}

/// <inheritdoc cref="ITeamSlotsView"/>
public sealed class TeamSlotsView(SlotsWidget widget, ITharnDb tharnDb, IUiPoolManager pools, IProfileMessage message) : ITeamSlotsView
{
    private readonly List<EntitySlotWidget> _cells = [];

    public UIMessage<TeamSlot> SlotSelected { get; } = new();

    public void FillSlots(IEnumerable<TeamSlot> slots)
    {
        Clear();
        foreach (var slot in slots) _cells.Add(slot.Tharn is { } tharn ? MakeTharn(slot, tharn) : MakeEmpty(slot));
        widget.Fill(_cells);
    }

    public void ShowTharnProfileTutorialFlag(TutorialFlag flag)
    {
        if (TeamSlotHints.FindWords(flag.Settings.Type) is not { } key || _cells.ElementAtOrDefault(flag.MetaSettings.TharnSlotIndex) is not { } cell) return;
        cell.Tutorial?.Show();
        flag.IsShown = true;
        if (key.Length > 0) widget.ShowTooltip(cell, key);
    }

    public void HideAllTutorialFlags()
    {
        foreach (var cell in _cells) cell.Tutorial?.Hide();
        if (widget.TutorialTooltip is { } tooltip) tooltip.Active = false;
    }

    public void Clear()
    {
        widget.Clear();
        widget.Dispose();
        foreach (var cell in _cells) pools.ReturnToPool(cell);
        _cells.Clear();
    }

    private TharnWidget MakeTharn(TeamSlot slot, TeamTharn tharn)
    {
        var cell = pools.Get<TharnWidget>(UiPoolManager.TharnWidgetSmall, null, true);
        cell.SetOwnedState(tharnDb.GetUi(tharn.DbId)?.TharnIcon, tharn.Rank, tharn.Level, tharn.CanGrow, tharn.IsHighestLevel);
        cell.SelectionButton.SceneObject.Name = $"Tharn_Slot_{slot.Id.Number}|equipped";
        cell.SelectionButton.Clicked.AddListener(() => SlotSelected.Set(slot));
        return cell;
    }

    private EmptySlotWidget MakeEmpty(TeamSlot slot)
    {
        var cell = pools.Get<EmptySlotWidget>(UiPoolManager.EmptySlotWidget, null, true);
        cell.Initialize(slot.Id.Number, EmptySlotType.Default, slot.Lock.RequiredPlayerLevel);
        var state = "Locked";
        if (!slot.Lock.IsLocked)
        {
            state = "Unlocked";
            cell.SetState(EmptySlotState.EmptyHighlighted);
        }
        else if (slot.Lock is { LockReason: LockReason.LockedByPurchase, UnlockPrice: var price })
        {
            state = price is { IsAffordable: true } ? "Active" : "Inactive";
            cell.HideSlotNumber();
            cell.SetLockedByPurchase(price is { } data ? new(data.Currency, data.Price) : null, price is { IsAffordable: true });
        }
        else
        {
            cell.SetState(EmptySlotState.TharnLocked);
        }

        cell.Button.SceneObject.Name = $"Tharn_Slot_{slot.Id.Number}|{state}";
        cell.Button.Clicked.AddListener(() =>
        {
            if (state != "Locked") SlotSelected.Set(slot);
            else if (slot.Lock.LockReason == LockReason.LockedBySlotNumber)
                message.LockedDropteamSlot(new SlotNumber(slot.Id.Number), new SlotNumber(slot.Id.Number - 1));
            else message.MessageLock();
        });
        return cell;
    }
}
