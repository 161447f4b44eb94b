namespace Client.Sound;

/// <summary>The events that <see cref="BattleCues"/> plays.</summary>
public static class CueSounds
{
    public const string Hit = "event:/Cues/Hit";
    public const string CriticalHit = "event:/Cues/CriticalHit";
    public const string Hurt = "event:/Cues/Hurt";
    public const string Heartbeat = "event:/Cues/Heartbeat";
    public const string Kill = "event:/Cues/Kill";
    public const string Fallen = "event:/Cues/Fallen";
    public const string AbilityReady = "event:/Cues/AbilityReady";
    public const string TowerWon = "event:/Cues/TowerWon";

    /// <summary>By the enemies.</summary>
    public const string TowerTaken = "event:/Cues/TowerTaken";

    /// <summary>Enemies are taking one of the team's towers away.</summary>
    public const string TowerThreat = "event:/Cues/TowerThreat";
    public const string Count = "event:/Cues/Count";
    public const string Begin = "event:/Cues/Begin";
}
