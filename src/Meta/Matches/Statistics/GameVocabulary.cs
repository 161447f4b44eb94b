namespace Tharn.Meta;

// The numbers travel in match statistics.

/// <summary>Why a match ended.</summary>
public enum GameFinishReason
{
    Unknown = 0,
    Score = 1,
    Kills = 2,
    Time = 3,
    SpawnTimeout = 4,
}

/// <summary>How a player left a match.</summary>
public enum GameLeaveReason
{
    Unknown = 0,
    Normal = 1,
    Disconnected = 2,
    Leave = 3,
}

/// <summary>Why a creature left play.</summary>
public enum TharnLeaveReason
{
    Unknown = 0,
    Death = 1,
    GameFinished = 2,
    DeathFromEnvironment = 3,
    Leave = 4,
}

/// <summary>The periods of a player's statistics, by their names in analytics.</summary>
public static class PlayerStatisticsPeriod
{
    public const string Finish = "final";
}

/// <summary>The two sides of a match.</summary>
public static class TwoTeamsGame
{
    public static readonly TeamId TeamA = new("A");
    public static readonly TeamId TeamB = new("B");
}
