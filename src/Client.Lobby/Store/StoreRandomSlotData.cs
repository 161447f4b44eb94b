using Client.Screens;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>One place of the random shop.</summary>
public sealed class StoreRandomSlotData(int slotIndex)
{
    public int SlotIndex => slotIndex;

    /// <summary>There is something in it.</summary>
    public bool IsAvailable { get; private set; }

    /// <summary>As the shop counts.</summary>
    public int SlotNumber { get; private set; }

    public Rarity RewardRarity { get; private set; }

    public BaseRewardContent? Reward { get; private set; }

    public bool IsPurchased { get; private set; }

    public PriceData? Price { get; private set; }

    /// <summary>In percent; the price has it in already.</summary>
    public int PriceDiscount { get; private set; }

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
