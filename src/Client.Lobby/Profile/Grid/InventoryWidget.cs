using Client.Texts;
using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>All that could stand in a slot, in a grid that scrolls: first what the player has, then what is for sale.</summary>
public sealed class InventoryWidget : Component
{
    private readonly List<EntitySlotWidget> _items = new(50);

    public int ColumnCount = 3;

    /// <summary>Of what is for sale.</summary>
    public int MinRowCount = 4;

    public SceneObject StoreHeader = null!;
    public SceneObject TabsRoot = null!;

    [Authored]
    private Transform _store = null!;

    [Authored]
    private Transform _bag = null!;

    [Authored]
    private SlidingPanel _panel = null!;

    [Authored]
    private InventoryContentAnimation _contentAnimation = null!;

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _subHeader = null!;

    [Authored]
    private InventoryNavigationWidget _inventoryNavigation = null!;

    public void Fill(IReadOnlyList<EntitySlotWidget> cells)
    {
        _items.Clear();
        foreach (var cell in cells)
        {
            cell.Transform.SetParent(cell.IsBought ? _bag : _store, false);
            cell.Transform.SetAsLastSibling();
            cell.SetSelectionState(EmptySlotSelectionState.Default);
            _items.Add(cell);
        }

        _inventoryNavigation.Initialize();
    }

    public void Select(EntitySlotWidget selected)
    {
        foreach (var cell in _items)
        {
            cell.SetSelectionState(
                cell is EmptySlotWidget ? EmptySlotSelectionState.Default
                : cell == selected ? EmptySlotSelectionState.Selected
                : EmptySlotSelectionState.Deselected);
        }

        _inventoryNavigation.Reveal(selected.Rect!);
    }

    /// <param name="slot">Of the team.</param>
    /// <param name="size">Of the creatures that it takes; null for all.</param>
    public void SetTharnHeaders(SlotNumber slot, TharnSize? size)
    {
        _header.Localize(LocalizationKeys.DropteamSlot, slot.Name);
        if (size is not TharnSize.XL)
        {
            _subHeader.Localize(size switch
            {
                null => "inventory.any",
                TharnSize.S => "inventory.small",
                TharnSize.M => "inventory.medium",
                _ => "inventory.giant"
            });
        }
    }

    /// <param name="slot">Of the creature.</param>
    /// <param name="tharnNameKey">Whose abilities they are.</param>
    /// <param name="isNative">The slot holds what it was born with.</param>
    public void SetAbilitiesHeaders(SlotNumber slot, string tharnNameKey, bool isNative)
    {
        _header.Localize(LocalizationKeys.AbilitySlot, slot.Name);
        _subHeader.LocalizeChosen(isNative ? "skill.name.innate" : "skill.name.common", "@" + tharnNameKey);
    }

    public void SetDetailHeaders(string headerKey, string subHeaderKey)
    {
        _header.Localize(headerKey);
        _subHeader.Localize(subHeaderKey);
    }

    /// <summary>Takes the place of the row of slots as well.</summary>
    public void SetFullSize(bool isBigger) => _contentAnimation.SetFullSize(isBigger);

    /// <param name="isTypeChanged">Then the whole grid changes, not only what is in it.</param>
    /// <param name="isFilterChanged">Other things are shown.</param>
    /// <param name="isLeftToRight">Which way the player went.</param>
    public void PlayContentChange(bool isTypeChanged, bool isFilterChanged, bool isLeftToRight)
    {
        if (!isTypeChanged) _contentAnimation.Swipe(isLeftToRight ? 1 : -1, isFilterChanged);
    }

    /// <summary>The grid gives way to a question.</summary>
    public void SetConfirmation(bool active) => _panel.SetShown(!active);

    public void ChangeContent() => _panel.Show();

    public void Clear()
    {
        _items.Clear();
        _inventoryNavigation.Clear();
    }
}
