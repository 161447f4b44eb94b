namespace Tharn.Meta;

/// <summary>What something in a match pays, and how it moves the player's rating.</summary>
public sealed record GameReward(LeagueRatingImpact RatingImpact, IReadOnlyCollection<Money> Money)
{
    public static readonly GameReward Zero = new(LeagueRatingImpact.Zero, []);

    public GameReward(int rating, int soft, int hard, int gachaKey)
        : this(new LeagueRatingImpact(rating), MoneyUtils.From(soft, hard, gachaKey))
    {
    }
}

/// <summary>Tells whether a player achieved enough to be paid.</summary>
public delegate bool GameRewardBarrier(int achieved);

/// <summary>A reward for the best of a team, if the best was good enough.</summary>
public sealed record GameRewardWithBarrier(GameRewardBarrier IsBarrierOvercome, GameReward Reward)
{
    public GameRewardWithBarrier(int barrier, GameReward reward)
        : this(achieved => achieved >= barrier, reward)
    {
    }
}
