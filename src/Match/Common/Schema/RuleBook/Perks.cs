namespace Tharn.Common.RuleBook;

/// <summary>An effect that a perk sets off, on the creature or its enemy.</summary>
public sealed partial class DropTeamEffectTrigger
{
    [Once(Ref)] public uint EffectRulesId;
    [Once(1)] public EffectTargetType TargetType;
}

/// <summary>An effect that a single hit sets off, if all its conditions hold.</summary>
public sealed partial class DropTeamOnHitEffectTrigger
{
    [Once] public uint EffectRulesId;
    [Once] public EffectTargetType EffectTargetType;
    [Once] public HitTargetType HitTargetType;
    [Once] public bool IsAccuracyPerk;
    [Once] public bool IsEmpowered;
    [Once] public bool IsInfectionDotGem;
    [Once] public bool IsSniper;
    [Once(Scale = 20)] public float WeakSpotHeat;
}

/// <summary>What kills and near towers give.</summary>
public sealed partial class DropTeamMemberPerks
{
    public float AbilityCooldownMod;
    public float HealOnKillRatio;
    public float MaxHealOnKillRatio;
    public int RestoreChargeOnKillCount;
    public float TowerProximityBonusRange;
}

/// <summary>More tokens for kills and assists.</summary>
public sealed partial class DropTeamTokenPerks
{
    public float TokenBonusOnAssist;
    public float TokenBonusOnKill;
    public float TokenBonusOnWeakSpotKill;
}

/// <summary>Hits in sniper mode make the next ones count for more.</summary>
public sealed partial class DropTeamAccuracyBonusPerk
{
    [Once(32)] public int ActivationCount;
}

/// <summary>Enough damage sets the target on fire.</summary>
public sealed partial class DropTeamArsonistPerk
{
    public uint BurnEffectId;
    public uint SecondaryEffectId;
    public float TriggerHealthRatio;
}

/// <summary>A charge that hits several enemies shields the creature.</summary>
public sealed partial class DropTeamCarnoMultihitPerk
{
    public int HitsToActivate;
    public uint SecondaryEffectId;
    public uint ShieldEffectId;
}

/// <summary>Sniper hits on badly hurt enemies change the next cooldown.</summary>
public sealed partial class DropTeamChangeCooldownDurationPerk
{
    [Once] public float CooldownModifierDelta;
    [Once] public float MaxModifierValue;
    [Once] public float WeakSpotHeat;
}

/// <summary>Every so many shots, one is stronger.</summary>
public sealed partial class DropTeamEmpoweredShotPerk
{
    [Live(9, Scale = 100)] public float EmpoweredShotDispersionMultiplierH = 1;
    [Live(9, Scale = 100)] public float EmpoweredShotDispersionMultiplierV = 1;
    [Live(5)] public int EmpoweredShotInterval;
    [Live(9, Scale = 100)] public float EmpoweredShotRangeMultiplier = 1;
}

/// <summary>Needles infect, and enough of them make the infection spread.</summary>
public sealed partial class DropTeamInfectionPerk
{
    [Live(12)] public int CounterResetTime;
    [Live] public bool FireOnDeath;
    [Live(8)] public int HitCountCapacity;
    [Live(8)] public int HitCountStack;
    [Live(8)] public int InfectionOnKillProjectilesCount;
    [Live(9, Scale = 10)] public float InfectionProjectileDamageMultiplier;
    [Live(8, Scale = 100)] public float InfectionProjectileLifeTimeMultiplier;
    [Live(8)] public int InfectionProjectilesCount;
    [Live(12, Scale = 10)] public float InfectionRadius;
    [Live(7, Scale = 100)] public float SpeedCoef;
}

/// <summary>Effects at low health.</summary>
public sealed partial class DropTeamLowHealthPerk
{
    [Once(16)] public int DurationTicks;
}

/// <summary>An effect while a weapon is empty.</summary>
public sealed partial class DropTeamLowWeaponChargePerk
{
    [Once(Ref)] public uint EffectRulesId;
}

/// <summary>A bouncing projectile lays mines.</summary>
public sealed partial class DropTeamMineOnBouncePerk
{
    public float ExplosionDamagePerBounce;
    [Once(5, Scale = 2)] public float ExplosionRadiusPerBounce;
    public float MaxExplosionDamageBonus;
    [Once(8, Scale = 2)] public float MaxExplosionRadiusBonus;
}

/// <summary>The plasma lance hurts more when it hits several.</summary>
public sealed partial class DropTeamMultiHitDamagePerk
{
    public float DamageBonusRatioPerExtraHit;
    public int MaxHitCount;
    public float MinDamageBonusRatio;
    public int MinHitCount;
}

/// <summary>Hits make the weapon faster.</summary>
public sealed partial class DropTeamRapidFirePerk
{
    [Once(17, Scale = 1000, Offset = 60f)] public float CooldownTicksPerStage;
    public uint DamageReductionEffectId;
    [Once(7)] public int HitCountThreshold;
    [Once(5)] public int MaxStageCount;
    [Once(7, Scale = 2, Offset = 20f)] public float RangePerStage;
    [Once(9)] public int StageDurationTicks;
}

/// <summary>Mines leave a patch that hurts.</summary>
public sealed partial class DropTeamResidualDamageZonePerk
{
    public float DamagePerActivation;
    public bool DamageToWeakSpot;
    public int DamageTypeIndex;
    public uint DamageVulnerabilityEffectRulesId;
    public int LifeTime;
    public float Radius;
    public uint SlowDownEffectRulesId;
    public float WeakSpotDamageMultiplier;
}

/// <summary>A full saw blade flies off when released.</summary>
public sealed partial class DropTeamSawBladeShotPerk
{
    public float Damage;
    public float DamageRadius;
    public int DamageTypeIndex;
    public uint OnHitEffectId;
}

/// <summary>Damage and effects are shared along the arc.</summary>
public sealed partial class DropTeamTeslaGunPerk
{
    public float DamageDivisionRatio;
    public int DamageTypeIndex;
    [Once(Ref)] public uint SlowDivisionEffectId;
    public uint VulnerabilityDivisionEffectId;
}

/// <summary>Effects for destroying a weak spot of a tower.</summary>
public sealed partial class DropTeamTowerWeakSpotKillPerk
{
    [Once(16)] public int DurationTicks;
}

/// <summary>Each hit on the same target hurts more.</summary>
public sealed partial class DropTeamWeaponDamageStackPerk
{
    public float ExtraDamagePerStack;
    public int Lifetime;
    public int StacksMax;
}

/// <summary>Effects after a number of hits.</summary>
public sealed partial class DropTeamWeaponHitCountdownPerk
{
    [Once(16)] public int CooldownTicks;
    [Once] public bool ResetOnTargetChange;
    [Once(7)] public int TargetHitCount;
    [Once(16)] public int TimeoutTicks;
}
