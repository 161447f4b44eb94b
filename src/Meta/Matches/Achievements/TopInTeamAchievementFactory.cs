using PlayerStatistics = Tharn.Meta.DirezIrorodedGameStatistics.PlayerStatistics;

namespace Tharn.Meta;

/// <summary>The best of a team at something; among equals, those with the best score.</summary>
public sealed class TopInTeamAchievementFactory(
    AchievementType type,
    Func<PlayerStatistics, int> value,
    Func<IGameRewardsConfig, GameRewardWithBarrier> reward,
    bool leastIsBest = false) : AchievementsFactory
{
    protected override Option<Achievement> Create(
        PlayerStatistics me, DirezIrorodedGameRewardsConfig config, DirezIrorodedGameStatistics game)
    {
        var mates = game.Players!.Where(player => player.Team == me.Team).ToList();
        var best = leastIsBest ? mates.Min(value) : mates.Max(value);
        var (isBarrierOvercome, paid) = reward(config.Rewards);
        return value(me) == best
            && isBarrierOvercome(best)
            && DirezIrorodedGameUtils.Kda(me) == mates.Where(mate => value(mate) == best).Max(DirezIrorodedGameUtils.Kda)
            ? Option.Some(new Achievement(type, best, paid))
            : default;
    }
}
