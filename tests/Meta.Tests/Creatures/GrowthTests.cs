namespace Tharn.Meta.Tests;

public sealed class GrowthTests
{
    /// <summary>Level 1 wants 100 experience, all of which costs 50 soft; the last level of the grade costs 70 soft.</summary>
    [Fact]
    public void ExperienceAndMoneyRaiseACreature()
    {
        var player = new TestPlayer(new TestCatalog(), ("soft", 150));
        var alpha = player.Grant("alpha_showcase");
        Assert.Equal((1, 100, 50), (alpha.Level, alpha.ExpToNextLevel, alpha.GetUpgradeCurrencyPrice().Value.Amount));

        Assert.Equal(75, alpha.AddExp(75, player));
        Assert.Equal((12, 0.75f), (alpha.GetUpgradePrice().Value.Soft, alpha.Progress));

        player.Told.Clear();
        alpha.Upgrade(player.Live.Wallet, player);
        Assert.Equal((2, 0, 138), (alpha.Level, alpha.Exp, player["soft"]));
        Assert.Equal(["-12 soft", "+25 exp", "-100 exp"], player.Told);

        Assert.True(alpha.MaxLevelInRank);
        Assert.Equal(0, alpha.AddExp(10, player));
        alpha.Upgrade(player.Live.Wallet, player);
        Assert.Equal((3, 2, 68), (alpha.Level, alpha.Grade, player["soft"]));
        Assert.True(alpha.MaxLevelInProgression);
    }

    [Fact]
    public void CompleteExperienceLeavesNothingToPayAndIsNeverExceeded()
    {
        var player = new TestPlayer(new TestCatalog());
        var alpha = player.Grant("alpha_showcase");
        Assert.Equal(100, alpha.AddExp(500, player));
        Assert.Equal(0, alpha.AddExp(500, player));
        Assert.Equal(0, alpha.GetUpgradeCurrencyPrice().Value.Amount);
        alpha.Upgrade(player.Live.Wallet, player);
        Assert.Equal(2, alpha.Level);
    }

    /// <summary>A price in several currencies of which one is missing, and a last level that still has a price.</summary>
    [Theory]
    [InlineData(2, 70, 4, "Not enought funds: 5 alpha_showcase_shard require but 4 was found.")]
    [InlineData(2, 69, 5, "Not enought funds: 70 soft require but 69 was found.")]
    [InlineData(3, 70, 5, "Balance entry of TharnBalance for level 4 is not defined.")]
    public void ARefusedUpgradeTakesNothing(int level, int soft, int shards, string message)
    {
        var catalog = new TestCatalog();
        foreach (var item in new[] { "alpha_2", "alpha_3" })
            catalog.With(item, ("upgrade/shards_price_fixed", 5), ("upgrade/shard_currency", "alpha_showcase_shard"));

        var player = new TestPlayer(catalog, ("soft", soft), ("alpha_showcase_shard", shards));
        var alpha = player.Grant("alpha_showcase", level);
        Assert.Equal(message, Assert.ThrowsAny<Exception>(() => alpha.Upgrade(player.Live.Wallet, player)).Message);
        Assert.Equal((level, soft, shards), (alpha.Level, player["soft"], player["alpha_showcase_shard"]));
    }

    /// <summary>(0.2 of the native ability + 0.5 of the creature + 1) times the level.</summary>
    [Fact]
    public void PowerAndGearScoreFollowTheLevel()
    {
        var player = new TestPlayer(new TestCatalog());
        var alpha = player.Grant("alpha_showcase", 2);
        Assert.Equal(3.4, TharnGearScore.From(alpha).Calculate(), 6);
        Assert.Equal(210, alpha.FullPower.FullPower);

        var detail = player.Live.Inventory.GrantWeaponDetail(player.Catalog.WeaponDetails.Get(ItemBlueprintId.ValueOf("alpha_weapon_2")));
        detail.InstallTo(alpha);
        Assert.Equal(new TharnFullPower(300, 0, 15, 10), alpha.GetPowerByLevel(3));
        Assert.Equal(detail.Id, alpha.WeaponSlots[1].Detail.Id);
        Assert.False(alpha.WeaponSlots[0].IsDetailInstalled);
        Assert.StartsWith(
            "Detail doesn't belong to tharn",
            Assert.Throws<TharnException>(() => detail.InstallTo(player.Grant("beta_showcase"))).Message);
    }
}
