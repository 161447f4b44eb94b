using Client.Screens;
using Nexarch.Domain.Model;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

using Tharn = global::Tharn.Meta.Tharn;

/// <summary>Turns what the backend gave into what is shown of it.</summary>
public static class RewardParser
{
    extension(TharnRewardContent)
    {
        public static TharnRewardContent Create(Tharn tharn, TharnBlueprint blueprint) => new()
        {
            TharnMetaId = blueprint.BalancePrefix.Value, TharnDbId = blueprint.TharnDbId, Level = tharn.Level, Power = tharn.FullPower.FullPower,
        };
    }

    public static BaseRewardContent? TharnBought(TharnBalancePrefix prefix, IMetaData metaData) =>
        metaData.Catalog.Tharns.Find(prefix).TryGetValue(out var blueprint)
            ? new TharnRewardContent { BlueprintId = blueprint.Id.Value, TharnMetaId = prefix.Value, TharnDbId = blueprint.TharnDbId, IsTharnBought = true }
            : null;

    public static TharnRewardContent CreateTharnReward(TharnBlueprint blueprint, bool isBuyUnlock) => new()
    {
        BlueprintId = blueprint.Id.Value, TharnMetaId = blueprint.BalancePrefix.Value, TharnDbId = blueprint.TharnDbId, IsBuyUnlock = isBuyUnlock,
    };

    public static BaseRewardContent? CreateWeaponDetailReward(TharnPlayerSnapshot player, int tharnItemId, string blueprintId, bool isBought, int itemId) =>
        new WeaponDetailRewardContent { BlueprintId = blueprintId, IsBought = isBought, ItemId = itemId };

    public static BaseRewardContent? CreateArmorDetailReward(TharnPlayerSnapshot player, int tharnItemId, string blueprintId, bool isBought, int itemId) =>
        new ArmorDetailRewardContent { BlueprintId = blueprintId, IsBought = isBought, ItemId = itemId };

    public static BaseRewardContent? CreateAbilityReward(TharnPlayerSnapshot player, int tharnItemId, string abilityType) =>
        new AbilityRewardContent { AbilityType = abilityType };

    public static BaseRewardContent CreateCurrencyWithShardReward(IMetaData metaData, Currency currency, int value) =>
        CurrencyRewardContent.Create(currency, value);
}
