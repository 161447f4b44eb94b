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
    public static DirezIrorodedGameRewardsConfig From(ICatalog catalog, IGameRewardsConfig rewards)
    {
        var settings = catalog.Settings;
        return new DirezIrorodedGameRewardsConfig(
            rewards,
            GoldWeight: settings.GetInt("gold_achievement_weight", 9),
            SilverWeight: settings.GetInt("silver_achievement_weight", 3),
            CopperWeight: settings.GetInt("copper_achievement_weight", 1),
            MaxAchievements: settings.GetInt("max_achievements", 6),
            TharnExpForBattle: settings.GetInt("tharn_exp_for_battle", 100),
            TharnExpForSpawn: settings.GetInt("tharn_exp_for_spawn", 50),
            PlayerExpForWin: settings.GetInt("player_exp_win", 0),
            PlayerExpForDraw: settings.GetInt("player_exp_draw", 0),
            PlayerExpForLose: settings.GetInt("player_exp_lose", 0));
    }

    /// <summary>The account's experience.</summary>
    public int GetPlayerExp(PlayerGameResult result) => result == PlayerGameResult.Win ? PlayerExpForWin
        : result == PlayerGameResult.Loose ? PlayerExpForLose
        : PlayerExpForDraw;

    public int GetAchievementWeight(Achievement achievement) => achievement.Kind switch
    {
        AchievementKind.Mvp or AchievementKind.None => 0,
        AchievementKind.Gold => GoldWeight,
        AchievementKind.Silver => SilverWeight,
        AchievementKind.Copper => CopperWeight,
        var kind => throw new ArgumentOutOfRangeException(nameof(achievement), kind, null),
    };
}
