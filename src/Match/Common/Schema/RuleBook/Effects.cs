namespace Tharn.Common.RuleBook;

/// <summary>What kind of effect it is and how long it lasts; its value lies on the same entity.</summary>
public sealed partial class EffectRules
{
    [Once(24)] public uint AvatarId;
    [Once(12, Optional = true)] public int DelayTicks;
    [Once(12, Bias = 1)] public int DurationTicks;
    [Once(Ref)] public uint SourceRulesId;
    [Once(6)] public EffectType Type;
    [Once(2)] public EffectValueType ValueType;
}

/// <summary>An effect of one value.</summary>
public sealed partial class ConstantEffectRules
{
    [Once(24, Scale = 1000, Offset = 6000f)] public float Value;
}

/// <summary>An effect whose value changes while it lasts.</summary>
public sealed partial class LinearEffectRules
{
    [Once(15, Scale = 100, Offset = 163f)] public float FinalValue;
    [Once(15, Scale = 100, Offset = 163f)] public float InitialValue;
    [Once(22, Scale = 20000, Offset = 104f)] public float ValueChangePerTick;
}

/// <summary>An effect that acts again and again.</summary>
public sealed partial class PeriodicEffectRules
{
    [Once(16)] public int PeriodTicks;
    [Once(23, Scale = 1000)] public float Value;
}

/// <summary>The effect that an effect spreads.</summary>
public sealed partial class EffectRulesRef
{
    [Once(Ref)] public uint EffectRulesId;
}

/// <summary>As what an effect's damage counts.</summary>
public sealed partial class EffectDamageType
{
    public int DamageTypeIndex;
}

/// <summary>What a kind of damage does and shows; its place in the table is its index everywhere else.</summary>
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

/// <summary>How often damage is critical, and what that adds.</summary>
public sealed partial class CriticalChanceRules
{
    public float CarapaceMultiplier;
    public float Chance;
    public float ForceProtectionMultiplier;
    public int GuaranteedCriticalRollNumber;
    public float Multiplier;
}
