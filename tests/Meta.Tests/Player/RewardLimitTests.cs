/*
 * Checks two bounds on what a player earns: a daily limit that stops further rewards once reached,
 * and a currency's own cap that cuts a single grant.
 */
namespace Tharn.Meta.Tests;

public class RewardLimitTests
{
    private static readonly TestCatalog Content = new TestCatalog()
        .Set("reward_limit/soft_limit", 100).Set("reward_limit/hard_limit", 0).Set("reward_limit/reset_limit_delay", "20h");

    [Fact]
    public void WhoHasReachedALimitEarnsNoMoreOfThat()
    {
        var limit = new TestPlayer(Content).Live.RewardLimit;
        Assert.False(limit.IsLimitReached(TharnCurrency.Soft));
        // The limit is looked at before a grant and doesn't cut it: 90 is below 100, so the next
        // 50 are counted in full and make 140.
        limit.GrantWithLimit(90, TharnCurrency.Soft, CurrencySource.Free);
        limit.GrantWithLimit(50, TharnCurrency.Soft, CurrencySource.Free);
        Assert.Equal([new TharnRewardLimit.FarmedRewardLimit(TharnCurrency.Soft, 140, 100)], limit.GetDailyFarmedResult());

        var achievement = new Achievement(AchievementType.Mvp, 1, new GameReward(7, 20, 5, 0));
        limit.TryClampRewardByLimit([achievement]);
        // The 20 soft are clamped to 0, while the 5 hard stay, since a limit of 0 doesn't restrict
        // hard. Rating and main currency remain untouched.
        Assert.Equal([new Money(TharnCurrency.Hard, 5)], achievement.Reward.Money.Where(money => money.Amount > 0));
        Assert.Equal((7, TharnCurrency.Soft), (achievement.Reward.RatingImpact.Value, achievement.MainRewardCurrency));

        limit.ClearDailyFarmed();
        Assert.False(limit.IsLimitReached(TharnCurrency.Soft));
    }

    /// <summary>Refused, it would take the whole result of a match with it.</summary>
    [Fact]
    public void ARewardFillsUpToWhatItsCurrencyTakesAtOnce()
    {
        var player = new TestPlayer(new TestCatalog().Limit("soft", 100));
        var given = player.Live.RewardLimit.GrantWithLimit(101, TharnCurrency.Soft, CurrencySource.Free);
        Assert.Equal(100, given.Amount);
        Assert.Equal(100, player["soft"]);
    }
}
