namespace Tharn.Meta.GameResults;

using global::Nexarch.Domain.Model;

/// <summary>What something in a match pays, and how it moves the player's rating.</summary>
public sealed record GameReward(int RatingImpact, IReadOnlyList<Money> Money);

/// <summary>One line of a player's result.</summary>
/// <param name="Value">The kills, the damage and so on; a place counts from 0.</param>
/// <param name="MainRewardCurrency">What it pays in, even on a day on which the player can earn no more of that.</param>
public sealed record Achievement(AchievementType Type, int Value, GameReward Reward, Currency? MainRewardCurrency = null)
{
    public AchievementKind Kind => Type.Kind;
}
