namespace Meta.Matches;

/// <summary>What a spawn costs in a match.</summary>
public enum SpawnType
{
    Unknown = 0,
    Tokens = 1,
    Lives = 2,
}

public enum GameFinishReason
{
    Unknown = 0,
    Score = 1,
    Kills = 2,
    Time = 3,
    SpawnTimeout = 4,
}

public enum GameLeaveReason
{
    Unknown = 0,
    Normal = 1,
    Disconnected = 2,
    Leave = 3,
}

/// <summary>How a match ended for one player; the names are sent to the analytics.</summary>
public enum EndType
{
    unknown = 0,
    normal = 1,
    leave = 2,
    disconnected = 3,
    surrender = 4,
}
