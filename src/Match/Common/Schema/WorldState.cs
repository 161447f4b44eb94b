/*
 * Declares the changing state of a match as plain rows and gathers their tables in TableSet, which
 * is the entry point to all of it. One avatar, tower or weapon is spread over rows in several
 * tables, and rows point to each other by uint id; RulesId, RulebookId and StatsId lead to the
 * fixed numbers of the rule book instead. Once and Live give a field's bit width, while Offset,
 * Scale and Bias turn its value into a whole number of zero or more. Table fields marked Sent are
 * shared with receivers, some through a personalizer type. A new field therefore needs a range
 * that fits its bits and a starting value that does no harm.
 */
using Tharn.Common.WorldState.Personalization;

namespace Tharn.Common.WorldState;

public sealed partial class Ability
{
    [Once(Ref)] public uint AvatarId;
    public int ClientServerTickDelta;
    [Once(2)] public int InputIndex;
    public bool IsNextStageActivated;
    /// <summary>
    /// Eleven bits end at 2047, so rule ids must not go beyond that; RulebookId, StatsId and
    /// EffectRulesId below have the same limit.
    /// </summary>
    [Once(11)] public uint RulesId;
    /// <summary>
    /// The initializer makes a new row idle whatever number Idle has; without it the row would
    /// start in the stage numbered 0. Three bits leave room for eight stages.
    /// </summary>
    [Live(3)] public AbilityStage Stage = AbilityStage.Idle;
    /// <summary>
    /// Bias 1 lets -1 be coded as 0 and moves the largest tick from 65535 to 65534. StageStartTick
    /// has no bias, so it must be zero or more.
    /// </summary>
    [Live(16, Bias = 1)] public int StageEndTick;
    [Live(16)] public int StageStartTick;
}

public sealed partial class AbilityHit
{
    /// <summary>
    /// One is the neutral factor; the default of 0 would cancel the damage of a hit for which
    /// nobody set it.
    /// </summary>
    [Once] public float DamageMultiplier = 1;
    [Once] public int DelayTicks;
    [Once] public AbilityStage Stage;
    [Once] public uint TargetId;
}

public sealed partial class AbilitySlot
{
    /// <summary>
    /// A slot only points to an ability; stage and ticks are read from the Ability row with this
    /// id.
    /// </summary>
    [Once] public uint AbilityId;
}

public sealed partial class AimAssist
{
    [Once(3)] public TargetType TargetType;
}

[Add(nameof(MaxHealth), nameof(CurrentHealth))]
public sealed partial class Health
{
    /// <summary>
    /// Four tables use this row: Armor, Carapace, ForceProtection and Health. A change of field or
    /// width affects all four. At scale 10, 23 bits reach 838860.7 in steps of 0.1.
    /// </summary>
    [Live(23, Scale = 10)] public float CurrentHealth;
    public float DamageResistance;
    [Live(23, Scale = 10)] public float MaxHealth;
}

public sealed partial class Assist
{
    /// <summary>
    /// A float, unlike the int ticks elsewhere, so an expiry can fall between two ticks.
    /// </summary>
    public float ExpiresOnTick;
    public uint SourceId;
}

public sealed partial class Avatar
{
    /// <summary>
    /// Minus one is no valid index, so a new row differs from one that uses body 0.
    /// </summary>
    public int BodyIndex = -1;
    public int DeltaTimeWithClient;
    [Live] public bool TharnInited;
    public int GameJoinTick;
    /// <summary>
    /// Starts at -1 so that an avatar with no leave tick differs from one that left at tick 0.
    /// </summary>
    public int GameLeaveTick = -1;
    public int LastInputTime;
    public uint LastSpawnPoint;
    [Live(16)] public int LastSpawnTick;
    [Live(11)] public uint SelectedDropTeamMemberId;
}

[ChangeBits]
public sealed partial class AvatarStatistic
{
    /// <summary>
    /// The eight-bit counters end at 255 when coded, although the uint behind them can count
    /// further.
    /// </summary>
    [Live(8)] public uint Assist;
    [Live(8)] public uint CapturedTowers;
    [Live(8)] public uint CurrentKillStreak;
    [Live(8)] public uint Deaths;
    [Live(8)] public uint KilledByEnvironment;
    [Live(8)] public uint Kills;
    [Live(16)] public int KillStreakTimeOutTick;
    [Live(8)] public uint MaxKillStreak;
}

[ChangeBits]
public sealed partial class AvatarStatisticVolatile
{
    public int BotTimeTicks;
    /// <summary>
    /// Whole points only, up to 1048575; the fraction stays in the float and is not coded.
    /// </summary>
    [Live(20, Scale = 1)] public float DamageToPlayers;
    [Live(20, Scale = 1)] public float DamageToTowers;
    [Live(8)] public int TowersDestroyed;
}

public sealed partial class AvatarTokens
{
    /// <summary>
    /// The float gathers income in fractions, such as a rate of 0.25 per tick, but only whole
    /// tokens up to 65535 are coded. A receiver can thus see a count that differs from the exact
    /// one by part of a token.
    /// </summary>
    [Live(16, Scale = 1)] public float TokenCount;
}

[ChangeBits]
public sealed partial class AvatarVolatile
{
    public int ContestStartTick = -1;
    [Live] public bool ExtrapolatedInput;
    public int ExtrapolatedInputCount;
    public float InputLost = 1;
    public int LastDisclosureTick = -1;
    [Live(16)] public int PlayerSimulationTick;
    public int ReceivedInputCount;
    [Live(Ref)] public uint StandingAtPointId;
}

[ChangeBits]
public sealed partial class BlinkAbility
{
    [Live(16)] public int EndRotationTick;
    [Live(10, Scale = 10)] public float RemainingDistance;
    /// <summary>
    /// Offset 180 makes room for turns both ways: -180 to 180 becomes 0 to 3600, which fits the
    /// 4095 of 12 bits.
    /// </summary>
    [Live(12, Scale = 10, Offset = 180f)] public float RotationPerTick;
}

[Add(nameof(Position), nameof(Rotation))]
public sealed partial class CTransform
{
    /// <summary>
    /// Per axis, -655.35 becomes 0 and 655.35 becomes 131070, just under the 131071 of 17 bits. The
    /// step is 0.01, and a larger world would need more bits or a coarser scale.
    /// </summary>
    [Live(17, Scale = 100, Offset = 655.35f)] [Blend(Linear)] public Vector3 Position;
    /// <summary>
    /// Identity is needed because a default Quaternion is all zeros, which is no rotation.
    /// </summary>
    [Blend(Spherical)] public Quaternion Rotation = Quaternion.Identity;
    /// <summary>
    /// The only part of the rotation with a coded width. It has no offset, so the angle must be
    /// zero or more: -90 has to be given as 270, which is coded as 2700.
    /// </summary>
    [Live(12, Scale = 10)] public float YAxisAngleForSerialization;
}

public sealed partial class CaptureEvent
{
    /// <summary>
    /// The bias codes the starting -1 as 0, so an event without a time is not taken for one at tick
    /// 0.
    /// </summary>
    [Once(16, Bias = 1)] public int Time = -1;
    [Once(Ref)] public uint TowerId;
}

[Add(nameof(RulebookId))]
public sealed partial class CaptureTower
{
    /// <summary>
    /// A full capture of 1 is coded as 1000 of at most 1023, so there is hardly any room above it.
    /// </summary>
    [Live(10, Scale = 1000)] [Blend(Linear)] public float CaptureProgress;
    [Live(11)] public uint CaptureTeamId;
    [Live(2)] public CaptureContestState Contest;
    public int ContestChangedTick;
    /// <summary>
    /// Kept apart from CaptureTeamId, so a tower can have a holder and a contester at the same
    /// time.
    /// </summary>
    [Live(11)] public uint ContestingTeamId;
    public int OwnerChangedTick;
    [Live] public bool Reachable;
    [Once(11)] public uint RulebookId;
    [Live(2)] public CapturePointState State;
}

public sealed partial class HealthRegen
{
    /// <summary>
    /// Two tables use this row, HealthRegen and CarapaceRegen. IsActive is its only Live field, so
    /// amounts and ticks have no coded width.
    /// </summary>
    public float HealthPerInterval;
    [Live] public bool IsActive;
    public int NextRegenTick;
    public int RegenDelayTicks;
    public int RegenIntervalTicks;
}

public sealed partial class ChargeAbility
{
    public int LowSpeedDurationTicks;
}

public sealed partial class CheatHaste;

public sealed partial class CheatTeleport
{
    [Live] public int SpawnPointIndex;
}

[Add(nameof(AccountId), nameof(Name), nameof(DeviceId))]
public sealed partial class Client
{
    /// <summary>
    /// The Add list gives AccountId, Name, DeviceId. All three are nullable strings, so their types
    /// do not reveal a swap.
    /// </summary>
    [Once] public string? AccountId;
    [Once(9)] public int AccountLevel;
    [Once(9)] public int AccountMaxLevel;
    public string? DeviceId;
    public bool IsBotControl;
    public bool IsBotOwner;
    [Once] public string? LeagueGroupId;
    [Once] public string? Name;
    public int Rating;
}

public sealed partial class Combat
{
    [Live(24)] public uint LastDamageSourceId;
    /// <summary>
    /// Minus one stands for no damage yet; 0 would look like a hit at the first tick and could put
    /// a fresh creature in combat.
    /// </summary>
    public int LastDamageTick = -1;
}

public sealed partial class ConnectingClient
{
    [Live] public uint TeamId;
}

public sealed partial class CooldownDurationModifier
{
    [Live] public float DurationModifier;
}

public sealed partial class RandomRoll
{
    public float Chance;
    public int MaxMissStreak;
    /// <summary>
    /// Kept in the row because the count must outlast a single roll; the row serves the
    /// CriticalRoll table.
    /// </summary>
    public int MissStreak;
}

public sealed partial class DamageModifierByCharge
{
    public float DamageMultiplier;
    /// <summary>
    /// The coded companion of the exact multiplier above: 0 to 1 becomes 0 to 100, and seven bits
    /// end at 1.27.
    /// </summary>
    [Live(7, Scale = 100)] public float NormalizedDamageMultiplier;
}

[Add(nameof(RulebookId))]
public sealed partial class DamageZone
{
    public bool FinalState;
    /// <summary>
    /// The step of 0.0001 is ten times finer than that of the two state heights in the rule book,
    /// so slow movement still shows. Heights from -300 to 300 become 0 to 6000000, which fits 23
    /// bits.
    /// </summary>
    [Live(23, Scale = 10000, Offset = 300f)] public float Height;
    [Live] public bool isActive;
    [Live(16, Bias = 1)] public int NextStateTick = -1;
    [Once(11)] public uint RulebookId;
}

public sealed partial class TemporaryDamageZone
{
    public int DestructionTick;
    public uint DropTeamId;
    /// <summary>
    /// Steps of 0.05 from -300 up; 300 becomes 12000 of at most 16383. Coarser than CTransform, but
    /// three bits shorter per axis.
    /// </summary>
    [Live(14, Scale = 20, Offset = 300f)] public Vector3 Position;
}

public sealed partial class Dead
{
    [Live(Ref)] public uint KillerId;
    /// <summary>
    /// Finer than CTransform, at 0.001, but the range begins at -300 instead of -655.35.
    /// </summary>
    [Live(20, Scale = 1000, Offset = 300f)] public Vector3 Position;
    [Live(16)] public int RespawnTick;
}

public sealed partial class DeathByInfection
{
    [Live(16, Scale = 100, Offset = 300f)] public Vector3 HitPoint;
}

public sealed partial class DelayedEffect
{
    /// <summary>
    /// A waiting effect is in DelayedEffectList, apart from the running ones in EffectList, so code
    /// that goes through EffectList does not meet it before its time.
    /// </summary>
    [Live(16)] public int ApplyTick;
    [Once(11)] public uint EffectRulesId;
}

[Add(nameof(RulebookId))]
public sealed partial class Destructible
{
    public int NextRestoredTick = -1;
    [Once(11)] public uint RulebookId;
}

public sealed partial class TharnDimensions
{
    public float Height;
}

public sealed partial class TharnWeakSpot
{
    [Once(Ref)] public uint AvatarId;
    public int WeakSpotIndex;
}

public sealed partial class Effect
{
    public uint AbilityId;
    [Once(11)] public uint EffectRulesId;
    /// <summary>
    /// The bias codes the starting -1 as 0, so an effect with no end set differs from one that ends
    /// at tick 0. DurationTicks in EffectRules has the same bias.
    /// </summary>
    [Live(16, Bias = 1)] public int EndTick = -1;
    public int StartTick;
    /// <summary>
    /// Repeats the type from EffectRules, so the kind can be tested without looking up the rule;
    /// the two must agree.
    /// </summary>
    [Once(6)] public EffectType Type;
}

public sealed partial class EffectModifiers
{
    /// <summary>
    /// A fresh row changes nothing: multipliers start at 1, flat amounts, ratios and the knock back
    /// at zero, flags at false. A new multiplier needs its own "= 1", or it would wipe out what it
    /// is applied to.
    /// </summary>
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
    /// <summary>
    /// The four dispersion factors, decrease and increase for H and V, have the same names in
    /// WeaponShotMods; keep the two sets in step.
    /// </summary>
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

public sealed partial class ElectricArcEmitter
{
    public float AccumulatedDamage;
    public int BounceCount;
    public int BounceCountIncreaseTick;
    public bool Bounced;
    public int CreationTick;
    public uint DropTeamId;
    public uint OwnerId;
    public int WorkTillTick;
}

public sealed partial class ElectricArc
{
    /// <summary>
    /// Holds an id instead of a position, so the place of the arc is read from another entity and
    /// moves with it.
    /// </summary>
    [Live(Ref)] public uint TransformId;
}

public sealed partial class Eliminated
{
    public int EliminationTick;
}

public sealed partial class ExplodingLaser
{
    public int ExplosionTick;
}

public sealed partial class LastDamage
{
    /// <summary>
    /// Serves the shield through the ForceProtectionLastDamage table; the bias lets "not hit yet"
    /// be coded as 0.
    /// </summary>
    [Live(16, Bias = 1)] public int LastDamageTick = -1;
}

[Add(nameof(HealPerInterval), nameof(HealIntervalTicks), nameof(IsEnabled))]
public sealed partial class HealingArea
{
    [Live] public int HealIntervalTicks;
    [Live(Scale = 1)] public float HealPerInterval;
    [Live] public bool IsEnabled;
    /// <summary>
    /// Not in the Add list, so it needs its own assignment if the first heal is to wait.
    /// </summary>
    [Live] public int NextHealTick;
}

public sealed partial class HealingAreaTimer
{
    [Live] public bool CanHeal;
    [Live] public int HealingStartTick;
    [Live] public int LastHealingAreaCollisionTick;
    [Live] public int TicksToStartHeal;
}

[Add(nameof(BushEnterTick))]
public sealed partial class InBush
{
    public int BushEnterTick = -1;
    [Live(8, Bias = 1)] public int BushIndex = -1;
    /// <summary>
    /// Separate from BushEnterTick: one tick tells when the stay began, the other when contact was
    /// last seen, so renewing the contact does not restart the stay.
    /// </summary>
    public int LastCollisionTick = -1;
}

public sealed partial class IncomingDamageInfo
{
    [Once(5, SnapshotBits = 4)] public DamageFlags Flags;
    [Once(Ref)] public uint SourceId;
}

public sealed partial class Heal
{
    public uint AbilityId;
    /// <summary>
    /// The row lies with the receiver and names its Source, the reverse of Damage, which lies with
    /// the dealer and names its target.
    /// </summary>
    [Live(17, Scale = 1)] public float Amount;
    [Live(Ref)] public uint Source;
    [Live(16)] public int Tick;
    public HealType Type;
}

[Add(nameof(DamageZoneEnterTick))]
public sealed partial class InDamageZone
{
    public int DamageZoneEnterTick = -1;
    /// <summary>
    /// Six bits with bias 1 hold -1 to 62, with -1 for no zone.
    /// </summary>
    [Live(6, Bias = 1)] public int DamageZoneIndex = -1;
    public int LastCollisionTick = -1;
    public int NextDamageTick = -1;
}

public sealed partial class Input
{
    public BitMask AbilityButtonPressedMask;
    public int ClientTick;
    public bool FireButtonPressed;
    public Vector3 LookPoint;
    public Vector2 MoveDirection;
}

[Add(nameof(KillerId))]
public sealed partial class Kill
{
    /// <summary>
    /// Names only the killer, so the victim is the entity that has the row. KillEvent is an entry
    /// in a list and must name both.
    /// </summary>
    public uint KillerId;
}

public sealed partial class KillEvent
{
    [Once(11, Optional = true)] public uint KillerAbilityRulesId;
    [Once(11)] public uint KillerDropTeamId;
    [Once(Ref)] public uint KillerId;
    [Once(16)] public int Time;
    [Once(Ref)] public uint VictimId;
}

public sealed partial class KnockBackEffect
{
    /// <summary>
    /// Components from -1 to 1 become 0 to 2000, within the 2047 of 11 bits, so the vector must not
    /// be longer than one.
    /// </summary>
    [Live(11, Scale = 1000, Offset = 1f)] public Vector3 Direction;
}

public sealed partial class Laser
{
    [Live(16)] public int ActivationTick;
    [Live] public bool IsActive;
}

public sealed partial class LifeSpawnData
{
    [Live(4)] public int LifeCount;
    [Live(16)] public int NextSpawnTick;
}

public sealed partial class LowHealthPerk
{
    [Live(16)] public int ActivationTick;
    [Live] public bool IsActivated;
    public float LowHealthThreshold;
}

public sealed partial class LowWeaponChargePerk
{
    [Live] public int ActivationTick;
}

public sealed partial class MarkDamageCounter
{
    public int LastDamageTick;
    public uint TargetId;
    /// <summary>
    /// Counted per TargetId, so damage to one enemy does not bring the mark closer for another.
    /// </summary>
    public float TotalDamage;
}

[ChangeBits]
public sealed partial class MarkOwner
{
    [Live] public bool IsActive;
    public int MarkDestroyTick;
    [Live(6, Scale = 50)] public float Progress;
    /// <summary>
    /// Progress is coded in steps of 0.02, so gains and decay belong here; adding 0.005 to a value
    /// rounded to that step could be lost again and again.
    /// </summary>
    public float ProgressExact;
    [Live(Ref)] public uint TargetId;
}

public sealed partial class Match
{
    [Live(3)] public MatchEndReason EndReason;
    public int PointAddingTick;
    public int StateChangeTick;
    [Live(3)] public MatchState StateId;
    [Live(16)] public int StateTimeout;
    public int TokenAddingTick;
    [Live(11)] public uint WinnerTeamId;
}

public sealed partial class MatchInactivity
{
    [Live(16, Bias = 1)] public int InactivityStartTime;
    [Live(11)] public uint TeamId;
}

public sealed partial class Mine
{
    public int DetonationTick;
    public float FlatDamageBonus;
    /// <summary>
    /// Coded in half units up to 31.5, the same step as the radius bonuses in
    /// DropTeamMineOnBouncePerk.
    /// </summary>
    [Once(6, Scale = 2, Optional = true)] public float FlatRadiusBonus;
    [Once(14, Scale = 20, Offset = 300f)] public Vector3 Position;
}

public sealed partial class Movement
{
    public Vector2 MovementDirection;
    public float TravelledDistance;
    /// <summary>
    /// Distance per tick, not per second. Components from -100 to 100 become 0 to 200000, within
    /// the 262143 of 18 bits.
    /// </summary>
    [Live(18, Scale = 1000, Offset = 100f)] public Vector3 VelocityPerTick;
}

public sealed partial class NeedleGunHitCounter
{
    [Live(8)] public int HitCount;
    public int LastUpdated;
    [Live(Ref)] public uint SourceAvatarId;
    [Live(11)] public uint SourceDropTeamId;
    [Live(16, Bias = 1)] public int SpawnAtTick = -1;
}

public sealed partial class Damage
{
    public uint AbilityId;
    /// <summary>
    /// Whole points up to 131071; a hit of less than one point can be coded as 0.
    /// </summary>
    [Once(17, Scale = 1)] public float Amount;
    [Once(5)] public int DamageTypeIndex;
    [Once(5, SnapshotBits = 4)] public DamageFlags Flags;
    public int HitCount;
    [Once(Ref)] public uint TargetId;
    [Once(16)] public int Tick;
    [Once(Ref, Optional = true)] public uint WeakSpotId;
}

public sealed partial class Rage
{
    [Live(14, Scale = 10000)] public float ActivationProgress;
    [Live] public bool IsActive;
    public int NextStateTick;
}

public sealed partial class RapidFirePerk
{
    public int HitCount;
    [Live(16)] public int NextStageTick;
    [Live(4)] public int Stage;
}

public sealed partial class SniperProjectileImpactCounter
{
    [Live] public int Count;
}

public sealed partial class SpawnArea
{
    public int NextSpawnPoint;
    [Once(11)] public uint RulebookId;
}

public sealed partial class SpawnInput
{
    public uint SelectedTharnItemId;
    public uint SelectedSpawnPointId;
}

public sealed partial class Summon
{
    /// <summary>
    /// An object reference without a coded width, unlike the ids beside it; readers must allow for
    /// null.
    /// </summary>
    public ISummonBody? Body;
    [Once(Ref)] public uint OwnerId;
    [Once(11)] public uint RulesId;
    [Once(16)] public int UnsummonTick;
}

[Add(nameof(From), nameof(To))]
public sealed partial class SwarmTransform
{
    [Once(17, Scale = 100, Offset = 655.35f)] public Vector2 From;
    /// <summary>
    /// From and To are marked Once and stay as they were set, while Position moves and is blended.
    /// All three share the coding of CTransform, but in two dimensions.
    /// </summary>
    [Live(17, Scale = 100, Offset = 655.35f)] [Blend(Linear)] public Vector2 Position;
    [Once(17, Scale = 100, Offset = 655.35f)] public Vector2 To;
}

public sealed partial class TargetsHitByWeapon
{
    public float Damage;
    [Live] public int EffectDisposeTick;
    [Live] public int HitCount;
    [Live] public uint TargetId;
}

public sealed partial class TeamLives
{
    [Live(4)] public int ConnectedPlayerCount;
    [Live(4)] public int EliminatedPlayerCount;
}

[Add(nameof(TeamId))]
public sealed partial class TeamRef
{
    [Live(11)] public uint TeamId;
}

public sealed partial class TeamScore
{
    [Live(17, Scale = 1)] public float Score;
    /// <summary>
    /// Minus one means that no domination is running; ScoreDominationDelayTicks in the rule book is
    /// the delay that belongs to it.
    /// </summary>
    public int ScoreDominationStartTick = -1;
    public float ScoreToAdd;
}

public sealed partial class TokensForContestTowerFlag
{
    [Live] public uint PlayerId;
}

public sealed partial class TokenSpawnData
{
    [Live(16)] public int LastCombatLifeTimeTicks;
    [Live(16)] public int MinPriceTick;
    [Live(5)] public int SpawnCount;
}

public sealed partial class TowerKill
{
    [Live] public uint KillerId;
}

public sealed partial class TowerProximityPerk
{
    public float Range;
    [Live(Ref)] public uint TowerId;
}

public sealed partial class TowerWeakSpot
{
    [Once(Ref)] public uint TowerId;
}

public sealed partial class TowerWeakSpotKillPerk
{
    [Live(16)] public int ActivationTick;
}

public sealed partial class Weapon
{
    /// <summary>
    /// The charge is reached by id and not stored here, so several weapons can point to one
    /// WeaponCharge row and draw on the same pool.
    /// </summary>
    [Once(Ref)] public uint ChargeId;
    [Once(Ref)] public uint OwnerId;
    [Once(11)] public uint StatsId;
    [Once(2)] public int WeaponIndex;
}

public sealed partial class WeaponCharge
{
    [Once(Ref)] public uint AvatarId;
    [Live(16)] public int ChargeTick;
    [Live(10)] public int CurrentChargeCount;
    [Live(16)] public int DecreasedAt;
    [Live(11)] public uint RulesId;
}

public sealed partial class WeaponEffect
{
    [Live(16)] public int LastActivationStacks;
    [Live(16)] public int NextActivationStacks;
}

public sealed partial class WeaponHitCountdownPerk
{
    public int CooldownTillTick;
    public int LastHitTick;
    public int RemainingHits;
    public uint TargetId;
}

public sealed partial class WeaponSawBlade
{
    [Live] public bool IsActive;
    public uint SawProjectileId;
}

public sealed partial class WeaponShot
{
    [Live(16)] public int CooldownTillTick;
    /// <summary>
    /// Room for a fraction of a projectile, up to 1.27 in steps of 0.01.
    /// </summary>
    [Live(7, Scale = 100, Optional = true)] public float ProjectileDebt;
    [Live(16)] public int ShotsFired;
    /// <summary>
    /// Trails ShotsFired, and the difference is what is left to do: 7 fired and 5 handled leave 2.
    /// It has no coded width, whereas ShotsFired is Live.
    /// </summary>
    public int ShotsHandled;
    /// <summary>
    /// Offset 600 at scale 100 covers -600 to 710.71 per axis; 600 becomes 120000 of at most
    /// 131071.
    /// </summary>
    [Live(17, Scale = 100, Offset = 600f)] public Vector3 TargetPosition;
}

public sealed partial class WeaponShotMods
{
    public int BonusProjectilesPerShot;
    public float DispersionDecreaseMultiplierH = 1;
    public float DispersionDecreaseMultiplierV = 1;
    public float DispersionIncreaseMultiplierH = 1;
    public float DispersionIncreaseMultiplierV = 1;
    public bool IsEmpowered;
    public float RangeFlatBonus = 1;
    public float RangeMultiplier = 1;
}

public sealed partial class WeaponSlot
{
    /// <summary>
    /// As with abilities, the slot has only the id; the Weapon row with that id leads on to owner,
    /// charge and rules.
    /// </summary>
    [Once] public uint WeaponId;
}

public sealed partial class WeaponStacks
{
    public uint LastTargetId;
    public uint RulesId;
    [Live(16)] public int Stacks;
    /// <summary>
    /// Keeps the fractions that the whole number in Stacks drops, so partial stacks can add up.
    /// </summary>
    public float StacksExact;
    public int TimeoutTick;
}

public sealed partial class WeaponTarget
{
    [Live] public uint TargetId;
}

public sealed partial class WeaponTransform
{
    [Live] public bool CanShoot;
    /// <summary>
    /// UnitZ gives a new row a usable direction, where the default would have no length. The coding
    /// steps by 0.01 per axis, so a decoded vector is only about one long and should be normalized
    /// where its length matters.
    /// </summary>
    [Live(8, Scale = 100, Offset = 1f)] [Blend(Spherical)] public Vector3 Direction = Vector3.UnitZ;
    /// <summary>
    /// Offset 200 takes angles of both signs: -200 to 200 becomes 0 to 4000, within 4095.
    /// </summary>
    [Live(12, Scale = 10, Offset = 200f)] public float GunAngleX;
    [Live(12, Scale = 10, Offset = 200f)] public float LeverAngleY;
    [Blend(Linear)] public Vector3 Point;
}

[Tables]
public sealed partial class TableSet
{
    /// <summary>
    /// Readonly fixes which table object a field holds, not its rows, which change throughout the
    /// match.
    /// </summary>
    [Sent] public readonly Table<Ability> Ability;
    [Capacity(7)] public readonly MultiTable<AbilityHit> AbilityHits;
    [Capacity(3)] public readonly MultiTable<AbilitySlot> AbilitySlots;
    [Sent] public readonly Table<AimAssist> AimAssist;
    [Sent] public readonly Table<Health> Armor;
    [Capacity(20)] public readonly MultiTable<Assist> AssistList;
    [Sent] public readonly Table<Avatar> Avatar;
    [Sent] public readonly Table<AvatarStatistic> AvatarStatistic;
    [Sent] public readonly Table<AvatarStatisticVolatile> AvatarStatisticVolatile;
    /// <summary>
    /// The personalizer type lets the content depend on who receives it. Plain Sent has no such
    /// step, so a new table with private data needs a personalizer too.
    /// </summary>
    [Sent(typeof(AvatarPersonalizer))] public readonly Table<AvatarTokens> AvatarTokens;
    [Sent(typeof(AvatarPersonalizer))] public readonly Table<AvatarVolatile> AvatarVolatile;
    [Sent(typeof(AbilityPersonalizer))] public readonly Table<BlinkAbility> BlinkAbility;
    [Sent] public readonly Table<CTransform> BlockedTransform;
    [Sent, Capacity(6)] public readonly MultiTable<CaptureEvent> CaptureEvents;
    [Sent] public readonly Table<CaptureTower> CaptureTower;
    [Sent] public readonly Table<Health> Carapace;
    [Sent] public readonly Table<HealthRegen> CarapaceRegen;
    [Sent(typeof(AbilityPersonalizer))] public readonly Table<ChargeAbility> ChargeAbility;
    /// <summary>
    /// The row type has no fields: whether the row exists is the whole state.
    /// </summary>
    [Sent] public readonly Table<CheatHaste> CheatHaste;
    public readonly Table<CheatTeleport> CheatTeleport;
    [Sent] public readonly Table<Client> Client;
    [Sent] public readonly Table<Combat> Combat;
    public readonly Table<ConnectingClient> ConnectingClient;
    [Sent] public readonly Table<CooldownDurationModifier> CooldownDurationModifier;
    public readonly Table<RandomRoll> CriticalRoll;
    [Sent] public readonly Table<CTransform> CTransform;
    [Sent] public readonly Table<DamageModifierByCharge> DamageModifierByCharge;
    [Sent] public readonly Table<DamageZone> DamageZone;
    [Sent, Capacity(63)] public readonly MultiTable<TemporaryDamageZone> DamageZoneList;
    [Sent] public readonly Table<Dead> Dead;
    [Sent] public readonly Table<DeathByInfection> DeathByInfection;
    [Sent, Capacity(60)] public readonly MultiTable<DelayedEffect> DelayedEffectList;
    [Sent] public readonly Table<Destructible> Destructible;
    [Sent] public readonly Table<TharnDimensions> TharnDimensions;
    [Sent] public readonly Table<TharnWeakSpot> TharnWeakSpot;
    [Sent, Capacity(60)] public readonly MultiTable<Effect> EffectList;
    /// <summary>
    /// Not Sent, although EffectList is: a receiver gets the effects but not these combined values.
    /// </summary>
    public readonly Table<EffectModifiers> EffectModifiers;
    [Capacity(8)] public readonly MultiTable<ElectricArcEmitter> ElectricArcEmitterList;
    [Sent, Capacity(31)] public readonly MultiTable<ElectricArc> ElectricArcList;
    [Sent] public readonly Table<Eliminated> Eliminated;
    [Sent] public readonly Table<ExplodingLaser> ExplodingLaser;
    [Sent] public readonly Table<Health> ForceProtection;
    [Sent] public readonly Table<LastDamage> ForceProtectionLastDamage;
    public readonly Table<HealingArea> HealingArea;
    public readonly Table<HealingAreaTimer> HealingAreaTimer;
    [Sent] public readonly Table<Health> Health;
    [Sent] public readonly Table<HealthRegen> HealthRegen;
    [Sent] public readonly Table<InBush> InBush;
    [Sent(typeof(AvatarPersonalizer)), Capacity(7)] public readonly MultiTable<IncomingDamageInfo> IncomingDamageList;
    /// <summary>
    /// Heal rows have three lists: due now, due later and history. Only the history is Sent, so a
    /// heal has to be copied there to be seen.
    /// </summary>
    [Capacity(15)] public readonly MultiTable<Heal> IncomingHealing;
    [Capacity(31)] public readonly MultiTable<Heal> IncomingHealingDelayed;
    [Sent, Capacity(31)] public readonly MultiTable<Heal> IncomingHealingHistory;
    [Sent] public readonly Table<InDamageZone> InDamageZone;
    public readonly Table<Input> Input;
    public readonly Table<Kill> Kill;
    [Sent, Capacity(6)] public readonly MultiTable<KillEvent> KillEvents;
    [Sent] public readonly Table<KnockBackEffect> KnockBackEffect;
    [Sent] public readonly Table<Laser> Laser;
    [Sent(typeof(AvatarPersonalizer)), Capacity(7)] public readonly MultiTable<LifeSpawnData> LifeSpawnDataList;
    [Sent(typeof(AvatarPersonalizer))] public readonly Table<LowHealthPerk> LowHealthPerk;
    public readonly Table<LowWeaponChargePerk> LowWeaponChargePerk;
    [Capacity(12)] public readonly MultiTable<MarkDamageCounter> MarkDamageCounterList;
    [Sent(typeof(MarkPersonalizer))] public readonly Table<MarkOwner> MarkOwner;
    [Sent] public readonly Table<Match> Match;
    [Sent] public readonly Table<MatchInactivity> MatchInactivity;
    [Sent, Capacity(63)] public readonly MultiTable<Mine> MineList;
    [Sent] public readonly Table<Movement> Movement;
    [Sent] public readonly Table<NeedleGunHitCounter> NeedleGunHits;
    /// <summary>
    /// Damage follows the same three steps as healing, and again only the history is Sent, here
    /// through a personalizer.
    /// </summary>
    [Capacity(15)] public readonly MultiTable<Damage> OutgoingDamage;
    [Capacity(63)] public readonly MultiTable<Damage> OutgoingDamageDelayed;
    [Sent(typeof(AvatarPersonalizer)), Capacity(63)] public readonly MultiTable<Damage> OutgoingDamageHistory;
    [Sent] public readonly Table<Rage> Rage;
    [Sent(typeof(AvatarPersonalizer))] public readonly Table<RapidFirePerk> RapidFirePerk;
    public readonly Table<SniperProjectileImpactCounter> SniperProjectileImpactCounter;
    [Sent] public readonly Table<SpawnArea> SpawnArea;
    public readonly Table<SpawnInput> SpawnInput;
    [Sent] public readonly Table<Summon> Summon;
    [Sent] public readonly Table<SwarmTransform> SwarmTransform;
    [Capacity(7)] public readonly MultiTable<TargetsHitByWeapon> TargetsHitByWeaponHistory;
    [Sent] public readonly Table<TeamLives> TeamLives;
    [Sent] public readonly Table<TeamRef> TeamRef;
    [Sent] public readonly Table<TeamScore> TeamScore;
    [Capacity(7)] public readonly MultiTable<TokensForContestTowerFlag> TokensForContestTowerFlags;
    [Sent(typeof(AvatarPersonalizer)), Capacity(7)] public readonly MultiTable<TokenSpawnData> TokenSpawnDataList;
    public readonly Table<TowerKill> TowerKill;
    [Sent(typeof(AvatarPersonalizer))] public readonly Table<TowerProximityPerk> TowerProximityPerk;
    [Sent] public readonly Table<TowerWeakSpot> TowerWeakSpot;
    /// <summary>
    /// Shares the TowerKill row type with the table TowerKill; only the table tells whether a tower
    /// or a weak spot fell.
    /// </summary>
    public readonly Table<TowerKill> TowerWeakSpotKill;
    [Sent(typeof(AvatarPersonalizer))] public readonly Table<TowerWeakSpotKillPerk> TowerWeakSpotKillPerk;
    [Sent] public readonly Table<Weapon> Weapon;
    [Sent(typeof(WeaponChargePersonalizer))] public readonly Table<WeaponCharge> WeaponCharge;
    [Sent(typeof(AvatarPersonalizer))] public readonly Table<WeaponEffect> WeaponEffect;
    [Sent(typeof(AvatarPersonalizer))] public readonly Table<WeaponHitCountdownPerk> WeaponHitCountdownPerk;
    [Sent] public readonly Table<WeaponSawBlade> WeaponSawBlade;
    [Sent] public readonly Table<WeaponShot> WeaponShot;
    [Sent] public readonly Table<WeaponShotMods> WeaponShotMods;
    [Capacity(3)] public readonly MultiTable<WeaponSlot> WeaponSlots;
    [Sent(typeof(AvatarPersonalizer))] public readonly Table<WeaponStacks> WeaponStacks;
    [Capacity(30)] public readonly MultiTable<WeaponTarget> WeaponTargetList;
    [Sent] public readonly Table<WeaponTransform> WeaponTransform;
}
