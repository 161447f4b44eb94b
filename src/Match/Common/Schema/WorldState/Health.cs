namespace Tharn.Common.WorldState;

/// <summary>One pool of hit points: the health itself, armor, carapace or force protection.</summary>
[Add(nameof(MaxHealth), nameof(CurrentHealth))]
public sealed partial class Health
{
    [Live(23, Scale = 10)] public float CurrentHealth;
    public float DamageResistance;
    [Live(23, Scale = 10)] public float MaxHealth;
}

/// <summary>How a pool fills again after a pause without damage.</summary>
public sealed partial class HealthRegen
{
    public float HealthPerInterval;
    [Live] public bool IsActive;
    public int NextRegenTick;
    public int RegenDelayTicks;
    public int RegenIntervalTicks;
}

/// <summary>When the force protection was last hit.</summary>
public sealed partial class LastDamage
{
    [Live(16, Bias = 1)] public int LastDamageTick = -1;
}

/// <summary>A weak spot of a tower, an entity of its own.</summary>
public sealed partial class TowerWeakSpot
{
    [Once(Ref)] public uint TowerId;
}

/// <summary>Damage that this entity dealt: due now, due later, or of the last ticks.</summary>
public sealed partial class Damage
{
    public uint AbilityId;
    [Once(17, Scale = 1)] public float Amount;
    [Once(5)] public int DamageTypeIndex;
    [Once(5, SnapshotBits = 4)] public DamageFlags Flags;
    public int HitCount;
    [Once(Ref)] public uint TargetId;
    [Once(16)] public int Tick;
    [Once(Ref, Optional = true)] public uint WeakSpotId;
}

/// <summary>Who hit this creature in this tick, for the marks around the crosshair.</summary>
public sealed partial class IncomingDamageInfo
{
    [Once(5, SnapshotBits = 4)] public DamageFlags Flags;
    [Once(Ref)] public uint SourceId;
}

/// <summary>Healing that this entity receives: due now, due later, or of the last ticks.</summary>
public sealed partial class Heal
{
    public uint AbilityId;
    [Live(17, Scale = 1)] public float Amount;
    [Live(Ref)] public uint Source;
    [Live(16)] public int Tick;
    public HealType Type;
}

/// <summary>Luck with a memory: after enough misses the next roll wins.</summary>
public sealed partial class RandomRoll
{
    public float Chance;
    public int MaxMissStreak;
    public int MissStreak;
}

/// <summary>Where the infection that killed this creature struck.</summary>
public sealed partial class DeathByInfection
{
    [Live(16, Scale = 100, Offset = 300f)] public Vector3 HitPoint;
}
