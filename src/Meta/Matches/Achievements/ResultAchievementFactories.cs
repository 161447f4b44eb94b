using Nexarch.Domain.Model.Players;
using PlayerStatistics = Tharn.Meta.DirezIrorodedGameStatistics.PlayerStatistics;

namespace Tharn.Meta;

/// <summary>Everybody gets a line for the match's result.</summary>
public sealed class ParticipationAchievementFactory : AchievementsFactory
{
    protected override Option<Achievement> Create(
        PlayerStatistics me, DirezIrorodedGameRewardsConfig config, DirezIrorodedGameStatistics game)
    {
        var result = DirezIrorodedGameUtils.GetPlayerGameResult(game.WinnerTeam, me);
        return Option.Some(new Achievement(
            result == PlayerGameResult.Win ? AchievementType.WinTeam : AchievementType.Participation,
            0,
            config.Rewards.GameResultCondition.GetRewardByIndex(result.Index, result)));
    }
}

/// <summary>Everybody gets a line for the place in the team.</summary>
public sealed class PlaceInTeamAchievementFactory : AchievementsFactory
{
    protected override Option<Achievement> Create(
        PlayerStatistics me, DirezIrorodedGameRewardsConfig config, DirezIrorodedGameStatistics game)
    {
        var index = DirezIrorodedGameUtils.GetPlaceInTeamIndex(new PlayerId(me.PlayerId!), game, me);
        var result = DirezIrorodedGameUtils.GetPlayerGameResult(game.WinnerTeam, me);
        return Option.Some(new Achievement(
            index == 0 ? AchievementType.BestInTeam : AchievementType.PlaceInTeam,
            index,
            config.Rewards.PlaceByKda.GetRewardByIndex(index, result)));
    }
}

/// <summary>The best of the winners is the match's best player; after a draw, the best of all.</summary>
public sealed class MvpAchievementFactory : AchievementsFactory
{
    protected override Option<Achievement> Create(
        PlayerStatistics me, DirezIrorodedGameRewardsConfig config, DirezIrorodedGameStatistics game)
    {
        var candidates = game.Players!.Where(player =>
            DirezIrorodedGameUtils.GetPlayerGameResult(game.WinnerTeam, player) != PlayerGameResult.Loose);
        return DirezIrorodedGameUtils.BestFirst(candidates).FirstOrDefault() == me
            ? Option.Some(new Achievement(AchievementType.Mvp, 0, config.Rewards.Mvp))
            : default;
    }
}

/// <summary>The longest row of kills of the whole match; everybody who reached it gets the achievement.</summary>
public sealed class TopKillStreakAchievementFactory : AchievementsFactory
{
    protected override Option<Achievement> Create(
        PlayerStatistics me, DirezIrorodedGameRewardsConfig config, DirezIrorodedGameStatistics game)
    {
        var longest = game.Players!.Max(player => player.LongestKillStreak);
        return me.LongestKillStreak == longest && config.Rewards.TopKillStreak.IsBarrierOvercome(longest)
            ? Option.Some(new Achievement(AchievementType.TopKillStreaks, longest, config.Rewards.TopKillStreak.Reward))
            : default;
    }
}
