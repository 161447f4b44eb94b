namespace Tharn.Meta;

/// <summary>What a match pays: for its result, for the place in the team, and for being the best of it at something.</summary>
public interface IGameRewardsConfig
{
    /// <summary>By the index of the player's result.</summary>
    GameRewardByIndex GameResultCondition { get; }

    /// <summary>By the place within the player's own team, 0 for the best.</summary>
    GameRewardByIndex PlaceByKda { get; }

    GameRewardWithBarrier TopKillStreak { get; }

    GameRewardWithBarrier TopKillsCount { get; }

    GameRewardWithBarrier TopDamage { get; }

    GameRewardWithBarrier TopTowersDestroyer { get; }

    GameRewardWithBarrier TopTowersDamage { get; }

    GameRewardWithBarrier TopTowersCaptured { get; }

    GameRewardWithBarrier TopAssists { get; }

    GameRewardWithBarrier TopTokens { get; }

    GameReward LeastDeath { get; }

    GameReward Mvp { get; }
}

/// <summary>Rewards that were put together by hand.</summary>
public record GameRewardsConfig(
    GameRewardByIndex GameResultCondition,
    GameRewardByIndex PlaceByKda,
    GameRewardWithBarrier TopKillStreak,
    GameRewardWithBarrier TopKillsCount,
    GameRewardWithBarrier TopDamage,
    GameRewardWithBarrier TopTowersDestroyer,
    GameRewardWithBarrier TopTowersDamage,
    GameRewardWithBarrier TopTowersCaptured,
    GameRewardWithBarrier TopAssists,
    GameRewardWithBarrier TopTokens,
    GameReward LeastDeath,
    GameReward Mvp) : IGameRewardsConfig;
