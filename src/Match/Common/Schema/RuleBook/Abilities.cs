namespace Tharn.Common.RuleBook;

/// <summary>The stages of an ability; its other rules lie on the same entity.</summary>
public sealed partial class AbilityRules
{
    [Once(12)] public int CooldownTicks;
    public int DamageTypeIndex;
    [Once(9)] public int DbId;
    [Once(Ref)] public uint DropTeamMemberId;
    [Once(9)] public int FirstStageChargeTicks;
    [Once(12)] public int FirstStageTicks;
    [Once(2)] public AbilityKind Kind;
    [Once(2)] public AbilityLagCompensationMode LagCompensationMode;
    [Once] public bool PreventCameraTracking;
    [Once(9)] public int SecondStageChargeTicks;
    [Once(12)] public int SecondStageTicks;
    [Once(4)] public AbilityType Type;
}

/// <summary>The damage of an ability's stage.</summary>
public sealed partial class AbilityDamageRules
{
    [Once(Scale = 1)] public float Damage;
    [Once] public AbilityStage Stage;
}

/// <summary>Damage that changes while the stage lasts.</summary>
public sealed partial class AbilityLinearDamageRules
{
    [Once(Scale = 1)] public float DamageChangePerTick;
    [Once(Scale = 1)] public float FinalDamage;
    [Once(Scale = 1)] public float InitialDamage;
    [Once] public AbilityStage Stage;
}

/// <summary>An effect for whom the ability hits, or for its owner.</summary>
public sealed partial class AbilityOnHitTrigger
{
    [Once(3)] public AbilityStage AbilityStage;
    [Once(Ref)] public uint EffectRulesId;
    [Once(1)] public EffectTargetType TargetType;
}

/// <summary>An effect that the owner's projectiles carry while the ability is in a stage.</summary>
public sealed partial class AbilityOnProjectileHitTrigger
{
    [Once(Ref)] public uint AbilityRulesId;
    [Once(3)] public AbilityStage AbilityStage;
    [Once(Ref)] public uint EffectRulesId;
}

/// <summary>An effect on the owner at the start of a stage.</summary>
public sealed partial class AbilityStageTrigger
{
    [Once(3)] public AbilityStage AbilityStage;
    [Once(Ref)] public uint EffectRulesId;
}

/// <summary>The sector in front of the creature that a bite reaches.</summary>
public sealed partial class BiteAbilityRules
{
    [Once(7, Scale = 1)] public float FinalHitRadius;
    [Once(9, Scale = 1)] public float FinalHitSector;
    [Once(7, Scale = 100)] public float HitRadiusChangePerTick;
    [Once(9, Scale = 100)] public float HitSectorChangePerTick;
    [Once(7, Scale = 1)] public float InitialHitRadius;
    [Once(9, Scale = 1)] public float InitialHitSector;
}

/// <summary>How far a blink goes.</summary>
public sealed partial class BlinkAbilityRules
{
    [Once(6, Scale = 1)] public float CollideRadius;
    [Once(8, Scale = 1)] public float MaxDistance;
    [Once(6)] public int RotationDurationTicks;
}

/// <summary>When a charge is too slow to go on.</summary>
public sealed partial class ChargeAbilityRules
{
    [Once(8, Scale = 100)] public float MinSpeedPerTickThreshold;
    [Once(5)] public int SpeedBelowThresholdDurationTicks;
}

/// <summary>How long an invisible creature shimmers when something interrupts it.</summary>
public sealed partial class InvisibilityAbilityRules
{
    [Once] public int SemiVisibilityDurationTicks;
}

/// <summary>How far a nova reaches.</summary>
public sealed partial class NovaAbilityRules
{
    [Once] public float HitRadius;
}

/// <summary>Hits around the creature again and again while it charges or blinks.</summary>
public sealed partial class PeriodicSphereHitAbilityRules
{
    public float FirstStageRadius;
    public int PeriodTicks;
    public float SecondStageRadius;
}

/// <summary>A swarm's flight and reach.</summary>
public sealed partial class PterodactylsAbilityRules
{
    [Once] public float FlyDistance;
    [Once] public float HitRadius;
    [Once] public int PeriodTicks;
}

/// <summary>The growing waves of a roar.</summary>
public sealed partial class RoarAbilityRules
{
    [Once] public int DamageGrowthDurationTicks;
    [Once] public float FinalHitRadius;
    [Once] public float FullEffectRangeThreshold;
    [Once] public float HitSector;
    [Once] public float InitialHitRadius;
    [Once] public float MaxRangeEffectReduction;
    [Once] public float RadiusGrowthPerTick;
    [Once] public float WaveDistancePerTick;
    [Once] public int WaveIntervalTicks;
}

/// <summary>The sector that the tail reaches.</summary>
public sealed partial class TailSweepAbilityRules
{
    [Once(10, Scale = 10)] public float HitRadius;
    [Once(12, Scale = 10)] public float HitSector;
}

/// <summary>What the ability calls.</summary>
public sealed partial class SummonAbilityRules
{
    [Once] public uint SummonRulesId;
}

/// <summary>A thing that can be called.</summary>
public sealed partial class SummonRules
{
    public float Health;
    public int LifetimeTicks;
    [Once(1)] public SummonType SummonType;
}

/// <summary>The size of a called shield.</summary>
public sealed partial class SummonShieldRules
{
    [Once(7, Scale = 1)] public float Radius;
}
