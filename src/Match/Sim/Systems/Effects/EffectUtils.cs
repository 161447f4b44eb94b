/*
 * Holds a table of fixed facts per effect type, and the arithmetic that turns an effect's rules
 * into a number for the current tick. Describe fills the table once, indexed by the enum's value,
 * and the small getters read from it; EffectSystem uses them to choose what a client applies.
 * GetNumericValue gives an effect's strength, and the Update methods merge such a value into a
 * modifier field so that effects do not add up.
 */
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>What happens to the effects that a creature already has when another one comes.</summary>
public enum EffectStackingType
{
    OverrideOld = 0,
    OverrideOldFromSameSource = 1,
    IgnoreNew = 2,
    IgnoreNewFromSameSource = 3,
    KeepAll = 4,
}

/// <summary>The facts about each kind of status effect, and how its value is worked out.</summary>
public static class EffectUtils
{
    public const float MinWeaponShotCooldown = 0.01f;

    /// <summary>
    /// Highest enum value plus one, not the number of names, so that arrays of this length can be
    /// indexed by any declared type.
    /// </summary>
    public static readonly int EffectTypeCount = (int)Enum.GetValues<EffectType>().Max() + 1;

    /// <param name="IsPredicted">Clients create and apply it themselves.</param>
    /// <param name="IsVisible">Clients apply what the server sends, for display.</param>
    /// <param name="IsHarmful">Shown as a bad thing.</param>
    /// <param name="DisplayApplicationFx">Its start is shown on the creature.</param>
    /// <param name="StackingType">How it meets effects that are already there.</param>
    public readonly record struct EffectDesc(
        bool IsPredicted, bool IsVisible, bool IsHarmful, bool DisplayApplicationFx, EffectStackingType StackingType);

    /// <summary>
    /// Must stay below EffectTypeCount: static fields are initialised in textual order, and
    /// Describe would otherwise build an array of length 0 and fail on its first write.
    /// </summary>
    private static readonly EffectDesc[] Effects = Describe();

    public static EffectDesc GetEffectDesc(EffectType type) => Effects[(int)type];

    public static bool IsPredicted(EffectType type) => Effects[(int)type].IsPredicted;

    public static bool IsVisible(EffectType type) => Effects[(int)type].IsVisible;

    public static EffectStackingType GetStackingType(EffectType type) => Effects[(int)type].StackingType;

    /// <summary>
    /// Linear search that returns the first match, or null if the list holds none; further effects
    /// with the same rules are not reported.
    /// </summary>
    public static Effect? FindEffect(ComponentList<Effect> list, uint effectRulesId)
    {
        foreach (var effect in list)
        {
            if (effect.EffectRulesId == effectRulesId) return effect;
        }

        return null;
    }

    public static Effect? FindEffect(ComponentList<Effect> list, EffectType type)
    {
        foreach (var effect in list)
        {
            if (effect.Type == type) return effect;
        }

        return null;
    }

    /// <summary>
    /// Removes the first effect of the type only and does nothing if there is none. Returning right
    /// after the deletion is what makes the forward loop correct.
    /// </summary>
    public static void DeleteEffect(ComponentList<Effect> list, EffectType type)
    {
        for (var i = 0; i < list.Count; i++)
        {
            if (list.CmpAt(i).Type != type) continue;
            list.DeleteAt(i);
            return;
        }
    }

    /// <summary>The effect's strength in this tick.</summary>
    public static float GetNumericValue(Effect effect, GameState state)
    {
        var rules = state.RuleBook.EffectRules[effect.EffectRulesId]!;
        switch (rules.ValueType)
        {
            case EffectValueType.ConstantValue:
                return state.RuleBook.ConstantEffectRules[effect.EffectRulesId]!.Value;
            case EffectValueType.DynamicValue:
                var linear = state.RuleBook.LinearEffectRules[effect.EffectRulesId]!;
                // EndTick minus DurationTicks is the start, so the bracket is the effect's age.
                // With InitialValue -0.5, a change of 0.01 per tick, 50 ticks of duration and
                // EndTick 150, tick 110 gives age 10 and the value -0.4.
                var value = linear.InitialValue + linear.ValueChangePerTick * (state.Time + rules.DurationTicks - effect.EndTick);
                // FinalValue is a floor for a falling value and a ceiling for a rising one, so the
                // value stops there however long the effect lasts.
                return linear.ValueChangePerTick < 0 ? MathF.Max(linear.FinalValue, value) : MathF.Min(linear.FinalValue, value);
            case EffectValueType.PeriodicValue:
                var periodic = state.RuleBook.PeriodicEffectRules[effect.EffectRulesId]!;
                var age = state.Time - effect.StartTick;
                // Counts on single ticks and is 0 between them: with StartTick 100 and a period of
                // 10 it fires at 100, 110, 120. A period of 0 fires once, in the start tick, and
                // is tested first because the remainder would divide by zero.
                return (periodic.PeriodTicks == 0 ? age == 0 : age % periodic.PeriodTicks == 0) ? periodic.Value : 0;
            default:
                return 0;
        }
    }

    /// <summary>The value is a relative change; of several on one field the strongest counts.</summary>
    public static void UpdateMultiplier(float value, ref float field) => UpdateMultiplier(value, ref field, ref field);

    /// <summary>The same with raises and cuts kept apart.</summary>
    public static void UpdateMultiplier(float value, ref float increase, ref float decrease)
    {
        // Turns the relative change into a factor: -0.3 becomes 0.7 and competes for the lowest
        // decrease, 0.2 becomes 1.2 and competes for the highest increase. A value of 0 gives 1,
        // which leaves fields that start at 1 as they are.
        var multiplier = value + 1;
        if (multiplier < 1) decrease = MathF.Min(multiplier, decrease);
        else increase = MathF.Max(multiplier, increase);
    }

    public static void UpdateMaxValue(float value, ref float field) => field = MathF.Max(value, field);

    /// <summary>
    /// A type that no Set call names keeps the default entry: all flags false, so it is applied on
    /// the server only, and OverrideOld, whose value is 0.
    /// </summary>
    private static EffectDesc[] Describe()
    {
        const EffectStackingType same = EffectStackingType.OverrideOldFromSameSource;
        const EffectStackingType old = EffectStackingType.OverrideOld;
        var effects = new EffectDesc[EffectTypeCount];

        // Gives all listed types the same description. A later call naming a type again would
        // replace its entry, and a letter other than the four below is silently ignored.
        void Set(EffectStackingType stacking, string flags, params ReadOnlySpan<EffectType> types)
        {
            var desc = new EffectDesc(flags.Contains('P'), flags.Contains('V'), flags.Contains('H'), flags.Contains('F'), stacking);
            foreach (var type in types) effects[(int)type] = desc;
        }

        // P: predicted, V: visible, H: harmful, F: shown when it starts.
        Set(same, "PF", EffectType.Haste, EffectType.AttackCooldownReduction, EffectType.RotationSpeed);
        Set(same, "VF", EffectType.DamageBoost, EffectType.DamageResistance, EffectType.MTharnDamageBoost, EffectType.LTharnDamageBoost,
            EffectType.DamageResistanceFlak, EffectType.DamageResistanceRockets);
        Set(same, "PH", EffectType.Root, EffectType.SelfSlow);
        Set(same, "PHF", EffectType.Slow, EffectType.SlowEmpathy);
        Set(same, "VHF", EffectType.DamageVulnerability, EffectType.VulnerabilityEmpathy);
        Set(same, "F", EffectType.LifeSteal, EffectType.WeaponLifeSteal, EffectType.AbilityLifeSteal);
        Set(same, "HF", EffectType.DamageOverTime);
        Set(same, "", EffectType.HealOverTime, EffectType.HealByPercentageOfAbsentHealth);
        Set(same, "V", EffectType.Invisibility, EffectType.HiddenInBush);
        Set(same, "P", EffectType.DontStop, EffectType.BlockReloading, EffectType.ExplosionRadiusMultiplier,
            EffectType.AdditionalBulletsPerShot, EffectType.DispersionMultiplierV, EffectType.DispersionMultiplierH,
            EffectType.ProjectileSpeedMultiplier);
        Set(old, "PHF", EffectType.KnockBack);
        Set(old, "P", EffectType.Sniper, EffectType.ArtilleryMode);
        Set(old, "", EffectType.EffectSpread);
        Set(EffectStackingType.IgnoreNew, "P", EffectType.ProjectileGravity, EffectType.WeaponRangeModify);
        Set(EffectStackingType.IgnoreNewFromSameSource, "HF", EffectType.BurnPercentage);
        Set(EffectStackingType.IgnoreNewFromSameSource, "VHF", EffectType.DamageReduction);
        return effects;
    }
}
