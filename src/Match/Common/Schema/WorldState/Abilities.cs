namespace Tharn.Common.WorldState;

/// <summary>One ability of a creature, an entity of its own, and the stage it is in.</summary>
public sealed partial class Ability
{
    [Once(Ref)] public uint AvatarId;
    public int ClientServerTickDelta;
    [Once(2)] public int InputIndex;
    public bool IsNextStageActivated;
    [Once(11)] public uint RulesId;
    [Live(3)] public AbilityStage Stage = AbilityStage.Idle;
    [Live(16, Bias = 1)] public int StageEndTick;
    [Live(16)] public int StageStartTick;
}

/// <summary>The entity reserved for the ability of an input slot.</summary>
public sealed partial class AbilitySlot
{
    [Once] public uint AbilityId;
}

/// <summary>A target that the ability has hit and that is still to feel it.</summary>
public sealed partial class AbilityHit
{
    [Once] public float DamageMultiplier = 1;
    [Once] public int DelayTicks;
    [Once] public AbilityStage Stage;
    [Once] public uint TargetId;
}

/// <summary>What is left of a blink: how far to go, and how long to turn.</summary>
[ChangeBits]
public sealed partial class BlinkAbility
{
    [Live(16)] public int EndRotationTick;
    [Live(10, Scale = 10)] public float RemainingDistance;
    [Live(12, Scale = 10, Offset = 180f)] public float RotationPerTick;
}

/// <summary>Marks the ability as a charge, which ends when the creature is too slow.</summary>
public sealed partial class ChargeAbility
{
    public int LowSpeedDurationTicks;
}

/// <summary>Makes the next cooldown of the ability longer or shorter, once.</summary>
public sealed partial class CooldownDurationModifier
{
    [Live] public float DurationModifier;
}

/// <summary>Something that acts on a creature for a while.</summary>
public sealed partial class Effect
{
    public uint AbilityId;
    [Once(11)] public uint EffectRulesId;
    [Live(16, Bias = 1)] public int EndTick = -1;
    public int StartTick;
    [Once(6)] public EffectType Type;
}

/// <summary>An effect that starts later.</summary>
public sealed partial class DelayedEffect
{
    [Live(16)] public int ApplyTick;
    [Once(11)] public uint EffectRulesId;
}

/// <summary>The sum of all effects on a creature, worked out anew every tick on each side.</summary>
public sealed partial class EffectModifiers
{
    [Live] public float AbilityLifeStealRatio;
    [Live] public float AdditionalBulletsPerShot;
    [Live] public bool ArtilleryMode;
    [Live] public float AttackCooldownReductionFlat;
    [Live] public float AttackCooldownReductionMultiplier = 1;
    [Live] public float AttackRangeIncreaseFlat;
    [Live] public bool BlockReloading;
    [Live] public float DamageBoostMultiplier = 1;
    [Live] public float DamageReductionMultiplier = 1;
    [Live] public float DamageResistanceMultiplier = 1;
    [Live] public float DamageVulnerabilityMultiplier = 1;
    [Live] public float DispersionDecreaseMultiplierH = 1;
    [Live] public float DispersionDecreaseMultiplierV = 1;
    [Live] public float DispersionIncreaseMultiplierH = 1;
    [Live] public float DispersionIncreaseMultiplierV = 1;
    [Live] public bool DontStop;
    [Live] public float ExplosionRadiusMultiplier = 1;
    [Live] public float HasteMultiplier = 1;
    [Live] public bool IgnoreWeaponRotationRestrictions;
    [Live] public bool Invisible;
    [Live] public bool InvisibleByAbility;
    [Live] public Vector3 KnockBack;
    [Live] public float LTharnDamageBoostMultiplier = 1;
    [Live] public float MTharnDamageBoostMultiplier = 1;
    [Live] public float ProjectileGravityFlat;
    [Live] public float ProjectileSpeedMultiplier = 1;
    [Live] public bool Root;
    [Live] public float SlowMultiplier = 1;
    [Live] public float SlowRotationMultiplier = 1;
    [Live] public bool SniperMode;
    [Live] public float WeaponLifeStealRatio;
    [Live] public float WeaponRangeMultiplier = 1;
}

/// <summary>Which way the creature is being pushed.</summary>
public sealed partial class KnockBackEffect
{
    [Live(11, Scale = 1000, Offset = 1f)] public Vector3 Direction;
}
