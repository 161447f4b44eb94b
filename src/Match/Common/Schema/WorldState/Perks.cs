namespace Tharn.Common.WorldState;

/// <summary>The enemy that this creature has marked, or is about to.</summary>
[ChangeBits]
public sealed partial class MarkOwner
{
    [Live] public bool IsActive;
    public int MarkDestroyTick;
    [Live(6, Scale = 50)] public float Progress;
    public float ProgressExact;
    [Live(Ref)] public uint TargetId;
}

/// <summary>What the creature dealt to an enemy on the way to marking it.</summary>
public sealed partial class MarkDamageCounter
{
    public int LastDamageTick;
    public uint TargetId;
    public float TotalDamage;
}

/// <summary>A creature's rage, which its damage fills.</summary>
public sealed partial class Rage
{
    [Live(14, Scale = 10000)] public float ActivationProgress;
    [Live] public bool IsActive;
    public int NextStateTick;
}

/// <summary>Acts once when the creature's health falls below a share.</summary>
public sealed partial class LowHealthPerk
{
    [Live(16)] public int ActivationTick;
    [Live] public bool IsActivated;
    public float LowHealthThreshold;
}

/// <summary>Acts while a weapon of the creature is empty.</summary>
public sealed partial class LowWeaponChargePerk
{
    [Live] public int ActivationTick;
}

/// <summary>Hits make the weapon faster, stage by stage.</summary>
public sealed partial class RapidFirePerk
{
    public int HitCount;
    [Live(16)] public int NextStageTick;
    [Live(4)] public int Stage;
}

/// <summary>Acts near a tower.</summary>
public sealed partial class TowerProximityPerk
{
    public float Range;
    [Live(Ref)] public uint TowerId;
}

/// <summary>Acts when the creature destroys a weak spot of a tower.</summary>
public sealed partial class TowerWeakSpotKillPerk
{
    [Live(16)] public int ActivationTick;
}

/// <summary>Acts after a number of hits.</summary>
public sealed partial class WeaponHitCountdownPerk
{
    public int CooldownTillTick;
    public int LastHitTick;
    public int RemainingHits;
    public uint TargetId;
}
