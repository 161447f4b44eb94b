namespace Tharn.Meta;

/// <summary>Everything that a match hands out achievements for.</summary>
public static class AchievementRules
{
    public static readonly IReadOnlyList<IAchievementsFactory> All =
    [
        new ParticipationAchievementFactory(),
        new PlaceInTeamAchievementFactory(),
        new MvpAchievementFactory(),
        new TopKillStreakAchievementFactory(),
        new TopInTeamAchievementFactory(AchievementType.TopKills, player => player.KillsCount, rewards => rewards.TopKillsCount),
        new TopInTeamAchievementFactory(AchievementType.TopDamage, player => player.DamageToTharn, rewards => rewards.TopDamage),
        new TopInTeamAchievementFactory(AchievementType.TopAssists, player => player.AssistsCount, rewards => rewards.TopAssists),
        new TopInTeamAchievementFactory(AchievementType.TopTokens, player => player.EarnedTokensCount, rewards => rewards.TopTokens),
        new TopInTeamAchievementFactory(
            AchievementType.TopTowerDamage, player => player.DamageToTowers, rewards => rewards.TopTowersDamage),
        new TopInTeamAchievementFactory(
            AchievementType.TopTowerDestroyer, player => player.TowerDestroyedCount, rewards => rewards.TopTowersDestroyer),
        new TopInTeamAchievementFactory(
            AchievementType.TopTowersCaptured, player => player.CapturedTowersCount, rewards => rewards.TopTowersCaptured),
        new TopInTeamAchievementFactory(
            AchievementType.LeastDeath,
            player => player.DeathsCount,
            rewards => new GameRewardWithBarrier(_ => true, rewards.LeastDeath),
            leastIsBest: true),
    ];
}
