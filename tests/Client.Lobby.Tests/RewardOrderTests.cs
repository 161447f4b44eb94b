using Client.Screens;


using Tharn.Meta;

namespace Client.Lobby.Tests;

public sealed class RewardOrderTests
{
    [Fact]
    public void TheBestIsShownFirst()
    {
        var (soft, hard) = (CurrencyRewardContent.Create(TharnCurrency.Soft, 100), CurrencyRewardContent.Create(TharnCurrency.Hard, 5));
        var (common, epic) = (new JokerRewardContent { Rarity = Rarity.Common }, new JokerRewardContent { Rarity = Rarity.Epic });
        var (premium, strands) = (new PremiumRewardContent(), new TharnShardRewardContent());
        var weapon = new WeaponDetailRewardContent { OwnerTharnDbId = 1 };
        var locked = new ArmorDetailRewardContent { OwnerTharnDbId = 9, Lock = new LockInfo(LockReason.LockedByPurchase) };
        List<BaseRewardContent> rewards = [soft, weapon, common, hard, locked, strands, premium, epic];
        rewards.Sort();
        Assert.Equal([epic, common, premium, strands, locked, weapon, hard, soft], rewards);
    }

    [Fact]
    public void OnlyTheSameThingIsAddedUp()
    {
        var scutes = CurrencyRewardContent.Create(TharnCurrency.Soft, 100);
        scutes.Merge(CurrencyRewardContent.Create(TharnCurrency.Soft, 20));
        scutes.Merge(CurrencyRewardContent.Create(TharnCurrency.Hard, 3));
        var range = CurrencyRangeRewardContent.Create(TharnCurrency.Soft, 5, 10);
        range.Merge(CurrencyRangeRewardContent.Create(TharnCurrency.Soft, 2, 7));
        Assert.Equal((120, 2, 10), (scutes.Value, range.MinValue, range.MaxValue));

        Assert.False(scutes.Equals(range));
        Assert.False(new JokerRewardContent { ItemId = 4 }.Equals(new JokerRewardContent { ItemId = 4 }));
        Assert.True(new TharnRewardContent
        {
            TharnMetaId = "ada",
            BlueprintId = "1"
        }.Equals(new TharnRewardContent { TharnMetaId = "ada", BlueprintId = "2" }));
    }
}
