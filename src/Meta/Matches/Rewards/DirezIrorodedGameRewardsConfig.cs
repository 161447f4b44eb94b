/*
 * Joins the rewards chosen by the caller with numbers read from the catalog's settings. From is
 * the short way for a caller that wants the plain value, while Read keeps it wrapped as Validated.
 * FinishedMatchHandler makes one for each match, and MatchAchievements then uses its weights and
 * limit to pick the medals that are paid.
 */
namespace Tharn.Meta;

/// <summary>A set of rewards together with what every match pays alike: experience, and how many medals it hands out.</summary>
public sealed record DirezIrorodedGameRewardsConfig(
    IGameRewardsConfig Rewards,
    int GoldWeight,
    int SilverWeight,
    int CopperWeight,
    int MaxAchievements,
    int TharnExpForBattle,
    int TharnExpForSpawn,
    int PlayerExpForWin,
    int PlayerExpForDraw,
    int PlayerExpForLose)
{
    public static DirezIrorodedGameRewardsConfig From(ICatalog catalog, IGameRewardsConfig rewards) => Read(catalog, rewards).Strip();

    /// <summary>All but the rewards comes from the settings.</summary>
    public static Validated<DirezIrorodedGameRewardsConfig> Read(ICatalog catalog, IGameRewardsConfig rewards) =>
        Protected.Result(protector =>
        {
            return new DirezIrorodedGameRewardsConfig(
                rewards,
                GoldWeight: Number("gold_achievement_weight", 9),
                SilverWeight: Number("silver_achievement_weight", 3),
                CopperWeight: Number("copper_achievement_weight", 1),
                MaxAchievements: Number("max_achievements", 6),
                TharnExpForBattle: Number("tharn_exp_for_battle", 100),
                TharnExpForSpawn: Number("tharn_exp_for_spawn", 50),
                PlayerExpForWin: Number("player_exp_win", 0),
                PlayerExpForDraw: Number("player_exp_draw", 0),
                PlayerExpForLose: Number("player_exp_lose", 0));

            // Strip takes the plain number out of its Validated, which works only inside the
            // Protected.Result call that supplies the protector.
            int Number(BundlePath path, int defaultValue) => protector.Strip(catalog.IntSetting(path, defaultValue));
        });

    /// <summary>The account's experience.</summary>
    public int GetPlayerExp(PlayerGameResult result) => result == PlayerGameResult.Win ? PlayerExpForWin
        : result == PlayerGameResult.Loose ? PlayerExpForLose
        : PlayerExpForDraw;

    /// <summary>
    /// A weight of 0 exempts an achievement from MaxAchievements, because ChooseHeaviest limits
    /// only those above 0; a medal whose weight is set to 0 would be exempt too. With the defaults,
    /// 2 gold and 5 silver medals sort as 9, 9, 3, 3, 3, 3, 3, and the last silver one is dropped.
    /// A new kind needs a case here, or it throws.
    /// </summary>
    public int GetAchievementWeight(Achievement achievement) => achievement.Kind switch
    {
        AchievementKind.Mvp or AchievementKind.None => 0,
        AchievementKind.Gold => GoldWeight,
        AchievementKind.Silver => SilverWeight,
        AchievementKind.Copper => CopperWeight,
        var kind => throw new ArgumentOutOfRangeException(nameof(achievement), kind, null),
    };
}
