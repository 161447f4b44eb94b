using Tharn.Meta;

namespace Tharn.Common.RuleBook;

/// <summary>One creature that a player brought; all that it has lies on the same entity.</summary>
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

/// <summary>The equipment of the creature, by catalog id.</summary>
public sealed partial class DropTeamMemberDetails
{
    [Once(8)] public int AmmoId;
    [Once(8)] public int ArmorId;
    [Once(8)] public int BarrelId;
    [Once(8)] public int ImplantId;
    [Once(8)] public int ReactorId;
    [Once(8)] public int ScopeId;
}

/// <summary>Its lives in the elimination mode.</summary>
public sealed partial class DropTeamMemberLives
{
    [Once(16)] public int InitialCooldownTicks;
    [Once(4)] public int InitialLiveCount;
}

/// <summary>What it costs and pays in the conquest mode.</summary>
public sealed partial class DropTeamMemberTokens
{
    [Once(14)] public int MinSpawnPrice;
    [Once(10, Scale = 200)] public float PriceIncreasePerTickInCombat;
    public uint TokenRewardWhenAssisted;
    public uint TokenRewardWhenKilled;
}

/// <summary>How its price falls after each death; the last item repeats.</summary>
public sealed partial class DropTeamSpawnPriceTimer
{
    [Once(14)] public int MaxSpawnPrice;
    [Once(16)] public int TimerDurationTicks;
}

/// <summary>One ability slot of the creature.</summary>
public sealed partial class DropTeamAbilityDescription
{
    [Once(2)] public AbilityMetaState MetaState;
    [Once(3)] public int Rarity;
    [Once(Ref)] public uint RulesId;
}

/// <summary>One weak spot of its body, in the body's order.</summary>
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

/// <summary>The creature has armor before its health.</summary>
public sealed partial class DropTeamArmor
{
    public float DamageResistanceMultiplier;
    public int HealthRegenPerTick;
    public float MaxArmor;
    public int RegenDelayTicks;
    public int RegenIntervalTicks;
}

/// <summary>The creature has a carapace that grows again.</summary>
public sealed partial class DropTeamCarapace
{
    public float DamageMultiplier;
    public float HealthPerRegenInterval;
    public float InitialHealth;
    public int RegenDelayTicks;
    public int RegenIntervalTicks;
}

/// <summary>The creature has a shield that comes back whole after a pause.</summary>
public sealed partial class DropTeamForceProtection
{
    [Once(12)] public int FullRegenCooldownTicks;
    public float MaxHealth;
    [Once(12)] public int NoDamageRegenCooldownTicks;
}

/// <summary>The creature marks an enemy that it has damaged enough.</summary>
public sealed partial class DropTeamMark
{
    public float DamageDecayPerInterval;
    public float DamageToTrigger;
    public float MarkCarapaceDamageMultiplier;
    public float MarkDamageMultiplier;
    public int MarkTimeOutTicks;
}

/// <summary>The creature's damage makes it rage.</summary>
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
