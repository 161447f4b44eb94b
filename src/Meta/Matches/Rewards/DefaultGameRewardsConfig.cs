/*
 * Builds a full set of match rewards from flat catalog settings, with a default for each amount
 * that isn't set. CreateFrom reads the two indexed lists as validated values, unwraps them inside
 * Protected.Result and fills the rest through its local functions Best and Reward. No rating is
 * read here, so these rewards leave a player's rating as it was.
 */
namespace Tharn.Meta;

/// <summary>The rewards that the catalog's settings name for matches without a league.</summary>
public sealed record DefaultGameRewardsConfig : GameRewardsConfig
{
    /// <summary>
    /// Hands an already built set to the base record's copy constructor, so the members needn't be
    /// listed again.
    /// </summary>
    private DefaultGameRewardsConfig(GameRewardsConfig rewards) : base(rewards)
    {
    }

    public static Validated<DefaultGameRewardsConfig> CreateFrom(ICatalog catalog)
    {
        var settings = catalog.Settings;
        var byResult = ByIndex("game_result");
        var byPlace = ByIndex("place_in_team");
        return Protected.Result(protector => new DefaultGameRewardsConfig(new GameRewardsConfig(
            protector.Strip(byResult),
            protector.Strip(byPlace),
            TopKillStreak: Best("kill_streak_barrier", 4, "top_kill_streak", 100, 10),
            TopKillsCount: Best("top_kills_count_barrier", 1, "top_kills_count", 100),
            TopDamage: Best("top_damage_count_barrier", 1, "top_damage", 100),
            TopTowersDestroyer: Best("top_towers_destroyer_count_barrier", 1, "top_towers_destroyer", 100),
            TopTowersDamage: Best("top_towers_damage_count_barrier", 1, "top_towers_damage", 100),
            TopTowersCaptured: Best("top_towers_captured_count_barrier", 1, "top_towers_captured", 100),
            TopAssists: Best("top_assists_count_barrier", 1, "top_assists", 50),
            TopTokens: Best("top_tokens_count_barrier", 1, "top_tokens", 50),
            LeastDeath: Reward("least_death", 50),
            Mvp: Reward("mvp", 100, 10))));

        Validated<GameRewardByIndex> ByIndex(string what) => Validated.From(
            Amounts($"reward_soft_{what}"), Amounts($"reward_hard_{what}"), Amounts($"reward_gacha_key_{what}"), (soft, hard, gachaKey) =>
            {
                // The empty last list is the rating, which thus falls back to the 0 of
                // GameReward.Zero. One object serves win, loss and draw, so an index pays the same
                // whatever the result.
                var rewards = new GameRewardByIndex.GameResultRewards(soft, hard, gachaKey, []);
                return GameRewardByIndex.CreateFrom(GameReward.Zero, rewards, rewards, rewards);
            });

        Validated<int[]> Amounts(BundlePath path) => ValidationUtils.GetArrayOfInt(settings, path, Settings.ErrorLocation, []);

        // By default a kill streak of 4 overcomes its barrier and pays 100 soft and 10 hard, while
        // a streak of 3 pays nothing.
        GameRewardWithBarrier Best(BundlePath barrier, int defaultBarrier, string what, int soft, int hard = 0) =>
            new(settings.GetInt(barrier, defaultBarrier), Reward(what, soft, hard));

        // The leading 0 is the rating; the constructor takes it before the three amounts of money.
        GameReward Reward(string what, int soft, int hard = 0) => new(
            0,
            settings.GetInt($"{what}_reward_soft", soft),
            settings.GetInt($"{what}_reward_hard", hard),
            settings.GetInt($"{what}_reward_gacha_key", 0));
    }
}
