namespace Tharn.Common.WorldState;

/// <summary>The match itself, on entity 1: its phase, when it ends and who won.</summary>
public sealed partial class Match
{
    [Live(3)] public MatchEndReason EndReason;
    public int PointAddingTick;
    public int StateChangeTick;
    [Live(3)] public MatchState StateId;
    [Live(16)] public int StateTimeout;
    public int TokenAddingTick;
    [Live(11)] public uint WinnerTeamId;
}

/// <summary>Ends an elimination match in which a team stays away; on entity 1.</summary>
public sealed partial class MatchInactivity
{
    [Live(16, Bias = 1)] public int InactivityStartTime;
    [Live(11)] public uint TeamId;
}

/// <summary>A team and its points; the entity's id is the team's id.</summary>
public sealed partial class TeamScore
{
    [Live(17, Scale = 1)] public float Score;
    public int ScoreDominationStartTick = -1;
    public float ScoreToAdd;
}

/// <summary>How many players a team has, and has lost, in the elimination mode.</summary>
public sealed partial class TeamLives
{
    [Live(4)] public int ConnectedPlayerCount;
    [Live(4)] public int EliminatedPlayerCount;
}

/// <summary>Whose side a creature, a tower, a weak spot or a spawn area is on.</summary>
[Add(nameof(TeamId))]
public sealed partial class TeamRef
{
    [Live(11)] public uint TeamId;
}

/// <summary>Where a team's creatures appear.</summary>
public sealed partial class SpawnArea
{
    public int NextSpawnPoint;
    [Once(11)] public uint RulebookId;
}

/// <summary>A map object that a creature can break.</summary>
[Add(nameof(RulebookId))]
public sealed partial class Destructible
{
    public int NextRestoredTick = -1;
    [Once(11)] public uint RulebookId;
}
