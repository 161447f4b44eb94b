using Client.Screens;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>One place of the random shop.</summary>
public sealed class StoreRandomSlotData(int slotIndex)
{
    public int SlotIndex => slotIndex;

    /// <summary>There is something in it.</summary>
    public bool IsAvailable { get; internal set; }

    /// <summary>As the shop counts.</summary>
    public int SlotNumber { get; internal set; }

    public Rarity RewardRarity { get; internal set; }

    public BaseRewardContent? Reward { get; internal set; }

    public bool IsPurchased { get; internal set; }

    public PriceData? Price { get; internal set; }

    /// <summary>In percent; the price has it in already.</summary>
    public int PriceDiscount { get; internal set; }

    public void SetData(IMetaData metaData, RandomShopSlot slot)
    {
        (IsAvailable, SlotNumber, IsPurchased, PriceDiscount) = (true, slot.Number, slot.Purchased, slot.PriceDiscount);
        Price = PriceData.FromMoney(metaData.LatestPlayerSnapshot!.Wallet, slot.Price);
        Reward = RewardParser.CreateCurrencyWithShardReward(metaData, slot.Thing.Currency, slot.Thing.Amount);
        RewardRarity = Reward switch
        {
            CurrencyRewardContent currency => currency.Rarity,
            TharnShardRewardContent shard => shard.ShardRarity,
            _ => RewardRarity,
        };
    }

    public void Clear() => (IsAvailable, Price, Reward) = (false, null, null);
}
