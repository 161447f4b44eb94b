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

/// <summary>The two sides of a match.</summary>
public static class TwoTeamsGame
{
    public static readonly TeamId TeamA = new("A");
    public static readonly TeamId TeamB = new("B");
}
