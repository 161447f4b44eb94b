using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Chooses what a player's result tells of a match.</summary>
internal static class MatchAchievements
{
    /// <summary>What has no weight, such as the result itself, is always there; of the medals only the heaviest are.</summary>
    public static IReadOnlyList<Achievement> Create(
        PlayerId playerId, DirezIrorodedGameRewardsConfig config, FinishedGame<DirezIrorodedGameStatistics> game)
    {
        var all = AchievementRules.All.Select(factory => factory.Create(playerId, config, game)).Flat().ToLookup(
            achievement => config.GetAchievementWeight(achievement) > 0);
        return
        [
            .. all[false],
            .. all[true]
                .OrderByDescending(config.GetAchievementWeight)
                .ThenBy(achievement => achievement.Priority)
                .Take(config.MaxAchievements),
        ];
    }
}
