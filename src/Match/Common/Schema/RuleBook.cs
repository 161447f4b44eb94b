using Tharn.Common.WorldState.Personalization;

namespace Tharn.Common.RuleBook;

public sealed partial class AbilityDamageRules
{
    [Once(Scale = 1)] public float Damage;
    [Once] public AbilityStage Stage;
}

public sealed partial class AbilityLinearDamageRules
{
    [Once(Scale = 1)] public float DamageChangePerTick;
    [Once(Scale = 1)] public float FinalDamage;
    [Once(Scale = 1)] public float InitialDamage;
    [Once] public AbilityStage Stage;
}

public sealed partial class AbilityOnHitTrigger
{
    [Once(3)] public AbilityStage AbilityStage;
    [Once(Ref)] public uint EffectRulesId;
    [Once(1)] public EffectTargetType TargetType;
}

public sealed partial class AbilityOnProjectileHitTrigger
{
    [Once(Ref)] public uint AbilityRulesId;
    [Once(3)] public AbilityStage AbilityStage;
    [Once(Ref)] public uint EffectRulesId;
}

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

public sealed partial class AbilityStageTrigger
{
    [Once(3)] public AbilityStage AbilityStage;
    [Once(Ref)] public uint EffectRulesId;
}

public sealed partial class BiteAbilityRules
{
    [Once(7, Scale = 1)] public float FinalHitRadius;
    [Once(9, Scale = 1)] public float FinalHitSector;
    [Once(7, Scale = 100)] public float HitRadiusChangePerTick;
    [Once(9, Scale = 100)] public float HitSectorChangePerTick;
    [Once(7, Scale = 1)] public float InitialHitRadius;
    [Once(9, Scale = 1)] public float InitialHitSector;
}

public sealed partial class BlinkAbilityRules
{
    [Once(6, Scale = 1)] public float CollideRadius;
    [Once(8, Scale = 1)] public float MaxDistance;
    [Once(6)] public int RotationDurationTicks;
}

public sealed partial class Bush
{
    [Live(8, Bias = 1)] public int BushIndex;
    [Live(2)] public TharnSize Size;
}

public sealed partial class CaptureTower
{
    [Live(8)] public int Tag;
    [Live(8, Bias = 1)] public int TowerIndex;
    [Live(3)] public int WeakSpotCount;
}

public sealed partial class ChargeAbilityRules
{
    [Once(8, Scale = 100)] public float MinSpeedPerTickThreshold;
    [Once(5)] public int SpeedBelowThresholdDurationTicks;
}

public sealed partial class ConstantEffectRules
{
    [Once(24, Scale = 1000, Offset = 6000f)] public float Value;
}

public sealed partial class CriticalChanceRules
{
    public float CarapaceMultiplier;
    public float Chance;
    public float ForceProtectionMultiplier;
    public int GuaranteedCriticalRollNumber;
    public float Multiplier;
}

public sealed partial class DamageType
{
    [Once] public bool FlickerWithCrosshair;
    public string? Id;
    public bool IsAbilityDamage;
    [Once] public bool IsAimAssistTrigger;
    public bool IsDotDamage;
    public bool IsWeaponDamage;
    [Once] public bool ShowIncomingDamageDirection;
    public bool SupportsAbilityLifeSteal;
    public bool SupportsCriticalHit;
    public bool SupportsDamageStackingPerk;
    public bool SupportsTeslaSplitDamagePerk;
    public bool SupportsWeaponLifeSteal;
    public bool SupportsWeaponStacks;
    [Once] public bool UseLargeDamageNumbers;
}

public sealed partial class DamageZone
{
    public int DamageTypeIndex;
    [Live(16)] public int EffectsInterval;
    [Live(20, Scale = 1000, Offset = 300f)] public float FirstStateHeight;
    [Live(8, Bias = 1)] public int Index;
    [Live(16)] public int OffTimeInterval;
    [Live(16)] public int OnTimeInterval;
    [Live(20, Scale = 1000, Offset = 300f)] public float SecondStateHeight;
    [Live(23, Scale = 10000, Offset = 300f)] public float Speed;
}

[Add(nameof(Size), nameof(Index), nameof(RestoreTime), nameof(MaxHealth))]
public sealed partial class Destructible
{
    [Live(8, Bias = 1)] public int Index;
    [Live(20, Scale = 10)] public float MaxHealth;
    [Live(16)] public int RestoreTime = -1;
    [Live(2)] public TharnSize Size;
}

public sealed partial class DropTeamAbilityDescription
{
    [Once(2)] public AbilityMetaState MetaState;
    [Once(3)] public int Rarity;
    [Once(Ref)] public uint RulesId;
}

public sealed partial class DropTeamAccuracyBonusPerk
{
    [Once(32)] public int ActivationCount;
}

public sealed partial class DropTeamArmor
{
    public float DamageResistanceMultiplier;
    public int HealthRegenPerTick;
    public float MaxArmor;
    public int RegenDelayTicks;
    public int RegenIntervalTicks;
}

public sealed partial class DropTeamArsonistPerk
{
    public uint BurnEffectId;
    public uint SecondaryEffectId;
    public float TriggerHealthRatio;
}

public sealed partial class DropTeamArtillery
{
    [Once(Scale = 10)] public float Damage;
    [Once(Scale = 10)] public float HitRadius;
}

public sealed partial class DropTeamCarapace
{
    public float DamageMultiplier;
    public float HealthPerRegenInterval;
    public float InitialHealth;
    public int RegenDelayTicks;
    public int RegenIntervalTicks;
}

public sealed partial class DropTeamCarnoMultihitPerk
{
    public int HitsToActivate;
    public uint SecondaryEffectId;
    public uint ShieldEffectId;
}

public sealed partial class DropTeamChangeCooldownDurationPerk
{
    [Once] public float CooldownModifierDelta;
    [Once] public float MaxModifierValue;
    [Once] public float WeakSpotHeat;
}

public sealed partial class DropTeamDamageModifierByCharge
{
    [Once(8, Scale = 10, Offset = 10f)] public float DamageChangeMultiplier;
    [Once(7, Scale = 10)] public float DamageMultiplier;
    [Once(7, Scale = 10)] public float MaxDamageMultiplier;
    [Once(7, Scale = 10)] public float MinDamageMultiplier;
}

public sealed partial class DropTeamEmpoweredShotPerk
{
    [Live(9, Scale = 100)] public float EmpoweredShotDispersionMultiplierH = 1;
    [Live(9, Scale = 100)] public float EmpoweredShotDispersionMultiplierV = 1;
    [Live(5)] public int EmpoweredShotInterval;
    [Live(9, Scale = 100)] public float EmpoweredShotRangeMultiplier = 1;
}

public sealed partial class DropTeamFlamethrower
{
    [Once(Scale = 10)] public float Damage;
    public int DamageTypeIndex;
    [Once(Scale = 10)] public float HitRadius;
}

public sealed partial class DropTeamForceProtection
{
    [Once(12)] public int FullRegenCooldownTicks;
    public float MaxHealth;
    [Once(12)] public int NoDamageRegenCooldownTicks;
}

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

public sealed partial class DropTeamLaser;

public sealed partial class DropTeamLowHealthPerk
{
    [Once(16)] public int DurationTicks;
}

public sealed partial class DropTeamLowWeaponChargePerk
{
    [Once(Ref)] public uint EffectRulesId;
}

public sealed partial class DropTeamMark
{
    public float DamageDecayPerInterval;
    public float DamageToTrigger;
    public float MarkCarapaceDamageMultiplier;
    public float MarkDamageMultiplier;
    public int MarkTimeOutTicks;
}

public sealed partial class DropTeamMember
{
    public float AssistTimerTicksPerDamagePoint;
    [Once(24)] public uint AvatarId;
    public string? BotBehaviour;
    [Once] public string? TharnBalancePrefix;
    [Once(7)] public int TharnDbId;
    [Once(4)] public int TharnGrade;
    [Once(3)] public int DropTeamSlotIndex;
    [Once(7, Scale = 100)] public float KnockBackResistance;
    [Once(7)] public int Level;
    public float LowHealthRatio;
    [Once(20)] public int MaxHealth;
    [Once(10, Scale = 100)] public float MovementPerTick;
    [Once(17)] public int Power;
    [Once(15, Scale = 100)] public float RotationPerTick;
    [Once(2)] public TharnSize Size;
    [Once(16)] public int SpawnBlockInputDuration;
}

public sealed partial class DropTeamMemberDetails
{
    [Once(8)] public int AmmoId;
    [Once(8)] public int ArmorId;
    [Once(8)] public int BarrelId;
    [Once(8)] public int ImplantId;
    [Once(8)] public int ReactorId;
    [Once(8)] public int ScopeId;
}

public sealed partial class DropTeamMemberLives
{
    [Once(16)] public int InitialCooldownTicks;
    [Once(4)] public int InitialLiveCount;
}

public sealed partial class DropTeamMemberTokens
{
    [Once(14)] public int MinSpawnPrice;
    [Once(10, Scale = 200)] public float PriceIncreasePerTickInCombat;
    public uint TokenRewardWhenAssisted;
    public uint TokenRewardWhenKilled;
}

public sealed partial class DropTeamMine
{
    public float ExplosionDamage;
    public int ExplosionDamageTypeIndex;
    [Once(12)] public int ExplosionDelayTicks;
    public float ExplosionRadius;
}

public sealed partial class DropTeamMineOnBouncePerk
{
    public float ExplosionDamagePerBounce;
    [Once(5, Scale = 2)] public float ExplosionRadiusPerBounce;
    public float MaxExplosionDamageBonus;
    [Once(8, Scale = 2)] public float MaxExplosionRadiusBonus;
}

public sealed partial class DropTeamMineOnCollision;

public sealed partial class DropTeamMultiHitDamagePerk
{
    public float DamageBonusRatioPerExtraHit;
    public int MaxHitCount;
    public float MinDamageBonusRatio;
    public int MinHitCount;
}

public sealed partial class DropTeamMemberPerks
{
    public float AbilityCooldownMod;
    public float HealOnKillRatio;
    public float MaxHealOnKillRatio;
    public int RestoreChargeOnKillCount;
    public float TowerProximityBonusRange;
}

public sealed partial class DropTeamPlasmaLance
{
    [Once(5)] public int DamageInterval;
    [Once(20, Scale = 10)] public float DamagePerInstance;
    public int DamageTypeIndex;
    [Once(14, Scale = 10, Offset = -0.1f)] public float MinLength;
    [Once(14, Scale = 10)] public float Radius;
    [Once(9, Scale = 10, Offset = 20f)] public float TailAcceleration;
    [Once(10, Scale = 10)] public float TailSpeedMax;
    [Once(10, Scale = 10)] public float TailSpeedMin;
}

public sealed partial class DropTeamProjectile
{
    [Once(12)] public int CooldownTicks;
    [Once] public bool DestroyOnStop = true;
    [Once] public bool IsPredicted;
    [Once] public bool PerformHitScans = true;
    [Once(9)] public int ProjectileLifeDuration;
    [Once(17, Scale = 100)] public float ProjectileSpeed;
    [Once(5)] public int ProjectilesPerShot;
    [Once] public bool StopsOnCollision = true;
}

public sealed partial class DropTeamProjectileAcceleration
{
    [Once(16, Scale = 10, Offset = 2000f)] public float ProjectileAcceleration;
    [Once(17, Scale = 100)] public float ProjectileSpeedMax;
    [Once(17, Scale = 100)] public float ProjectileSpeedMin;
}

public sealed partial class DropTeamProjectileBallistic
{
    [Once(18, Scale = 1000, Offset = 100f)] public float GravityPerTick;
}

public sealed partial class DropTeamProjectileBounce
{
    [Once] public bool BounceOffAnySurface;
    [Once(10, Scale = 1000)] public float BounceSpeedDecreaseMod;
    [Once(11)] public int LifeAfterCollision;
    [Once(14, Scale = 1000)] public float MovementStopThreshold;
}

public sealed partial class DropTeamProjectileDirectDamage
{
    [Once(Scale = 10)] public float Damage;
    public int DamageTypeIndex;
}

public sealed partial class DropTeamProjectileDispersion
{
    [Once(16, Scale = 10000)] public float HalfHorizontalDispersionRad;
    [Once(16, Scale = 10000)] public float HalfVerticalDispersionRad;
    [Once] public bool HorizontalDispersionIsEven;
    [Once] public bool VerticalDispersionIsEven;
}

public sealed partial class DropTeamProjectileExplosive
{
    [Once(8, Scale = 10)] public float DetonationRadius;
    public float ExplosionDamageAtBorder;
    public float ExplosionDamageInCenter;
    public int ExplosionDamageTypeIndex;
    [Once(8, Scale = 10)] public float ExplosionHitRadius;
}

public sealed partial class DropTeamProjectileFollow
{
    [Once(7, Scale = 100)] public float FollowAmountIdle;
    [Once(7, Scale = 100)] public float FollowAmountLocked;
    [Once(13, Scale = 10)] public float TargetLockRadius;
}

public sealed partial class DropTeamProjectileOscillation
{
    [Once(13, Scale = 10)] public float AmplitudeH;
    [Once(13, Scale = 10)] public float AmplitudeV;
    [Once] public bool EnabledByDefault = true;
    [Once] public bool OscillateUniformH;
    [Once] public bool OscillateUniformV;
    [Once(13, Scale = 100)] public float TimeCoefH;
    [Once(13, Scale = 100)] public float TimeCoefV;
}

public sealed partial class DropTeamProjectileVarLifetime
{
    [Once(8)] public int MinProjectileLifetimeTicks;
}

public sealed partial class DropTeamProjectileVarSpeed
{
    [Once(17, Scale = 100)] public float MinProjectileSpeed;
}

public sealed partial class DropTeamRage
{
    public float ActivationDamageCoefficient;
    public float DamageBoostArmorMultiplier;
    public float DamageBoostMultiplier;
    public int DurationTicks;
    public int RemoveIntervalTicks;
    public float RemovePerInterval;
    public int StartRemoveTicks;
}

public sealed partial class DropTeamRapidFirePerk
{
    [Once(17, Scale = 1000, Offset = 60f)] public float CooldownTicksPerStage;
    public uint DamageReductionEffectId;
    [Once(7)] public int HitCountThreshold;
    [Once(5)] public int MaxStageCount;
    [Once(7, Scale = 2, Offset = 20f)] public float RangePerStage;
    [Once(9)] public int StageDurationTicks;
}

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

public sealed partial class DropTeamSawBlade
{
    [Once(7, Scale = 100)] public float AngularInterpolationK;
    public int DamagePeriodTicks;
    [Once(8, Scale = 10)] public float DamageRadius;
    public int DamageTypeIndex;
    [Once(4, Bias = -1)] public int DischargeSpeedPerTick;
    [Once(6)] public int FullChargeTicks;
    [Once(9, Scale = 10)] public float HitScanBonusRange;
    [Once(9, Scale = 100)] public float HitScanInterpolationK;
    [Once(8, Scale = 10)] public float MaxBonusRangeFromRotation;
    public float MaxMeleeDamage;
    [Once(9, Scale = 10)] public float MaxMeleeRange;
    public float MinMeleeDamage;
}

public sealed partial class DropTeamSawBladeShotPerk
{
    public float Damage;
    public float DamageRadius;
    public int DamageTypeIndex;
    public uint OnHitEffectId;
}

public sealed partial class DropTeamSpawnPriceTimer
{
    [Once(14)] public int MaxSpawnPrice;
    [Once(16)] public int TimerDurationTicks;
}

public sealed partial class DropTeamSpraygun
{
    [Once(14, Scale = 10)] public float Damage;
    public int DamageTypeIndex;
    [Once(14, Scale = 100)] public float HitRadius;
}

public sealed partial class DropTeamTeslaGun
{
    public int BounceAddTime;
    public float BounceDamageCoef;
    public int BounceDamageTypeIndex;
    public float BounceRadius;
    public int BouncesStart;
    public int FirstBounceAddTime;
}

public sealed partial class DropTeamTeslaGunPerk
{
    public float DamageDivisionRatio;
    public int DamageTypeIndex;
    [Once(Ref)] public uint SlowDivisionEffectId;
    public uint VulnerabilityDivisionEffectId;
}

public sealed partial class DropTeamTokenPerks
{
    public float TokenBonusOnAssist;
    public float TokenBonusOnKill;
    public float TokenBonusOnWeakSpotKill;
}

public sealed partial class DropTeamTowerWeakSpotKillPerk
{
    [Once(16)] public int DurationTicks;
}

public sealed partial class DropTeamWeakSpot
{
    [Live] public float DamagePerHit;
    [Live] public float HealthRegenPerTick;
    [Live] public float MaxDamage;
    [Live] public float MaxDamageMultiplier;
    [Live] public float MaxHealth;
    [Live] public float MinDamage;
    [Live] public int RegenDelayTicks;
}

public sealed partial class DropTeamWeapon
{
    [Once] public float NozzleOffset;
    [Once(14, Scale = 10)] public float Range;
    [Once(2)] public int WeaponCount;
    [Once(4)] public WeaponType WeaponType;
}

public sealed partial class DropTeamWeaponCharge
{
    [Once(10)] public int ChargingSpeed;
    [Once] public bool IsSharedPool;
    [Once(10)] public int MaxChargeCount;
    [Once(12)] public int MaxChargeTicks;
    [Once(12)] public int MinChargeTicks;
}

public sealed partial class DropTeamWeaponDamageStackPerk
{
    public float ExtraDamagePerStack;
    public int Lifetime;
    public int StacksMax;
}

public sealed partial class DropTeamWeaponEffect
{
    [Once(Ref)] public uint EffectRulesId;
    [Once(6)] public int StacksToTriggerEffect;
}

public sealed partial class DropTeamWeaponHitCountdownPerk
{
    [Once(16)] public int CooldownTicks;
    [Once] public bool ResetOnTargetChange;
    [Once(7)] public int TargetHitCount;
    [Once(16)] public int TimeoutTicks;
}

public sealed partial class DropTeamWeaponStacks
{
    public float HitMultiplier;
    [Once] public WeaponStackingMode Mode;
    public int StacksTimeoutTicks;
}

public sealed partial class EffectDamageType
{
    public int DamageTypeIndex;
}

public sealed partial class EffectRules
{
    [Once(24)] public uint AvatarId;
    [Once(12, Optional = true)] public int DelayTicks;
    [Once(12, Bias = 1)] public int DurationTicks;
    [Once(Ref)] public uint SourceRulesId;
    [Once(6)] public EffectType Type;
    [Once(2)] public EffectValueType ValueType;
}

public sealed partial class EffectRulesRef
{
    [Once(Ref)] public uint EffectRulesId;
}

public sealed partial class GamePlay
{
    [Live(10, Scale = 1000)] public float CapturePointHealPerInterval;
    [Live(11)] public int CapturePointHealTickInterval;
    [Live(14, Scale = 10000)] public float CapturePointProgressPerTick;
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
    [Live(16, Scale = 1)] public float TowerMaxHealth;
    [Live(10, Scale = 1000)] public float TowerWeakSpotDamageResistance;
    [Live(14, Scale = 1)] public float TowerWeakSpotHealthRegen;
    [Live(11)] public int TowerWeakSpotHealthRegenDelayTicks;
    [Live(11)] public int TowerWeakSpotHealthRegenTickInterval;
}

public sealed partial class InvisibilityAbilityRules
{
    [Once] public int SemiVisibilityDurationTicks;
}

public sealed partial class LinearEffectRules
{
    [Once(15, Scale = 100, Offset = 163f)] public float FinalValue;
    [Once(15, Scale = 100, Offset = 163f)] public float InitialValue;
    [Once(22, Scale = 20000, Offset = 104f)] public float ValueChangePerTick;
}

public sealed partial class DropTeamEffectTrigger
{
    [Once(Ref)] public uint EffectRulesId;
    [Once(1)] public EffectTargetType TargetType;
}

[Add(nameof(PrefabId))]
public sealed partial class Map
{
    [Live(4)] public int PrefabId;
}

public sealed partial class Match
{
    [Live] public string? GameId;
    [Live(16)] public int MaxCombatDurationTicks;
    [Live(16)] public int MaxCombatPreparationDurationTicks;
    [Live(16)] public int MaxPreCombatDurationTicks;
    [Live(18, Scale = 1)] public float MaxScore;
    [Live(5)] public int MinPlayersToStartMatch;
    [Live(1)] public MatchMode Mode;
    [Live(16)] public int PostCombatDurationTicks;
}

public sealed partial class MatchInactivity
{
    [Live(10)] public int InactiveNotifyDelay;
    [Live(10)] public int StopMatchDelay;
}

public sealed partial class NovaAbilityRules
{
    [Once] public float HitRadius;
}

public sealed partial class PeriodicEffectRules
{
    [Once(16)] public int PeriodTicks;
    [Once(23, Scale = 1000)] public float Value;
}

public sealed partial class PeriodicSphereHitAbilityRules
{
    public float FirstStageRadius;
    public int PeriodTicks;
    public float SecondStageRadius;
}

public sealed partial class PterodactylsAbilityRules
{
    [Once] public float FlyDistance;
    [Once] public float HitRadius;
    [Once] public int PeriodTicks;
}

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

public sealed partial class Score
{
    [Live(11)] public int PointAddingInterval;
    public int ScoreDominationDelayTicks;
    public float ScoreDominationMultiplier;
    [Live(12, Scale = 10)] public float TeamScorePerCapturePointPerTick;
    [Live(16, Scale = 10)] public float TeamScorePerKill;
    [Live(16, Scale = 10)] public float TeamScorePerPointCapture;
}

public sealed partial class SpawnArea
{
    [Live(5)] public int SpawnPointCount;
    [Live(5)] public int SpawnZoneIndex;
}

public sealed partial class SpawnPoint
{
    [Live(13, Scale = 10, Offset = 300f)] public Vector3 Position;
    [Live(13, Scale = 10, Offset = 360f)] public float Rotation;
    [Live(Ref)] public uint SpawnPointId;
}

public sealed partial class SummonAbilityRules
{
    [Once] public uint SummonRulesId;
}

public sealed partial class SummonRules
{
    public float Health;
    public int LifetimeTicks;
    [Once(1)] public SummonType SummonType;
}

public sealed partial class SummonShieldRules
{
    [Once(7, Scale = 1)] public float Radius;
}

public sealed partial class TailSweepAbilityRules
{
    [Once(10, Scale = 10)] public float HitRadius;
    [Once(12, Scale = 10)] public float HitSector;
}

public sealed partial class Tokens
{
    [Live] public bool EnableCharity;
    [Live(3)] public int SpawnPriceIncreaseOnDeathLimit;
    [Live(12)] public int TokenAddingInterval;
    [Live(10, Scale = 1)] public float TokensForTowerContest;
    [Live(11)] public int TokensForTowerContestTicks;
    [Live(14)] public uint[]? TokensOnGameJoinTime;
    [Live(12)] public uint[]? TokensOnGameJoinValue;
    [Live(17, Scale = 100)] public float TokensPerCapturedPointPerTick;
    [Live(10, Scale = 1)] public float TokensPerInterval;
    [Live(10)] public uint[]? TokensPerKillStreakSize;
    [Live(10, Scale = 1)] public float TokensPerPointCapture;
    [Live(10, Scale = 1)] public float TokensPerTowerKill;
    [Live(10, Scale = 1)] public float TokensPerTowerWeakSpotKill;
}

public sealed partial class RuleBookVersion
{
    [Live(8)] public uint Version;
}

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

[Tables]
public sealed partial class TableSet
{
    [Capacity(3)] public readonly MultiTable<AbilityDamageRules> AbilityDamageRulesList;
    [Capacity(3)] public readonly MultiTable<AbilityLinearDamageRules> AbilityLinearDamageRulesList;
    [Sent, Capacity(15)] public readonly MultiTable<AbilityOnHitTrigger> AbilityOnHitTriggers;
    [Sent, Capacity(15)] public readonly MultiTable<AbilityOnProjectileHitTrigger> AbilityOnProjectileHitTriggers;
    [Sent] public readonly Table<AbilityRules> AbilityRules;
    [Sent, Capacity(15)] public readonly MultiTable<AbilityStageTrigger> AbilityStageTriggers;
    [Sent] public readonly Table<BiteAbilityRules> BiteAbilityRules;
    [Sent] public readonly Table<BlinkAbilityRules> BlinkAbilityRules;
    [Sent] public readonly Table<Bush> Bush;
    [Sent] public readonly Table<CaptureTower> CaptureTower;
    [Sent] public readonly Table<ChargeAbilityRules> ChargeAbilityRules;
    [Sent] public readonly Table<ConstantEffectRules> ConstantEffectRules;
    public readonly Table<CriticalChanceRules> CriticalChanceRules;
    [Sent] public readonly Table<DamageType> DamageType;
    [Sent] public readonly Table<DamageZone> DamageZone;
    [Sent] public readonly Table<Destructible> Destructible;
    [Sent, Capacity(3)] public readonly MultiTable<DropTeamAbilityDescription> DropTeamAbilityDescriptions;
    [Sent] public readonly Table<DropTeamAccuracyBonusPerk> DropTeamAccuracyBonusPerk;
    public readonly Table<DropTeamArmor> DropTeamArmor;
    public readonly Table<DropTeamArsonistPerk> DropTeamArsonistPerk;
    public readonly Table<DropTeamArtillery> DropTeamArtillery;
    public readonly Table<DropTeamCarapace> DropTeamCarapace;
    public readonly Table<DropTeamCarnoMultihitPerk> DropTeamCarnoMultihitPerk;
    [Sent] public readonly Table<DropTeamChangeCooldownDurationPerk> DropTeamChangeCooldownDurationPerk;
    [Sent] public readonly Table<DropTeamDamageModifierByCharge> DropTeamDamageModifierByCharge;
    [Sent] public readonly Table<DropTeamEmpoweredShotPerk> DropTeamEmpoweredShotPerk;
    public readonly Table<DropTeamFlamethrower> DropTeamFlamethrower;
    [Sent] public readonly Table<DropTeamForceProtection> DropTeamForceProtection;
    [Sent] public readonly Table<DropTeamInfectionPerk> DropTeamInfectionPerk;
    [Sent] public readonly Table<DropTeamLaser> DropTeamLaser;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamLowHealthPerk> DropTeamLowHealthPerk;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamLowWeaponChargePerk> DropTeamLowWeaponChargePerk;
    public readonly Table<DropTeamMark> DropTeamMark;
    [Sent] public readonly Table<DropTeamMember> DropTeamMember;
    [Sent] public readonly Table<DropTeamMemberDetails> DropTeamMemberDetails;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamMemberLives> DropTeamMemberLives;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamMemberTokens> DropTeamMemberTokens;
    [Sent] public readonly Table<DropTeamMine> DropTeamMine;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamMineOnBouncePerk> DropTeamMineOnBouncePerk;
    [Sent] public readonly Table<DropTeamMineOnCollision> DropTeamMineOnCollision;
    public readonly Table<DropTeamMultiHitDamagePerk> DropTeamMultiHitDamagePerk;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamMemberPerks> DropTeamPerks;
    [Sent] public readonly Table<DropTeamPlasmaLance> DropTeamPlasmaLance;
    [Sent] public readonly Table<DropTeamProjectile> DropTeamProjectile;
    [Sent] public readonly Table<DropTeamProjectileAcceleration> DropTeamProjectileAcceleration;
    [Sent] public readonly Table<DropTeamProjectileBallistic> DropTeamProjectileBallistic;
    [Sent] public readonly Table<DropTeamProjectileBounce> DropTeamProjectileBounce;
    public readonly Table<DropTeamProjectileDirectDamage> DropTeamProjectileDirectDamage;
    [Sent] public readonly Table<DropTeamProjectileDispersion> DropTeamProjectileDispersion;
    [Sent] public readonly Table<DropTeamProjectileExplosive> DropTeamProjectileExplosive;
    [Sent] public readonly Table<DropTeamProjectileFollow> DropTeamProjectileFollow;
    [Sent] public readonly Table<DropTeamProjectileOscillation> DropTeamProjectileOscillation;
    [Sent] public readonly Table<DropTeamProjectileVarLifetime> DropTeamProjectileVarLifetime;
    [Sent] public readonly Table<DropTeamProjectileVarSpeed> DropTeamProjectileVarSpeed;
    public readonly Table<DropTeamRage> DropTeamRage;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamRapidFirePerk> DropTeamRapidFirePerk;
    [Sent] public readonly Table<DropTeamResidualDamageZonePerk> DropTeamResidualDamageZonePerk;
    [Sent] public readonly Table<DropTeamSawBlade> DropTeamSawBlade;
    [Sent] public readonly Table<DropTeamSawBladeShotPerk> DropTeamSawBladeShotPerk;
    [Sent(typeof(DropTeamPersonalizer)), Capacity(7)] public readonly MultiTable<DropTeamSpawnPriceTimer> DropTeamSpawnPriceTimers;
    [Sent] public readonly Table<DropTeamSpraygun> DropTeamSpraygun;
    [Sent] public readonly Table<DropTeamTeslaGun> DropTeamTeslaGun;
    [Sent] public readonly Table<DropTeamTeslaGunPerk> DropTeamTeslaGunPerk;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamTokenPerks> DropTeamTokenPerks;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamTowerWeakSpotKillPerk> DropTeamTowerWeakSpotKillPerk;
    [Capacity(7)] public readonly MultiTable<DropTeamWeakSpot> DropTeamWeakSpots;
    [Sent] public readonly Table<DropTeamWeapon> DropTeamWeapon;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamWeaponCharge> DropTeamWeaponCharge;
    public readonly Table<DropTeamWeaponDamageStackPerk> DropTeamWeaponDamageStackPerk;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamWeaponEffect> DropTeamWeaponEffect;
    [Sent(typeof(DropTeamPersonalizer))] public readonly Table<DropTeamWeaponHitCountdownPerk> DropTeamWeaponHitCountdownPerk;
    public readonly Table<DropTeamWeaponStacks> DropTeamWeaponStacks;
    public readonly Table<EffectDamageType> EffectDamageType;
    [Sent] public readonly Table<EffectRules> EffectRules;
    [Sent] public readonly Table<EffectRulesRef> EffectRulesRef;
    [Sent] public readonly Table<GamePlay> GamePlay;
    public readonly Table<InvisibilityAbilityRules> InvisibilityAbilityRules;
    [Sent] public readonly Table<LinearEffectRules> LinearEffectRules;
    [Capacity(7)] public readonly MultiTable<DropTeamEffectTrigger> LowHealthTriggers;
    [Sent] public readonly Table<Map> Map;
    [Sent] public readonly Table<Match> Match;
    [Sent] public readonly Table<MatchInactivity> MatchInactivity;
    public readonly Table<NovaAbilityRules> NovaAbilityRules;
    [Capacity(7)] public readonly MultiTable<DropTeamEffectTrigger> OnKillTriggers;
    [Capacity(7)] public readonly MultiTable<DropTeamEffectTrigger> OnTowerWeakspotDestroyTriggers;
    [Sent] public readonly Table<PeriodicEffectRules> PeriodicEffectRules;
    public readonly Table<PeriodicSphereHitAbilityRules> PeriodicSphereHitAbilityRules;
    public readonly Table<PterodactylsAbilityRules> PterodactylsAbilityRules;
    public readonly Table<RoarAbilityRules> RoarAbilityRules;
    [Sent] public readonly Table<Score> Score;
    [Sent] public readonly Table<SpawnArea> SpawnArea;
    [Sent] public readonly Table<SpawnPoint> SpawnPoint;
    public readonly Table<SummonAbilityRules> SummonAbilityRules;
    [Sent] public readonly Table<SummonRules> SummonRules;
    [Sent] public readonly Table<SummonShieldRules> SummonShieldRules;
    [Sent] public readonly Table<TailSweepAbilityRules> TailSweepAbilityRules;
    [Sent] public readonly Table<Tokens> Tokens;
    [Capacity(7)] public readonly MultiTable<DropTeamEffectTrigger> TowerProximityTriggers;
    [Sent] public readonly Table<RuleBookVersion> Version;
    [Sent, Capacity(7)] public readonly MultiTable<DropTeamEffectTrigger> WeaponHitCountTriggers;
    [Capacity(7)] public readonly MultiTable<DropTeamOnHitEffectTrigger> WeaponHitTriggers;
}
