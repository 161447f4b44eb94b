/*
 * Shows one item in a cell whose look follows from whether the player owns it and, if not, from
 * what locks it. ProfileCells takes the cell and attaches the icon; the caller then picks the
 * owned or the locked path, and both end in Show, which sets the look and the rarity together.
 * Along the way the button is named for the statistics, and two flags are kept for callers:
 * whether the item is worn, and whether it can be inserted or bought with money. Selection, marks
 * and the name are set separately and do not change the look.
 */
using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A module or an ability in a cell: the player's own, for sale, or not to be had yet.</summary>
public sealed class ItemContainerWidget : EntitySlotWidget
{
    /// <summary>
    /// The numbers are handed to the style component as they are, so they have to match its styles.
    /// </summary>
    private enum Look
    {
        ForSale = 0,
        LockedByTharnLevel = 1,
        LockedByTharnPurchase = 2,
        Owned = 3,
        LockedByPlayerLevel = 4,
        ForShards = 5,
    }

    /// <summary>By so much a name raises the icon, and makes it smaller: the mark of a worn item lies beside it.</summary>
    private const float IconLift = 17, IconScale = 0.85f;

    /// <summary>Under it is the icon.</summary>
    [Authored]
    private RectTransform _contentAnchor = null!;

    /// <summary>Between the icon and what lies at the foot.</summary>
    [Authored]
    private Text _name = null!;

    [Authored]
    private StateStyleComponent _style = null!;

    [Authored]
    private StateStyleComponent _rarityStyle = null!;

    /// <summary>Affordable in amber, in scutes, not affordable.</summary>
    [Authored]
    private BaseStyleComponent _priceStyle = null!;

    /// <summary>Behind any price; 1 for one that can't be paid.</summary>
    [Authored]
    private BaseStyleComponent _priceField = null!;

    [Authored]
    private Text _levelRequired = null!;

    [Authored]
    private Text _playerLevelRequired = null!;

    [Authored]
    private SceneObject _selectedMarker = null!;

    [Authored]
    private SceneObject? _deselectedMarker;

    [Authored]
    private SceneObject _isEquippedCurrentSlotMarker = null!;

    [Authored]
    private SceneObject _isEquippedOtherSlotMarker = null!;

    [Authored]
    private Text _priceText = null!;

    /// <summary>By the currency's name.</summary>
    [Authored]
    private BaseStyleComponent _currency = null!;

    [Authored]
    private SceneObject _glareMask = null!;

    [Authored]
    private SceneObject _notification = null!;

    [Authored]
    private ProfileEntityEquipAnimation _profileEntityEquipAnimation = null!;

    [Authored]
    private Text _shardText = null!;

    /// <summary>1 for too few.</summary>
    [Authored]
    private BaseStyleComponent _shardTextStyle = null!;

    /// <summary>
    /// True for an item worn in any slot, not just the current one. Changed only together with the
    /// two markers.
    /// </summary>
    public bool IsEquipped { get; private set; }

    /// <summary>
    /// True for an owned item and for one whose price in money is affordable. A price in shards
    /// leaves it false even when the player has enough.
    /// </summary>
    public bool CanInsertOrCanBuyWithMoney { get; private set; }

    /// <summary>Fills the cell with an icon.</summary>
    public void AttachContent(PoolObject icon)
    {
        // The icon takes its place from the anchor, not from where it stood before.
        icon.Transform.SetParent(_contentAnchor, false);
        // Anchors from zero to one with no extra size stretch the icon over the whole parent,
        // whatever its own size was.
        var rect = icon.RectTransform;
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition) = (Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
    }

    /// <summary>Beside others of its kind a cell says which one it holds.</summary>
    /// <param name="key">Null for a cell that stands alone.</param>
    public void SetName(string? key)
    {
        // With a name the icon moves up by 17 and shrinks to 0.85 to make room; with null it
        // returns to the middle at full size, which Clear relies on.
        _name.SceneObject.Active = key is not null;
        _contentAnchor.AnchoredPosition = new Vector2(0, key is null ? 0 : IconLift);
        _contentAnchor.LocalScale = new Vector3(key is null ? 1 : IconScale);
        if (key is not null) _name.Localize(key);
    }

    public void SetOwnedState(Rarity rarity, IsEquippedType equipped)
    {
        Show(Look.Owned, rarity);
        SetIsEquippedType(equipped);
        CanInsertOrCanBuyWithMoney = true;
    }

    /// <summary>
    /// The current slot's index decides which marker is lit: an item in slot index 2 gets the
    /// current mark when 2 is passed, and the other mark for any different index.
    /// </summary>
    public void SetOwnedContent(EquipmentContentViewModel item, int currentSlotIndex)
    {
        SetOwnedState(item.Rarity, item.EquippedSlot.ComparedWith(currentSlotIndex));
        // The suffix says "equipped" for a thing worn in any slot, also when that is not the
        // current one.
        SelectionButton.SceneObject.Name = item.ButtonTapId + (item.IsEquipped ? "|equipped" : "|unlocked");
    }

    public void SetLockedContent(EquipmentContentViewModel item)
    {
        // Set before the switch, because the purchase case appends to it.
        SelectionButton.SceneObject.Name = item.ButtonTapId + "|locked";
        switch (item.Lock.LockReason)
        {
            case LockReason.LockedByPurchase when item.Lock.UnlockPrice is { } price:
                SetForSaleState(item.Rarity, price);
                // Extends the name written above, so that "|locked" becomes, for example,
                // "|lockedwithSoft".
                SelectionButton.SceneObject.Name += $"with{price.CurrencyType}";
                break;
            case LockReason.LockedByPlayerLevel:
                Show(Look.LockedByPlayerLevel, item.Rarity);
                _playerLevelRequired.Write(item.Lock.RequiredPlayerLevel);
                break;
            case LockReason.LockedByTharnLevel:
                Show(Look.LockedByTharnLevel, item.Rarity);
                _levelRequired.Localize(LocalizationKeys.Level, item.Lock.RequiredTharnLevel);
                break;
            case LockReason.LockedByTharnPurchase:
                Show(Look.LockedByTharnPurchase, item.Rarity);
                break;
        }
    }

    public override void SetSelectionState(EmptySlotSelectionState state)
    {
        // Default hides both markers, while Deselected lights the second one where the cell has
        // it.
        IsSelected = _selectedMarker.Active = state == EmptySlotSelectionState.Selected;
        if (_deselectedMarker is not null) _deselectedMarker.Active = state == EmptySlotSelectionState.Deselected;
    }

    public override void SetEquipped(bool isSlot) => _profileEntityEquipAnimation.OnEquip(isSlot);

    public override void SetNotifications(bool hasDot, bool hasGlare) => (_notification.Active, _glareMask.Active) = (hasDot, hasGlare);

    /// <summary>
    /// Undoes what the next item might not set itself: flags, worn markers, notifications and the
    /// raised icon. The look is left alone, as Show writes it for the next item. The icon is not
    /// detached here; ProfileCells returns it ahead of its cell.
    /// </summary>
    public override void Clear()
    {
        base.Clear();
        CanInsertOrCanBuyWithMoney = IsBought = false;
        SetIsEquippedType(IsEquippedType.NotEquipped);
        SetNotifications(false, false);
        SetName(null);
    }

    private void SetForSaleState(Rarity rarity, PriceData price)
    {
        // Stays false when the branch for shards returns early; only a price in money can raise it
        // below.
        CanInsertOrCanBuyWithMoney = false;
        // Comes before the branch because the field lies behind prices in shards and in money
        // alike.
        _priceField.ApplyStyle(price.IsAffordable ? 0 : 1);
        if (price.CurrencyType == CurrencyType.Shard)
        {
            Show(Look.ForShards, rarity);
            _shardText.Value = price.ToProgress();
            _shardTextStyle.ApplyStyle(price.IsAffordable ? 0 : 1);
            return;
        }

        Show(Look.ForSale, rarity);
        _priceText.WriteAmount(price.Price);
        _currency.ApplyStyle(price.Currency.Name);
        // Too high a price is 2 whatever the currency. Otherwise Soft gives 1 and Hard gives 0, so
        // the currency is checked only for prices that can be paid.
        if (!price.IsAffordable) _priceStyle.ApplyStyle(2);
        else if (price.CurrencyType is CurrencyType.Soft or CurrencyType.Hard)
            _priceStyle.ApplyStyle(price.CurrencyType == CurrencyType.Soft ? 1 : 0);
        else Log.Error("Currency type is not supported: " + price.CurrencyType);
        CanInsertOrCanBuyWithMoney = price.IsAffordable;
    }

    /// <summary>
    /// Lights one marker at most, and neither for an item that is not worn.
    /// </summary>
    private void SetIsEquippedType(IsEquippedType type)
    {
        _isEquippedCurrentSlotMarker.Active = type == IsEquippedType.EquippedCurrentSlot;
        _isEquippedOtherSlotMarker.Active = type == IsEquippedType.EquippedOtherSlot;
        IsEquipped = type != IsEquippedType.NotEquipped;
    }

    private void Show(Look look, Rarity rarity)
    {
        _style.ApplyStyle((int)look);
        _rarityStyle.ApplyStyle((int)rarity);
    }
}
