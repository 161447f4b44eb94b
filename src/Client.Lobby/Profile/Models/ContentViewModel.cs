using Session.Models;

namespace Client.Lobby;

public enum ContentState : byte
{
    Unknown = 0,
    Locked = 1,
    Unlocked = 2,

    /// <summary>There is no further level.</summary>
    MaxProgression = 3,
    LevelUp = 4,

    /// <summary>The next level is the first of a new rank.</summary>
    RankUp = 5,
}

/// <summary>Something that fills a cell of the creature room's grid.</summary>
public interface IInventoryWidgetData
{
    void FillInventory(IInventoryPanel panel);
}

/// <summary>Something that can be made of shards.</summary>
public interface ICraftWidgetData
{
    void FillCraftPanel(ICraftPanel panel);
}

/// <summary>
/// Something that a player can own, with all that he can do with it. The tasks never fail; the answers say what became of it.
/// </summary>
public interface IInventoryContentViewModel : IInventoryWidgetData, ICraftWidgetData
{
    Task<MetaResponse> InstallAsync(IMetaData metaData, SlotId slotId);

    Task<MetaResponse> UninstallAsync(IMetaData metaData, SlotId slotId);

    /// <param name="metaData">Who buys.</param>
    /// <param name="autoEquipSlotId">Where it is put at once.</param>
    /// <param name="rewards">Shows what was bought.</param>
    Task<MetaResponse> BuyAsync(IMetaData metaData, SlotId? autoEquipSlotId, IRewardContainer? rewards);

    /// <param name="metaData">Who pays.</param>
    /// <param name="analyticsEvent">Links the upgrade with the exchange of money that made it possible.</param>
    /// <param name="rewards">Shows what the new level brings.</param>
    Task<MetaResponse> UpgradeAsync(IMetaData metaData, string? analyticsEvent, IRewardContainer? rewards);
}

/// <summary>
/// A creature, detail or ability as the lobby shows it. It follows the player: each new snapshot of him refreshes it in place.
/// </summary>
public abstract class ContentViewModel : IInventoryContentViewModel
{
    public ContentId Id { get; protected set; }

    /// <summary>Its place among what is for sale; 0 for what the player owns.</summary>
    public int StoreOrder { get; protected set; }

    public int Power { get; protected set; }

    /// <summary>Its record in the content database.</summary>
    public int DbId { get; protected set; }

    /// <summary>The record of the creature that it belongs to.</summary>
    public int TharnDbId { get; protected set; }

    public int Level { get; protected set; }

    /// <summary>Null for what is not in use.</summary>
    public SlotId? EquippedSlot { get; protected set; }

    public PriceData? UpgradePrice { get; protected set; }

    public PriceData? UpgradeShardsPrice { get; protected set; }

    public int ShardsOwnedAmount { get; protected set; }

    public ContentState State { get; protected set; }

    public LockInfo Lock { get; protected set; }

    public bool IsEquipped => EquippedSlot is not null;

    /// <summary>What a creature for sale carries from the beginning counts as bought.</summary>
    public bool IsBought => Id.ItemId != 0 || IsEquipped;

    public bool CanPurchase => Lock is { LockReason: LockReason.LockedByPurchase, UnlockPrice.IsAffordable: true };

    public bool CanPurchaseWithMoney => CanPurchase && Lock.UnlockPrice is { CurrencyType: CurrencyType.Soft or CurrencyType.Hard };

    public bool CanCraftWithShards => CanPurchase && Lock.UnlockPrice is { CurrencyType: CurrencyType.Shard };

    public bool CanLevelUpWithMoney =>
        HasNextLevel && UpgradePrice is null or { IsAffordable: true, CurrencyType: CurrencyType.Soft or CurrencyType.Hard };

    public bool CanLevelUpWithShards =>
        HasNextLevel && UpgradeShardsPrice is null or { IsAffordable: true, CurrencyType: CurrencyType.Shard };

    public bool CanLevelUp => CanLevelUpWithMoney && CanLevelUpWithShards;

    public abstract bool CanBeUnequipped { get; }

    /// <summary>What statistics call its button.</summary>
    public abstract string ButtonTapId { get; }

    private bool HasNextLevel => State is ContentState.LevelUp or ContentState.RankUp;

    public virtual bool CanEquip(SlotId slotId) => State != ContentState.Locked && !IsEquipped;

    public abstract void FillInventory(IInventoryPanel panel);

    public abstract void FillCraftPanel(ICraftPanel panel);

    public abstract Task<MetaResponse> InstallAsync(IMetaData metaData, SlotId slotId);

    public abstract Task<MetaResponse> UninstallAsync(IMetaData metaData, SlotId slotId);

    public abstract Task<MetaResponse> BuyAsync(IMetaData metaData, SlotId? autoEquipSlotId, IRewardContainer? rewards);

    public abstract Task<MetaResponse> UpgradeAsync(IMetaData metaData, string? analyticsEvent, IRewardContainer? rewards);
}
