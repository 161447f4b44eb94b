using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>One rule by which a match hands out an achievement.</summary>
public interface IAchievementsFactory
{
    Option<Achievement> Create(
        PlayerId playerId, DirezIrorodedGameRewardsConfig config, FinishedGame<DirezIrorodedGameStatistics> game);
}

/// <summary>Base of the rules: finds the player among the participants.</summary>
public abstract class AchievementsFactory : IAchievementsFactory
{
    public Option<Achievement> Create(
        PlayerId playerId, DirezIrorodedGameRewardsConfig config, FinishedGame<DirezIrorodedGameStatistics> game) =>
        Create(game.Statistics.Players!.Single(player => player.PlayerId == playerId.Value), config, game.Statistics);

    protected abstract Option<Achievement> Create(
        DirezIrorodedGameStatistics.PlayerStatistics me, DirezIrorodedGameRewardsConfig config, DirezIrorodedGameStatistics game);
}
