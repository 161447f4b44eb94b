namespace Tharn.Common.WorldState;

/// <summary>A tower that teams fight over: how far it is taken, and by whom.</summary>
[Add(nameof(RulebookId))]
public sealed partial class CaptureTower
{
    [Live(10, Scale = 1000)][Blend(Linear)] public float CaptureProgress;
    [Live(11)] public uint CaptureTeamId;
    [Live(2)] public CaptureContestState Contest;
    public int ContestChangedTick;
    [Live(11)] public uint ContestingTeamId;
    public int OwnerChangedTick;
    [Live] public bool Reachable;
    [Once(11)] public uint RulebookId;
    [Live(2)] public CapturePointState State;
}

/// <summary>A line of the capture log on entity 1, which keeps the latest six.</summary>
public sealed partial class CaptureEvent
{
    [Once(16, Bias = 1)] public int Time = -1;
    [Once(Ref)] public uint TowerId;
}

/// <summary>A player who stood at the tower long enough to be paid for it.</summary>
public sealed partial class TokensForContestTowerFlag
{
    [Live] public uint PlayerId;
}

/// <summary>A tower, or a weak spot of one, was destroyed this tick.</summary>
public sealed partial class TowerKill
{
    [Live] public uint KillerId;
}

/// <summary>When, and by whom, something was last damaged.</summary>
public sealed partial class Combat
{
    [Live(24)] public uint LastDamageSourceId;
    public int LastDamageTick = -1;
}

/// <summary>A creature died this tick.</summary>
[Add(nameof(KillerId))]
public sealed partial class Kill
{
    public uint KillerId;
}

/// <summary>A line of the kill log on entity 1, which keeps the latest six.</summary>
public sealed partial class KillEvent
{
    [Once(11, Optional = true)] public uint KillerAbilityRulesId;
    [Once(11)] public uint KillerDropTeamId;
    [Once(Ref)] public uint KillerId;
    [Once(16)] public int Time;
    [Once(Ref)] public uint VictimId;
}

/// <summary>Somebody who helped to damage this creature lately and is credited with its death until the tick.</summary>
public sealed partial class Assist
{
    public float ExpiresOnTick;
    public uint SourceId;
}
