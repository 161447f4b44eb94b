using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>What a player has achieved in a match.</summary>
internal static class MatchAchievements
{
    /// <summary>All of it, for his quests: who had the most assists may have six heavier medals.</summary>
    public static IReadOnlyList<Achievement> FindAll(
        PlayerId playerId, DirezIrorodedGameRewardsConfig config, FinishedGame<DirezIrorodedGameStatistics> game) =>
        [.. AchievementRules.All.Select(factory => factory.Create(playerId, config, game)).Flat()];

    /// <summary>
    /// What his result tells and pays. What has no weight, such as the result itself, is always there; of the medals only the heaviest are.
    /// </summary>
    public static IReadOnlyList<Achievement> ChooseHeaviest(IEnumerable<Achievement> all, DirezIrorodedGameRewardsConfig config)
    {
        var weighty = all.ToLookup(achievement => config.GetAchievementWeight(achievement) > 0);
        return
        [
            .. weighty[false],
            .. weighty[true]
                .OrderByDescending(config.GetAchievementWeight)
                .ThenBy(achievement => achievement.Priority)
                .Take(config.MaxAchievements),
        ];
    }
}
