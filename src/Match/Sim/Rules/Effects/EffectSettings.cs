/*
 * Creates the status effect of a weapon as an entity in the rule book. CreateEffect fills the
 * general row with owner, source, type, delay and duration, then calls OnCreateEffect, where the
 * derived class sets the value type and adds the row that holds the strength, if it has one. Each
 * setting pairs a catalog key with a default and writes its result straight into a row field by
 * reference.
 */
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;

namespace Tharn.Settings.Common;

/// <summary>A status effect that a weapon gives; the derived classes say how strong it is. An effect is an entity of its own.</summary>
public abstract class EffectSettingsBase
{
    /// <summary>
    /// The field has the name of its enum, so EffectType.ResolveValue in CreateEffect means this
    /// field. The default 0 is the enum's zero member.
    /// </summary>
    public EnumParameter<EffectType> EffectType = new("parameters/EffectType", 0, isOptional: true);
    /// <summary>
    /// The times are authored in seconds and resolved into tick fields of the row.
    /// </summary>
    public TimeParameter ActivationDelay = new("parameters/EffectDelayS", 0, isOptional: true);
    public TimeParameter Duration = new("parameters/EffectDurationS", 3);

    /// <summary>
    /// The caller gets the entity and can refer to the effect by its id.
    /// </summary>
    public Entity CreateEffect(TableSet ruleBook, uint ownerId, uint sourceId, IReadonlyBundle? bundle)
    {
        var entity = ruleBook.CreateEntity();
        var rules = entity.AddEffectRules();
        rules.AvatarId = ownerId;
        rules.SourceRulesId = sourceId;
        EffectType.ResolveValue(ruleBook, bundle, ref rules.Type);
        ActivationDelay.ResolveValue(ruleBook, bundle, ref rules.DelayTicks);
        Duration.ResolveValue(ruleBook, bundle, ref rules.DurationTicks);
        // Runs last, so a derived class finds the general fields already resolved and may read or
        // replace them.
        OnCreateEffect(ruleBook, entity, rules, bundle);
        return entity;
    }

    /// <summary>
    /// Must set the value type of the given rules, as the base does not, and add the matching value
    /// row to the same entity.
    /// </summary>
    protected abstract void OnCreateEffect(TableSet ruleBook, Entity entity, EffectRules rules, IReadonlyBundle? bundle);
}

/// <summary>An effect that is there or not, such as a root.</summary>
public sealed class EffectSettings : EffectSettingsBase
{
    protected override void OnCreateEffect(TableSet ruleBook, Entity entity, EffectRules rules, IReadonlyBundle? bundle) =>
        rules.ValueType = EffectValueType.None;
}

public sealed class ConstantEffectSettings : EffectSettingsBase
{
    /// <summary>
    /// PeriodicEffectSettings reads its strength from the same key, so a bundle value keeps its key
    /// but changes its meaning with the class: held throughout here, applied once per period there.
    /// </summary>
    public FloatParameter Value = new("parameters/EffectValue", 0);

    protected override void OnCreateEffect(TableSet ruleBook, Entity entity, EffectRules rules, IReadonlyBundle? bundle)
    {
        rules.ValueType = EffectValueType.ConstantValue;
        Value.ResolveValue(ruleBook, bundle, ref entity.AddConstantEffectRules().Value);
    }
}

/// <summary>An effect that grows or fades.</summary>
public sealed class LinearEffectSettings : EffectSettingsBase
{
    public FloatParameter InitialValue = new("parameters/InitialEffectValue", 0);
    public FloatParameter FinalValue = new("parameters/FinalEffectValue", 0);
    /// <summary>
    /// Lands in ValueChangePerTick, which is why it is a SpeedParameter and not a FloatParameter
    /// like the two bounds.
    /// </summary>
    public SpeedParameter ChangeValue = new("parameters/EffectChangeValue", 0);

    protected override void OnCreateEffect(TableSet ruleBook, Entity entity, EffectRules rules, IReadonlyBundle? bundle)
    {
        rules.ValueType = EffectValueType.DynamicValue;
        var linear = entity.AddLinearEffectRules();
        InitialValue.ResolveValue(ruleBook, bundle, ref linear.InitialValue);
        FinalValue.ResolveValue(ruleBook, bundle, ref linear.FinalValue);
        ChangeValue.ResolveValue(ruleBook, bundle, ref linear.ValueChangePerTick);
    }
}

/// <summary>An effect that acts again and again.</summary>
public sealed class PeriodicEffectSettings : EffectSettingsBase
{
    public FloatParameter Value = new("parameters/EffectValue", 0);
    /// <summary>
    /// With the default duration of 3 s, six periods of 0.5 s fit into the effect.
    /// </summary>
    public TimeParameter Period = new("parameters/EffectPeriodS", 0.5);

    protected override void OnCreateEffect(TableSet ruleBook, Entity entity, EffectRules rules, IReadonlyBundle? bundle)
    {
        rules.ValueType = EffectValueType.PeriodicValue;
        var periodic = entity.AddPeriodicEffectRules();
        Value.ResolveValue(ruleBook, bundle, ref periodic.Value);
        Period.ResolveValue(ruleBook, bundle, ref periodic.PeriodTicks);
    }
}
