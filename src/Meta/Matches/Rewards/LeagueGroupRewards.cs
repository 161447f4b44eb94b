/*
 * Reads a league's rewards from the attributes of one catalog item, where each attribute's name is
 * a prefix joined with the kind of amount. CreateFrom is the entry: it takes lists for place and
 * result through GetIndexedReward, rewards with a threshold through GetRewardWithBarrier, and
 * plain ones through GetReward. Each of these returns a Validated, which CreateFrom unwraps inside
 * Protected.Result. Unlike the default rewards, these can also move the rating.
 */
namespace Tharn.Meta;

/// <summary>The rewards of a league, read from its catalog item.</summary>
public sealed class LeagueGroupRewards : IGameRewardsConfig
{
    public required GameRewardByIndex GameResultCondition { get; init; }

    public required GameRewardByIndex PlaceByKda { get; init; }

    public required GameRewardWithBarrier TopKillStreak { get; init; }

    public required GameRewardWithBarrier TopKillsCount { get; init; }

    public required GameRewardWithBarrier TopDamage { get; init; }

    public required GameRewardWithBarrier TopTowersDestroyer { get; init; }

    public required GameRewardWithBarrier TopTowersDamage { get; init; }

    public required GameRewardWithBarrier TopTowersCaptured { get; init; }

    public required GameRewardWithBarrier TopAssists { get; init; }

    public required GameRewardWithBarrier TopTokens { get; init; }

    public required GameReward LeastDeath { get; init; }

    public required GameReward Mvp { get; init; }

    /// <summary>
    /// The prefixes don't always match the property names: TopKillsCount reads "top_kills" and
    /// TopTowersDamage reads "top_tower_damage". Where the barrier defaults to 0, as for assists
    /// and kill streak, even a best of 0 overcomes it; a default of 1 asks for at least one.
    /// </summary>
    public static Validated<LeagueGroupRewards> CreateFrom(ItemBlueprint blueprint) => Protected.Result(protector => new LeagueGroupRewards
    {
        PlaceByKda = protector.Strip(GetIndexedReward(blueprint, "place_result_reward")),
        GameResultCondition = protector.Strip(GetIndexedReward(blueprint, "game_result_reward")),
        TopAssists = protector.Strip(GetRewardWithBarrier(blueprint, "top_assists", 0)),
        TopKillsCount = protector.Strip(GetRewardWithBarrier(blueprint, "top_kills", 1)),
        TopKillStreak = protector.Strip(GetRewardWithBarrier(blueprint, "top_kill_streak", 0)),
        TopDamage = protector.Strip(GetRewardWithBarrier(blueprint, "top_damage", 1)),
        TopTokens = protector.Strip(GetRewardWithBarrier(blueprint, "top_tokens", 1)),
        TopTowersDamage = protector.Strip(GetRewardWithBarrier(blueprint, "top_tower_damage", 1)),
        TopTowersCaptured = protector.Strip(GetRewardWithBarrier(blueprint, "top_towers_captured", 1)),
        TopTowersDestroyer = protector.Strip(GetRewardWithBarrier(blueprint, "top_towers_destroyer", 1)),
        LeastDeath = protector.Strip(GetReward(blueprint, "least_death")),
        Mvp = protector.Strip(GetReward(blueprint, "mvp")),
    });

    /// <summary>Each list holds for every result; a result may have a list of its own in place of it.</summary>
    public static Validated<GameRewardByIndex> GetIndexedReward(ItemBlueprint blueprint, string prefix)
    {
        // The shared lists are read first because they serve as defaults for the lists of each
        // result below.
        var (soft, hard, gachaKey, rating) = (Shared("soft"), Shared("hard"), Shared("gacha_key"), Shared("rating"));
        return Validated.From(Result("win"), Result("lose"), Result("draw"), (win, lose, draw) =>
            GameRewardByIndex.CreateFrom(GameReward.Zero, win, lose, draw));

        Validated<int[]> Shared(string kind) => Read($"{prefix}_{kind}", []);

        // A result's own list replaces the shared one whole, not number by number. With a shared
        // soft list [30, 20] and a win list [60], a win at index 1 gets the soft amount of
        // GameReward.Zero, not 20, while a loss there still gets 20. The four lists have the same
        // type, so their order must match GameResultRewards by hand.
        Validated<GameRewardByIndex.GameResultRewards> Result(string result) => Validated.From(
            soft.FlatMap(amounts => Read($"{prefix}_soft_{result}", amounts)),
            hard.FlatMap(amounts => Read($"{prefix}_hard_{result}", amounts)),
            gachaKey.FlatMap(amounts => Read($"{prefix}_gacha_key_{result}", amounts)),
            rating.FlatMap(amounts => Read($"{prefix}_rating_{result}", amounts)),
            (softs, hards, keys, ratings) => new GameRewardByIndex.GameResultRewards(softs, hards, keys, ratings));

        Validated<int[]> Read(BundlePath path, int[] defaultValue) =>
            ValidationUtils.GetArrayOfInt(blueprint.Attributes, path, blueprint, defaultValue);
    }

    /// <summary>
    /// The threshold comes from the attribute ending in "_barrier" and the amounts from the same
    /// prefix. Reaching the threshold exactly is enough.
    /// </summary>
    public static Validated<GameRewardWithBarrier> GetRewardWithBarrier(ItemBlueprint blueprint, string prefix, int defaultBarrier) =>
        Validated.From(
            Validate.ShouldHasIntAttr(blueprint, $"{prefix}_barrier", defaultBarrier),
            GetReward(blueprint, prefix),
            (barrier, reward) => new GameRewardWithBarrier(barrier, reward));

    /// <summary>
    /// Each amount that the item doesn't name counts as 0. The rating is read last but passed
    /// first, and as all four are integers, the compiler wouldn't notice a swap.
    /// </summary>
    private static Validated<GameReward> GetReward(ItemBlueprint blueprint, string prefix)
    {
        return Validated.From(
            Amount("soft"), Amount("hard"), Amount("gacha_key"), Amount("rating"),
            (soft, hard, gachaKey, rating) => new GameReward(rating, soft, hard, gachaKey));

        Validated<int> Amount(string kind) => Validate.ShouldHasIntAttr(blueprint, $"{prefix}_{kind}", 0);
    }
}
