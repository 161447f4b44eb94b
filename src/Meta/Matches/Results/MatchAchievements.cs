using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Chooses what a player's result tells of a match.</summary>
internal static class MatchAchievements
{
    /// <summary>Lines without a weight, such as the result itself, are always there; of the medals the heaviest are, as many as allowed.</summary>
    public static IReadOnlyList<Achievement> Create(
        PlayerId playerId, DirezIrorodedGameRewardsConfig config, FinishedGame<DirezIrorodedGameStatistics> game)
    {
        var all = AchievementsFactory.All.Select(factory => factory.Create(playerId, config, game)).Flat().ToLookup(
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
