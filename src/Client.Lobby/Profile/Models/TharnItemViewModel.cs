using Tharn.Meta;

namespace Client.Lobby;

using Tharn = global::Tharn.Meta.Tharn;

/// <summary>A creature of the player's.</summary>
public sealed class TharnItemViewModel : TharnViewModel
{
    public Tharn Item { get; private set; } = null!;

    internal void Update(TharnPlayerSnapshot player, Tharn tharn, FreeDetails freeDetails, int ownedCount, SlotId? equippedSlot)
    {
        Item = tharn;
        EquippedSlot = equippedSlot;
        var source = new OwnedEquipment(player, tharn, freeDetails);
        ShardsOwnedAmount = player.Wallet[tharn.ShardsKind];
        Stats = TharnStatsData.Create(tharn, tharn.Balance);
        NextLevelStats = TharnStatsData.Create(tharn, tharn.GetBalanceForLevel(source.NextLevel));
        SetUpgrade(player.Wallet);
        Update(source, tharn.Blueprint, ownedCount, tharn.FullPower, tharn.GetPowerByLevel(source.NextLevel));
    }

    private void SetUpgrade(TharnWallet wallet)
    {
        (UpgradePrice, UpgradeShardsPrice) = (null, null);
        State = Item.MaxLevelInProgression ? ContentState.MaxProgression : Item.MaxLevelInRank ? ContentState.RankUp : ContentState.LevelUp;
        if (State == ContentState.MaxProgression) return;
        if (PriceData.FromMoney(wallet, Item.GetUpgradeCurrencyPrice()) is { } price)
        {
            var full = Item.GetFullUpgradeCurrencyPrice().Value.Amount;
            UpgradePrice = price with { PaidByBattles = Math.Max(0, full - price.Price) };
        }

        if (Item.GetUpgradeCurrencyShardsPrice().TryGetValue(out var shards))
            UpgradeShardsPrice = PriceData.FromShards(wallet, shards.Amount, shards.Currency, Item.ShardsRarity);
    }
}
