/*
 * Draws a place that holds nothing by turning two inputs, its state and its selection, into one
 * number for the style component. Both are remembered, so a caller can change either alone and
 * SetView looks the pair up again in Looks. ProfileCells can lend the cell with its numeral and
 * level already filled in through Initialize; whoever takes it then has to give it a state. Clear
 * puts state and selection back to their start, so that the next use is drawn afresh.
 */
using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>
/// The numbers are row indexes into Looks, so a state that is added or moved needs its row there at
/// the same index.
/// </summary>
public enum EmptySlotState
{
    GridFiller = 0,
    Empty = 1,
    EmptyHighlighted = 2,
    EmptyToBeUnlocked = 3,
    TharnLocked = 4,
    ItemLocked = 5,
    NotEmpty = 6,
    Unlockable = 7,
    /// <summary>
    /// No state has been given yet. Its row in Looks is empty, and SetView returns before it would
    /// read from it.
    /// </summary>
    None = 8,
    PurchaseLock = 9,
    PurchaseLockNotEnoughMoney = 10,
}

/// <summary>
/// The numbers go straight to the style component as looks, so they have to match the styles set up
/// there.
/// </summary>
public enum EmptySlotType
{
    Default = 0,
    EmptyPerk = 1,
    EmptyAbility = 2,
}

/// <summary>A place without content: free, locked or for sale.</summary>
public sealed class EmptySlotWidget : EntitySlotWidget
{
    /// <summary>
    /// Marks a pair of state and selection that has no look: SetView logs a warning and leaves the
    /// style as it was.
    /// </summary>
    private const int Refused = -1;

    /// <summary>The look for each state when nothing, another or this place is selected.</summary>
    private static readonly int[][] Looks =
    [
        [9, Refused, Refused], [4, 3, 8], [5, 7, 8], [6, 6, Refused], [10, 11, Refused], [0, 1, Refused], [13, 13, 13], [16, 16, Refused],
        [],
        [19, 19, 17], [20, 20, 18],
    ];

    [Authored]
    private StateStyleComponent _style = null!;

    /// <summary>By <see cref="EmptySlotType"/>.</summary>
    [Authored]
    private StateStyleComponent _slotContentTypeStyle = null!;

    [Authored]
    private Text _slotIndexText = null!;

    /// <summary>What kind of place it is, where nothing around it says so.</summary>
    [Authored]
    private Text _name = null!;

    [Authored]
    private Text _restrictionText = null!;

    [Authored]
    private Text _priceText = null!;

    [Authored]
    private SceneObject _glare = null!;

    [Authored]
    private SceneObject _notification = null!;

    [Authored]
    private Button _button = null!;

    /// <summary>By the currency's name.</summary>
    [Authored]
    private BaseStyleComponent _priceIcon = null!;

    private EmptySlotState _state = EmptySlotState.None;
    private EmptySlotSelectionState _selectionState;

    public Button Button => _button;

    public void Initialize(int slotNumber, EmptySlotType type, int requiredLevel)
    {
        _slotIndexText.Value = StringExtensions.IntToRoman(slotNumber);
        _slotContentTypeStyle.ApplyStyle((int)type);
        // Zero or less means that no level is asked for, so no restriction is written.
        if (requiredLevel > 0) _restrictionText.Localize(LocalizationKeys.Level, requiredLevel);
        else _restrictionText.ShowNothing();
    }

    public void SetState(EmptySlotState state) => SetView(state, _selectionState);

    /// <summary>
    /// Keeps the state and changes the selection alone. Before a state is given the selection is
    /// only remembered, and the later SetState picks its look by it.
    /// </summary>
    public override void SetSelectionState(EmptySlotSelectionState state)
    {
        SetView(_state, state);
        IsSelected = state == EmptySlotSelectionState.Selected;
        if (IsSelected) Tutorial?.Hide();
    }

    public void SetView(EmptySlotState state, EmptySlotSelectionState selection)
    {
        // The pair is remembered even when it turns out to be refused, so repeating it neither
        // draws nor warns again.
        if (state == _state && selection == _selectionState) return;
        (_state, _selectionState) = (state, selection);
        if (state == EmptySlotState.None || (int)state >= Looks.Length) return;
        // PurchaseLock is row 9 and Selected is column 2, which gives look 17; TharnLocked in the
        // same column is refused.
        var look = Looks[(int)state][(int)selection];
        if (look != Refused) _style.ApplyStyle(look);
        else Log.Warning($"Empty slot wrong styles combination for {_button.SceneObject.Name}: {state} and {selection}");
    }

    /// <summary>Past the table of states.</summary>
    public void SetStyle(int look) => _style.ApplyStyle(look);

    /// <summary>The place is for sale.</summary>
    /// <param name="price">Null where the catalog names none.</param>
    public void SetLockedByPurchase(Money? price, bool isAffordable)
    {
        // A missing price turns the place into a locked one, and the price's text and icon are not
        // written.
        if (price is null)
        {
            Log.Debug("Unlock price for slot is missing!");
            SetState(EmptySlotState.TharnLocked);
            return;
        }

        SetState(isAffordable ? EmptySlotState.PurchaseLock : EmptySlotState.PurchaseLockNotEnoughMoney);
        _priceText.WriteAmount(price.Amount);
        _priceIcon.ApplyStyle(price.Currency.Name);
    }

    public override void SetNotifications(bool hasDot, bool hasGlare) => (_notification.Active, _glare.Active) = (hasDot, hasGlare);

    /// <summary>Says in words what the number above it means.</summary>
    public void ShowName(string nameKey, int number)
    {
        // The numeral goes first, because the name already carries the slot's number.
        HideSlotNumber();
        _name.SceneObject.Active = true;
        _name.Localize(nameKey, new SlotNumber(number).Name);
    }

    public void HideSlotNumber() => _slotIndexText.Value = "";

    public override void SetEquipped(bool isSlot)
    {
    }

    /// <summary>
    /// Going back to None makes the next real state differ from the remembered one; otherwise
    /// SetView would return early and the look would stay at 0.
    /// </summary>
    public override void Clear()
    {
        base.Clear();
        (_state, _selectionState) = (EmptySlotState.None, EmptySlotSelectionState.Default);
        // Written directly, since SetView draws nothing for None.
        _style.ApplyStyle(0);
        _slotContentTypeStyle.ApplyStyle(0);
        _notification.Active = _glare.Active = false;
        _button.SceneObject.Active = true;
        _name.SceneObject.Active = false;
        _slotIndexText.Value = "";
        _button.SceneObject.Name = "Button";
        _button.Clicked.RemoveAllListeners();
    }
}
