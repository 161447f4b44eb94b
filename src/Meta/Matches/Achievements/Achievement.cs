namespace Tharn.Meta;

/// <summary>One line of a player's result.</summary>
/// <param name="value">The kills, the damage and so on; a place counts from 0.</param>
public sealed class Achievement(AchievementType type, int value, GameReward reward)
{
    public AchievementType Type { get; } = type;

    public int Value { get; } = value;

    public GameReward Reward { get; private set; } = reward;

    /// <summary>What it pays in, even on a day on which the player can earn no more of that.</summary>
    public Currency? MainRewardCurrency { get; set; }

    public string Name => Type == AchievementType.PlaceInTeam ? $"place_{Value + 1}" : Type.ToString();

    public int Priority => Type.Priority;

    public AchievementKind Kind => Type.Kind;

    public void ChangeReward(GameReward reward) => Reward = reward;
}
