/*
 * Holds the constants that a running match is measured against: phase lengths, scoring, token
 * income, healing, tower strength and the map. The row types have no methods, and the state that
 * changes during play is in the WorldState namespace, where Match and MatchInactivity are separate
 * types with the same names. The bit width and the scale of a Live field together set its step and
 * its largest value: ten bits at scale 1000 step by 0.001 and end at 1.023. A changed rule must
 * still fit its width.
 */
namespace Tharn.Common.RuleBook;

/// <summary>Which version of the rule book this is; on entity 1, as is all of this file.</summary>
public sealed partial class RuleBookVersion
{
    /// <summary>
    /// Eight bits hold 0 to 255.
    /// </summary>
    [Live(8)] public uint Version;
}

/// <summary>The numbers that hold for the whole match, times already in ticks.</summary>
public sealed partial class GamePlay
{
    [Live(10, Scale = 1000)] public float CapturePointHealPerInterval;
    [Live(11)] public int CapturePointHealTickInterval;
    /// <summary>
    /// Scale 10000 keeps slow rates apart: 0.0025 per tick is coded as 25, and 14 bits end at
    /// 1.6383.
    /// </summary>
    [Live(14, Scale = 10000)] public float CapturePointProgressPerTick;
    /// <summary>
    /// The 16 bits are for one element, up to 65535; the array is null until it is filled.
    /// </summary>
    [Live(16)] public uint[]? DamagePerSlot;
    [Live(11)] public int DamageZoneTickInterval;
    [Live(11)] public int FireDisclosureCooldown;
    public int MarkDamageDecayIntervalTicks;
    [Live(14, Scale = 10000)] public float NeutralizePointProgressPerTick;
    [Live(11)] public int PoisonCloudTickInterval;
    [Live(14, Scale = 10000)] public float ResetPointProgressPerTick;
    [Live(10, Scale = 1000)] public float SpawnHealPerInterval;
    [Live(11)] public int SpawnHealTickInterval;
    [Live(11)] public int TempDamageZoneTickInterval;
    [Live(11)] public int TicksKillCam;
    [Live(11)] public int TicksMaxKillCam;
    [Live(11)] public int TicksOfDeath;
    [Live(11)] public int TicksToExpiredKillStreak;
    [Live(11)] public int TicksToLeaveCombat;
    [Live(11)] public int TicksToStartHeal;
    [Live(10, Scale = 1000)] public float TowerDamageResistance;
    [Live(14, Scale = 1)] public float TowerHealthRegen;
    [Live(11)] public int TowerHealthRegenDelayTicks;
    [Live(11)] public int TowerHealthRegenTickInterval;
    /// <summary>
    /// Scale 1 codes whole points only, up to 65535.
    /// </summary>
    [Live(16, Scale = 1)] public float TowerMaxHealth;
    [Live(10, Scale = 1000)] public float TowerWeakSpotDamageResistance;
    [Live(14, Scale = 1)] public float TowerWeakSpotHealthRegen;
    [Live(11)] public int TowerWeakSpotHealthRegenDelayTicks;
    [Live(11)] public int TowerWeakSpotHealthRegenTickInterval;
}

/// <summary>The mode, how long each phase lasts and what wins.</summary>
public sealed partial class Match
{
    [Live] public string? GameId;
    [Live(16)] public int MaxCombatDurationTicks;
    [Live(16)] public int MaxCombatPreparationDurationTicks;
    [Live(16)] public int MaxPreCombatDurationTicks;
    [Live(18, Scale = 1)] public float MaxScore;
    [Live(5)] public int MinPlayersToStartMatch;
    /// <summary>
    /// One bit leaves room for two modes; a third needs a wider field.
    /// </summary>
    [Live(1)] public MatchMode Mode;
    [Live(16)] public int PostCombatDurationTicks;
}

/// <summary>When an absent team ends an elimination match.</summary>
public sealed partial class MatchInactivity
{
    [Live(10)] public int InactiveNotifyDelay;
    [Live(10)] public int StopMatchDelay;
}

/// <summary>What brings a team points.</summary>
public sealed partial class Score
{
    [Live(11)] public int PointAddingInterval;
    public int ScoreDominationDelayTicks;
    public float ScoreDominationMultiplier;
    /// <summary>
    /// The step is 0.1 points per tick, so a smaller rate would be lost in coding.
    /// </summary>
    [Live(12, Scale = 10)] public float TeamScorePerCapturePointPerTick;
    [Live(16, Scale = 10)] public float TeamScorePerKill;
    [Live(16, Scale = 10)] public float TeamScorePerPointCapture;
}

/// <summary>What earns a player spawns in the conquest mode.</summary>
public sealed partial class Tokens
{
    [Live] public bool EnableCharity;
    [Live(3)] public int SpawnPriceIncreaseOnDeathLimit;
    [Live(12)] public int TokenAddingInterval;
    [Live(10, Scale = 1)] public float TokensForTowerContest;
    [Live(11)] public int TokensForTowerContestTicks;
    /// <summary>
    /// Times and values are two separate arrays, joined by nothing but the index; their elements
    /// end at 16383 and 4095.
    /// </summary>
    [Live(14)] public uint[]? TokensOnGameJoinTime;
    [Live(12)] public uint[]? TokensOnGameJoinValue;
    [Live(17, Scale = 100)] public float TokensPerCapturedPointPerTick;
    [Live(10, Scale = 1)] public float TokensPerInterval;
    [Live(10)] public uint[]? TokensPerKillStreakSize;
    [Live(10, Scale = 1)] public float TokensPerPointCapture;
    [Live(10, Scale = 1)] public float TokensPerTowerKill;
    [Live(10, Scale = 1)] public float TokensPerTowerWeakSpotKill;
}

/// <summary>Which map is played.</summary>
[Add(nameof(PrefabId))]
public sealed partial class Map
{
    [Live(4)] public int PrefabId;
}
