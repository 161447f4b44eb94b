/*
 * Translates the player's creature models into the states that the widget draws, and names the
 * button for the statistics. There is one way in for the team's row, one for owned creatures in
 * the choice and one for locked ones; the caller picks by where the cell stands and whether the
 * creature is owned.
 */
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.Lobby;

// Creatures as the player's models know them.

public sealed partial class TharnWidget
{
    /// <summary>In the row of the team.</summary>
    public void SetSlotContent(TharnSlotViewModel slot, TharnUiSettings? ui)
    {
        // The slot has to be filled; free places are drawn by EmptySlotWidget.
        var tharn = slot.Content!;
        SetOwnedState(ui?.TharnIcon, tharn.Rank, tharn.Level, tharn.CanLevelUp, tharn.IsMaxLevelInProgression, tharn.IsMaxLevelInRank);
        SelectionButton.SceneObject.Name = $"Tharn_Slot_{slot.Id.Number}|equipped";
    }

    /// <summary>Among all that could stand in a slot.</summary>
    public void SetOwnedContent(TharnViewModel tharn, TharnUiSettings? ui, int currentSlotIndex)
    {
        // An owned creature can still be barred by slot number or player level, so both locks are
        // passed along with the owned look.
        SetOwnedState(
            ui?.TharnIcon, tharn.Rank, tharn.Level, tharn.CanLevelUp, tharn.IsMaxLevelInProgression, tharn.IsMaxLevelInRank,
            tharn.EquippedSlot.ComparedWith(currentSlotIndex),
            tharn.Lock.LockReason == LockReason.LockedBySlotNumber, tharn.Lock.LockReason == LockReason.LockedByPlayerLevel);
        SetPower(tharn.Power, tharn.Lock.IsLocked);
        SelectionButton.SceneObject.Name = tharn.IsEquipped ? "Tharn|equipped" : "Tharn|unlocked";
    }

    public void SetLockedContent(TharnViewModel tharn, TharnUiSettings? ui)
    {
        // Holds for the locks by level and slot; a known price replaces it below.
        SelectionButton.SceneObject.Name = "Tharn|locked";
        switch (tharn.Lock.LockReason)
        {
            case LockReason.LockedByPurchase when tharn.Lock.UnlockPrice is { } price:
                SetForSaleState(ui?.TharnIcon, tharn.Rank, price);
                SelectionButton.SceneObject.Name = $"Tharn|lockedWith{price.CurrencyType}";
                break;
            // Reached only when the price is null: the error is logged, the plain name stays and
            // no state is drawn.
            case LockReason.LockedByPurchase:
                Log.Error($"Price for tharn {tharn.BalancePrefix} is missing");
                break;
            case LockReason.LockedByPlayerLevel:
                SetLockedByPlayerLevelState(ui?.TharnIcon, tharn.Rank, tharn.Lock.RequiredPlayerLevel);
                break;
            case LockReason.LockedBySlotNumber:
                SetLockedBySlotState(ui?.TharnIcon, tharn.Rank, tharn.Lock.RequiredSlotNumber);
                break;
        }
    }
}
