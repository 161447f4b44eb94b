using Nexarch.Domain.Model;
using Tharn.Meta;

namespace Client.Lobby;

using Tharn = global::Tharn.Meta.Tharn;

public enum LockReason : byte
{
    Unlocked = 0,
    Locked = 1,
    LockedByPurchase = 2,
    LockedByPlayerLevel = 3,
    LockedByTharnLevel = 4,
    LockedBySlotNumber = 5,
    LockedByTharnPurchase = 6,
    InDevelopment = 7,
    LockedByItemLevel = 8,
}

/// <summary>Why an item or slot can't be used yet, and what it takes. That stands here also once it was met.</summary>
public record struct LockInfo(LockReason LockReason)
{
    /// <summary>The team slot that has to be opened first.</summary>
    public int RequiredSlotNumber { get; set; }

    /// <summary>0 for none.</summary>
    public int RequiredPlayerLevel { get; set; }

    /// <summary>0 for none.</summary>
    public int RequiredTharnLevel { get; set; }

    /// <summary>What unlocks or buys it. Of two prices it is the one that this player pays.</summary>
    public PriceData? UnlockPrice { get; set; }

    /// <summary>The other of two prices.</summary>
    public PriceData? OtherPrice { get; set; }

    public readonly bool IsLocked => LockReason != LockReason.Unlocked;

    public readonly bool IsUnLocked => LockReason == LockReason.Unlocked;

    /// <summary>A place in the team that the player does not have yet: first comes his level, then the place before it.</summary>
    /// <param name="slot">Null for one that the catalog does not know.</param>
    public static LockInfo OfUnavailableSlot(TharnPlayerSnapshot player, int slotNumber, DropTeamSlotDescription? slot)
    {
        var info = Require(player, slot?.UnlockStrategies ?? [], null, Rarity.Common);
        return info with
        {
            LockReason = player.Level < info.RequiredPlayerLevel ? LockReason.LockedByPlayerLevel : LockReason.LockedBySlotNumber,
            RequiredSlotNumber = slotNumber - 1,
        };
    }

    /// <summary>A creature that the player does not have: it always waits for something.</summary>
    public static LockInfo OfTharn(TharnPlayerSnapshot player, TharnBlueprint blueprint)
    {
        if (blueprint.IsBuyLockedBySlotNumber(player.DropTeam))
            return new(LockReason.LockedBySlotNumber) { RequiredSlotNumber = blueprint.RequiredSlot.Value };
        var level = player.Resolve(blueprint.RequiredPlayerLevel);
        return player.Level < level
            ? new(LockReason.LockedByPlayerLevel) { RequiredPlayerLevel = level }
            : new LockInfo(LockReason.LockedByPurchase) { RequiredPlayerLevel = level }.WithPrices(
                blueprint.ShardPrice.TryGetValue(out var shards)
                    ? PriceData.FromShards(player.Wallet, shards.Amount, shards.Currency, blueprint.ShardRarity)
                    : null,
                player.Resolve(blueprint.Price));
    }

    /// <summary>A place in the team that the player has, open or not.</summary>
    public static LockInfo OfDropTeamSlot(TharnPlayerSnapshot player, LockComponent<DropTeamSlot> slotLock)
    {
        var info = Require(player, slotLock.UnlockStrategies, null, Rarity.Common);
        return info with
        {
            LockReason = slotLock.IsUnlocked ? LockReason.Unlocked
                : player.Level < info.RequiredPlayerLevel ? LockReason.LockedByPlayerLevel
                : info.UnlockPrice is null ? LockReason.Unlocked
                : LockReason.LockedByPurchase,
        };
    }

    public static LockInfo OfAbilitySlot(TharnPlayerSnapshot player, Tharn tharn, AbilitySlot slot) =>
        slot.Description.ComingSoon
            ? new(LockReason.InDevelopment)
            : Require(player, slot.Lock.UnlockStrategies, tharn.ShardsKind, tharn.ShardsRarity)
                .CompareLevels(slot.Lock.IsUnlocked, player.Level, tharn.Level);

    /// <summary>A slot of a creature that the player does not have.</summary>
    public static LockInfo OfAbilitySlot(TharnPlayerSnapshot player, TharnBlueprint blueprint, AbilitySlotDescription slot) =>
        slot.ComingSoon
            ? new(LockReason.InDevelopment)
            : Require(player, slot.UnlockStrategies, blueprint.ShardCurrency, blueprint.ShardRarity)
                .CompareLevels(false, player.Level, blueprint.InitialLevel);

    /// <summary>What a creature could carry that the player does not have.</summary>
    public static LockInfo OfOfferedItem(bool isEquipped) => new(isEquipped ? LockReason.Unlocked : LockReason.LockedByTharnPurchase);

    public static LockInfo OfAbility(TharnPlayerSnapshot player, Tharn tharn, Ability ability, bool isEquipped) =>
        isEquipped
            ? default
            : Require(player, ability.Lock.UnlockStrategies, tharn.ShardsKind, tharn.ShardsRarity)
                .CompareLevels(ability.Lock.IsUnlocked, player.Level, tharn.Level)
                .AskForPurchase(ability.Lock.IsUnlocked || ability.Id.IsExists);

    /// <param name="itemId">0 for a detail that the player does not have.</param>
    public static LockInfo OfDetail(TharnPlayerSnapshot player, Tharn tharn, IDetailBlueprint detail, int itemId, bool isEquipped)
    {
        if (isEquipped) return default;
        var info = new LockInfo(LockReason.Unlocked).WithPrices(
            detail.ShardPrice.TryGetValue(out var shards)
                ? PriceData.FromShards(player.Wallet, shards, tharn.ShardsKind, tharn.ShardsRarity)
                : null,
            player.Resolve(detail.Price));
        foreach (var strategy in detail.EquipStrategies)
        {
            if (strategy is PlayerLevelEquipStrategy { RequiredPlayerLevel: var level }) info.RequiredPlayerLevel = player.Resolve(level);
            if (strategy is TharnLevelEquipStrategy { RequiredTharnLevel: var tharnLevel }) info.RequiredTharnLevel = tharnLevel;
        }

        return info.CompareLevels(false, player.Level, tharn.Level).AskForPurchase(itemId != 0);
    }

    /// <summary>Collects what a lock asks for; of two conditions of one kind the later counts.</summary>
    private static LockInfo Require<T>(
        TharnPlayerSnapshot player, IEnumerable<IUnlockStrategy<T>> strategies, Currency? shardCurrency, Rarity shardRarity)
        where T : Entity<T>
    {
        var info = new LockInfo(LockReason.Unlocked);
        foreach (var strategy in strategies)
        {
            switch (strategy)
            {
                case PlayerLevelUnlockStrategy<T> level:
                    info.RequiredPlayerLevel = player.Resolve(level.RequiredPlayerLevel);
                    break;
                case TharnLevelUnlockStrategy<T> level:
                    info.RequiredTharnLevel = level.RequiredTharnLevel;
                    break;
                case ShardsUnlockStrategy<T> shards when shardCurrency is not null:
                    info.UnlockPrice = PriceData.FromShards(player.Wallet, shards.UnlockShardsCount, shardCurrency, shardRarity);
                    break;
                case PaymentUnlockStrategy<T> payment:
                    info.UnlockPrice = player.Resolve(payment.UnlockPrice);
                    break;
            }
        }

        return info;
    }

    private readonly LockInfo CompareLevels(bool isUnlocked, int playerLevel, int tharnLevel) => this with
    {
        LockReason = isUnlocked ? LockReason.Unlocked
            : playerLevel < RequiredPlayerLevel ? LockReason.LockedByPlayerLevel
            : tharnLevel < RequiredTharnLevel ? LockReason.LockedByTharnLevel
            : LockReason.Unlocked,
    };

    /// <summary>
    /// Who has the shards pays with them. Everybody else pays money, so bad luck blocks nobody, and the price that one saves for stays the
    /// same however much is spent meanwhile.
    /// </summary>
    private readonly LockInfo WithPrices(PriceData? shards, PriceData? money)
    {
        var paysMoney = money is not null && shards is not { IsAffordable: true };
        return this with { UnlockPrice = paysMoney ? money : shards, OtherPrice = paysMoney ? shards : money };
    }

    private readonly LockInfo AskForPurchase(bool isOwned) =>
        IsUnLocked && !isOwned && UnlockPrice is not null ? this with { LockReason = LockReason.LockedByPurchase } : this;
}
