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

    /// <summary>Enemies have begun to shoot at one of the team's towers.</summary>
    public const string TowerThreat = "event:/Cues/TowerThreat";

    /// <summary>The enemies have destroyed one of the team's towers.</summary>
    public const string TowerLost = "event:/Cues/TowerLost";

    /// <summary>The team has destroyed one of the enemies' towers.</summary>
    public const string TowerFelled = "event:/Cues/TowerFelled";
    public const string Count = "event:/Cues/Count";
    public const string Begin = "event:/Cues/Begin";
}
