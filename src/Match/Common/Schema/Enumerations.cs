namespace Tharn.Common;

public enum AbilityStage
{
    Cooldown = 0,
    Idle = 1,
    FirstStageCharge = 2,
    FirstStage = 3,
    SecondStageCharge = 4,
    SecondStage = 5,
}

public enum AbilityType
{
    None = 0,
    Bite = 1,
    TailSweep = 2,
    Sniper = 3,
    Charge = 4,
    Roar = 5,
    Haste = 6,
    Nova = 7,
    Pterodactyls = 8,
    Blink = 9,
    SummonShield = 10,
    Artillery = 11,
    Invisibility = 12,
}

public enum AbilityKind
{
    SingleStage = 0,
    TwoStages = 1,
    TwoStagesAuto = 2,
    Toggle = 3,
}

public enum AbilityLagCompensationMode
{
    Disabled = 0,
    Enabled = 1,
    EnabledWhenActive = 2,
}

public enum AbilityMetaState
{
    Active = 0,
    Locked = 1,
    Unavailable = 2,
}

/// <summary>
/// What can work on a creature for a while. A new one also needs its rule in <c>EffectHandlerFactory</c>, its facts in <c>EffectUtils</c>,
/// and to be seen an icon in <c>StatusEffectsIconUpdater</c> and a look in <c>effectfx.asset</c>.
/// </summary>
public enum EffectType
{
    Haste = 0,
    DamageBoost = 1,
    Root = 2,
    KnockBack = 3,
    DamageResistance = 4,
    Sniper = 5,
    HealOverTime = 6,
    AttackCooldownReduction = 7,
    Invisibility = 8,
    Slow = 9,
    RotationSpeed = 10,
    LifeSteal = 12,
    WeaponLifeSteal = 13,
    AbilityLifeSteal = 14,
    DamageOverTime = 15,
    MTharnDamageBoost = 16,
    LTharnDamageBoost = 17,
    DamageVulnerability = 18,
    DontStop = 20,
    SlowEmpathy = 21,
    VulnerabilityEmpathy = 22,
    HealByPercentageOfAbsentHealth = 23,
    SelfSlow = 24,
    BurnPercentage = 25,
    EffectSpread = 26,
    DamageReduction = 27,
    BlockReloading = 28,
    ExplosionRadiusMultiplier = 29,
    AdditionalBulletsPerShot = 30,
    DamageResistanceFlak = 31,
    DamageResistanceRockets = 32,
    ArtilleryMode = 33,
    ProjectileGravity = 34,
    WeaponRangeModify = 35,
    DispersionMultiplierV = 36,
    DispersionMultiplierH = 37,
    ProjectileSpeedMultiplier = 38,
    HiddenInBush = 39,
}

public enum EffectValueType
{
    None = 0,
    ConstantValue = 1,
    DynamicValue = 2,
    PeriodicValue = 3,
}

public enum EffectTargetType
{
    Self = 0,
    Enemy = 1,
}

/// <summary>Which hits fire an on-hit trigger, read as a bit set.</summary>
[Flags]
public enum HitTargetType
{
    None = 0,
    EnemyWeakSpot = 1,
    Enemy = 2,
    All = 3,
}

/// <summary>What an aim, a hit effect or a target registry points at.</summary>
public enum TargetType
{
    Tharn = 0,
    TharnWeakSpot = 1,
    Tower = 2,
    TowerWeakSpot = 3,
    Summon = 4,
}

public enum SummonType
{
    None = 0,
    Shield = 1,
}

public enum WeaponType
{
    Bullet = 0,
    Flame = 1,
    Laser = 2,
    NailGun = 3,
    ExplodingLaser = 4,
    ImpulseRifle = 5,
    NeedleGun = 6,
    Flak = 7,
    Grenade = 8,
    Spray = 9,
    PlasmaLance = 10,
    Rocket = 11,
    TeslaGun = 12,
    SawBlade = 13,
    Artillery = 14,
    PlasmaGun = 15,
}

/// <summary>What builds weapon stacks.</summary>
public enum WeaponStackingMode
{
    OnHit = 0,
    OnDamage = 1,
}

public enum MatchMode
{
    Conquest = 0,
    Elimination = 1,
}

public enum MatchState
{
    PreCombat = 0,
    CombatPreparation = 1,
    Combat = 2,
    PostCombat = 3,
    ReadyToDispose = 4,
}

public enum MatchEndReason
{
    None = 0,
    Timeout = 1,
    Score = 2,
    Elimination = 3,
    SpawnTimeout = 4,
}

public enum CapturePointState
{
    Neutral = 0,
    Capturing = 1,
    Neutralizing = 2,
    Captured = 3,
}

public enum CaptureContestState
{
    Uncontested = 0,
    SingleTeam = 1,
    MultipleTeams = 2,
}
