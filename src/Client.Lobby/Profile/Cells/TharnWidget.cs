using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Common.Logger;

namespace Client.Lobby;

public enum IsEquippedType
{
    NotEquipped = 0,
    EquippedCurrentSlot = 1,
    EquippedOtherSlot = 2,
}

/// <summary>A creature in a cell: the player's own, for sale, or not to be had yet.</summary>
public sealed partial class TharnWidget : EntitySlotWidget
{
    private const int ForSale = 0;
    private const int LockedBySlot = 1;
    private const int Owned = 2;
    private const int LockedByPlayerLevel = 3;
    private const int ForShards = 4;

    private const float AtFoot = 5, AboveLock = 27;

    /// <summary>The face's scale where a price covers the cell's foot: its pivot lies so high that all of it moves above that.</summary>
    private const float AbovePrice = 0.74f;

    [Authored]
    private StateStyleComponent _lockStyle = null!;

    /// <summary>By rank.</summary>
    [Authored]
    private StateStyleComponent? _style;

    /// <summary>1 at the highest level.</summary>
    [Authored]
    private BaseStyleComponent _levelColor = null!;

    [Authored]
    private BaseStyleComponent? _rankStyle;

    [Authored]
    private Text? _rankText;

    /// <summary>Affordable in amber, in scutes, not affordable.</summary>
    [Authored]
    private BaseStyleComponent? _priceStyle;

    /// <summary>Behind any price; 1 for one that can't be paid.</summary>
    [Authored]
    private BaseStyleComponent? _priceField;

    /// <summary>By the currency's name.</summary>
    [Authored]
    private BaseStyleComponent? _currency;

    [Authored]
    private Image _portrait = null!;

    [Authored]
    private SceneObject? _glareMask;

    [Authored]
    private SceneObject _selectedMarker = null!;

    [Authored]
    private SceneObject? _deselectedMarker;

    [Authored]
    private SceneObject? _isEquippedCurrentSlotMarker;

    [Authored]
    private SceneObject? _isEquippedOtherSlotMarker;

    [Authored]
    private Text? _lockedBySlotText;

    [Authored]
    private Text? _lockedByPlayerLevel;

    [Authored]
    private Text? _priceText;

    [Authored]
    private Text _levelText = null!;

    [Authored]
    private RectTransform? _power;

    [Authored]
    private Text? _powerText;

    /// <summary>The creature can grow.</summary>
    [Authored]
    private SceneObject _expFullMarker = null!;

    /// <summary>On that sign.</summary>
    [Authored]
    private RenewEXPBarAnimation _expBarAnimation = null!;

    /// <summary>0 when it grows by a level, 1 by a rank.</summary>
    [Authored]
    private StateStyleComponent _growthStyle = null!;

    [Authored]
    private ProfileEntityEquipAnimation? _profileEntityEquipAnimation;

    [Authored]
    private SceneObject _notification = null!;

    [Authored]
    private Text? _shardText;

    /// <summary>1 for too few.</summary>
    [Authored]
    private BaseStyleComponent? _shardTextStyle;

    public bool IsEquipped { get; private set; }

    public bool CanInsertOrCanBuy { get; private set; }

    public void SetOwnedState(
        Sprite? portrait, TharnRank rank, int level, bool canGrow, bool isHighestLevel, bool isHighestOfRank,
        IsEquippedType equipped = IsEquippedType.NotEquipped,
        bool isLockedBySlot = false, bool isLockedByPlayerLevel = false)
    {
        Show(portrait, rank, isLockedBySlot ? LockedBySlot : isLockedByPlayerLevel ? LockedByPlayerLevel : Owned);
        _levelColor.ApplyStyle(isHighestLevel ? 1 : 0);
        _levelText.Localize(LocalizationKeys.Level, level);
        _expBarAnimation.GradeUp = isHighestOfRank;
        _expFullMarker.Active = canGrow;
        _growthStyle.ApplyStyle(isHighestOfRank ? 1 : 0);
        SetIsEquippedType(equipped);
        CanInsertOrCanBuy = true;
    }

    /// <summary>Where creatures are sorted by it, they show it.</summary>
    /// <param name="power">0 for a cell without.</param>
    /// <param name="hasLock">At the foot stands already what the creature waits for.</param>
    public void SetPower(int power, bool hasLock)
    {
        if (_power is null) return;
        _power.SceneObject.Active = power > 0;
        _power.AnchoredPosition = new Vector2(_power.AnchoredPosition.X, hasLock ? AboveLock : AtFoot);
        _powerText!.WriteAmount(power);
    }

    public void SetIsEquippedType(IsEquippedType type)
    {
        if (_isEquippedCurrentSlotMarker is not null) _isEquippedCurrentSlotMarker.Active = type == IsEquippedType.EquippedCurrentSlot;
        if (_isEquippedOtherSlotMarker is not null) _isEquippedOtherSlotMarker.Active = type == IsEquippedType.EquippedOtherSlot;
        IsEquipped = type != IsEquippedType.NotEquipped;
    }

    public void SetLockedBySlotState(Sprite? portrait, TharnRank rank, int requiredSlotNumber)
    {
        Show(portrait, rank, LockedBySlot);
        _lockedBySlotText.Localize(LocalizationKeys.DropteamSlot, new SlotNumber(requiredSlotNumber).Name);
        CanInsertOrCanBuy = false;
    }

    public void SetLockedByPlayerLevelState(Sprite? portrait, TharnRank rank, int level)
    {
        Show(portrait, rank, LockedByPlayerLevel);
        _lockedByPlayerLevel?.Write(level);
        CanInsertOrCanBuy = false;
    }

    public void SetForSaleState(Sprite? portrait, TharnRank rank, PriceData price)
    {
        CanInsertOrCanBuy = price.IsAffordable;
        _priceField?.ApplyStyle(price.IsAffordable ? 0 : 1);
        if (price.CurrencyType == CurrencyType.Shard)
        {
            Show(portrait, rank, ForShards);
            _shardText?.Value = price.ToProgress();
            _shardTextStyle?.ApplyStyle(price.IsAffordable ? 0 : 1);
            return;
        }

        Show(portrait, rank, ForSale);
        _priceText?.WriteAmount(price.Price);
        _currency?.ApplyStyle(price.Currency.Name);
        if (!price.IsAffordable) _priceStyle?.ApplyStyle(2);
        else if (price.CurrencyType is CurrencyType.Soft or CurrencyType.Hard)
            _priceStyle?.ApplyStyle(price.CurrencyType == CurrencyType.Soft ? 1 : 0);
        else Log.Error("Currency type is not supported: " + price.CurrencyType);
    }

    public override void SetSelectionState(EmptySlotSelectionState state)
    {
        IsSelected = _selectedMarker.Active = state == EmptySlotSelectionState.Selected;
        if (_deselectedMarker is not null) _deselectedMarker.Active = state == EmptySlotSelectionState.Deselected;
        if (IsSelected) Tutorial?.Hide();
    }

    public override void SetEquipped(bool isSlot) => _profileEntityEquipAnimation?.OnEquip(isSlot);

    public override void SetNotifications(bool hasDot, bool hasGlare)
    {
        _notification.Active = hasDot;
        if (_glareMask is not null) _glareMask.Active = hasGlare;
    }

    public override void Clear()
    {
        base.Clear();
        CanInsertOrCanBuy = IsBought = _expFullMarker.Active = false;
        SetIsEquippedType(IsEquippedType.NotEquipped);
        SetNotifications(false, false);
        SetPower(0, false);
    }

    private void Show(Sprite? portrait, TharnRank rank, int lockLook)
    {
        _portrait.Sprite = portrait;
        _portrait.Transform.LocalScale = new Vector3(lockLook is ForSale or ForShards ? AbovePrice : 1);
        _style?.ApplyStyle((int)rank);
        _rankStyle?.ApplyStyle((int)rank);
        _rankText?.Value = rank.ToString();
        _lockStyle.ApplyStyle(lockLook);
    }
}
