/*
 * Builds one status effect as an entity with a general row and, when a strength is chosen, a
 * second row for the constant, linear or periodic value. The constructor creates the entity and
 * the general row, and the setters fill them through references, so what they write is in the rule
 * book at once and no final call is needed. The builder is a struct: choosing a value kind changes
 * a copy, and the setter hands that copy back. Chains must therefore go on from the returned
 * builder.
 */
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Tharn.Sim.Rules;

/// <summary>
/// Writes a status effect into the rule book: what it is, whose, how long, and how strong by exactly one of <see cref="Constant"/>,
/// <see cref="Linear"/> and <see cref="Periodic"/>. Every number may have a key, under which the catalog overrides it. Setters answer
/// the builder to go on with.
/// </summary>
public struct EffectBuilder
{
    private readonly TableSet _rulebook;
    private readonly IReadonlyBundle? _meta;
    /// <summary>
    /// A reference to the row, shared by all copies of the builder.
    /// </summary>
    private readonly EffectRules _rules;
    /// <summary>
    /// These three stay null until their kind is chosen, and they belong to one copy of the struct.
    /// In x.Linear.SetStartValue(1).Linear.SetEndValue(2) the second Linear finds the row of the
    /// first. Calling x.Linear twice on the same x would add a linear row twice, since x itself
    /// never learns of it.
    /// </summary>
    private LinearEffectRules? _linearRules;
    private ConstantEffectRules? _constantRules;
    private PeriodicEffectRules? _periodicRules;

    /// <summary>Triggers name the effect by this entity's id.</summary>
    public readonly Entity Entity;

    public EffectBuilder(EffectType type, TableSet rulebook, IReadonlyBundle? meta)
    {
        _rulebook = rulebook;
        _meta = meta;
        Entity = rulebook.CreateEntity();
        _rules = Entity.AddEffectRules();
        _rules.Type = type;
    }

    /// <summary>One value for the whole time.</summary>
    public readonly ConstantBuilder Constant => new(this);

    /// <summary>A value that grows or falls.</summary>
    public readonly LinearBuilder Linear => new(this);

    /// <summary>A value that is applied again and again.</summary>
    public readonly PeriodicBuilder Periodic => new(this);

    public readonly EffectBuilder SetOwner(uint avatarId, uint sourceRulesId)
    {
        _rules.AvatarId = avatarId;
        _rules.SourceRulesId = sourceRulesId;
        return this;
    }

    /// <summary>
    /// The catalog value replaces the seconds before the conversion, so it must be in seconds too.
    /// </summary>
    public readonly EffectBuilder SetDurationS(float durationS, string? metaKey = null) =>
        SetDurationTicks(TimeUtils.GetTimeInTicks(GetNumber(durationS, metaKey)));

    public readonly EffectBuilder SetDurationTicks(int ticks)
    {
        _rules.DurationTicks = ticks;
        return this;
    }

    /// <summary>
    /// Stores -1 as the duration, a value that stands for "no end" and not for a number of ticks.
    /// </summary>
    public readonly EffectBuilder SetInfiniteDuration() => SetDurationTicks(-1);

    public readonly EffectBuilder SetDelayS(float delayS, string? metaKey = null, bool optional = false)
    {
        _rules.DelayTicks = TimeUtils.GetTimeInTicks(GetNumber(delayS, metaKey, optional));
        return this;
    }

    public readonly EffectBuilder SetDamageType(string damageType, string? metaKey = null)
    {
        // The name is looked up in the catalog first and only then turned into an index, so a name
        // from the catalog must also be one that this rule book knows.
        Entity.AddEffectDamageType().DamageTypeIndex = RuleBookUtils.FindDamageTypeIndex(_rulebook, GetString(damageType, metaKey));
        return this;
    }

    /// <summary>
    /// Counts the value rows that this copy has seen, so call it on the builder that the chain
    /// returned last. No kind at all passes, as an effect such as a root needs no value; two or
    /// more throw.
    /// </summary>
    public readonly void ValidateValueType()
    {
        var kinds = (_linearRules is null ? 0 : 1) + (_constantRules is null ? 0 : 1) + (_periodicRules is null ? 0 : 1);
        if (kinds > 1)
            throw new NotSupportedException("Multiple value types are not allowed. Use single value type: Constant, Periodic or Linear.");
    }

    public readonly float GetNumber(float value, string? metaKey, bool isOptional = false) =>
        new KeyReader(_meta).Number(metaKey, value, isOptional);

    /// <summary>
    /// Without a key, without a bundle or with the key missing, the given value is the answer.
    /// </summary>
    public readonly string GetString(string value, string? metaKey, bool isOptional = false) =>
        metaKey is not null && BundleReader.TryGetBundleValue(_meta, metaKey, isOptional, out var found) ? found.AsString() : value;

    /// <summary>
    /// Just reading the Constant property already has an effect: it sets the value type and adds
    /// the row, even if SetValue is never called.
    /// </summary>
    public readonly struct ConstantBuilder
    {
        private readonly EffectBuilder _builder;

        internal ConstantBuilder(EffectBuilder builder)
        {
            builder._rules.ValueType = EffectValueType.ConstantValue;
            // Adds the row once for each chain, and does so before the copy is kept, so that the
            // builder returned by SetValue carries the row along.
            builder._constantRules ??= builder.Entity.AddConstantEffectRules();
            _builder = builder;
        }

        public EffectBuilder SetValue(float value, string? metaKey = null, bool isOptional = false)
        {
            _builder._constantRules!.Value = _builder.GetNumber(value, metaKey, isOptional);
            return _builder;
        }
    }

    public readonly struct LinearBuilder
    {
        private readonly EffectBuilder _builder;

        internal LinearBuilder(EffectBuilder builder)
        {
            // The value type lives in the shared row, so the kind chosen last wins there.
            builder._rules.ValueType = EffectValueType.DynamicValue;
            builder._linearRules ??= builder.Entity.AddLinearEffectRules();
            _builder = builder;
        }

        public EffectBuilder SetStartValue(float value, string? metaKey = null)
        {
            _builder._linearRules!.InitialValue = _builder.GetNumber(value, metaKey);
            return _builder;
        }

        public EffectBuilder SetEndValue(float value, string? metaKey = null)
        {
            _builder._linearRules!.FinalValue = _builder.GetNumber(value, metaKey);
            return _builder;
        }

        public EffectBuilder SetValueChangePerS(float value, string? metaKey = null)
        {
            // Given per second and stored per tick, whether the number comes from the caller or
            // from the catalog.
            _builder._linearRules!.ValueChangePerTick = TimeUtils.GetValuePerTick(_builder.GetNumber(value, metaKey));
            return _builder;
        }
    }

    public readonly struct PeriodicBuilder
    {
        private readonly EffectBuilder _builder;

        internal PeriodicBuilder(EffectBuilder builder)
        {
            builder._rules.ValueType = EffectValueType.PeriodicValue;
            builder._periodicRules ??= builder.Entity.AddPeriodicEffectRules();
            _builder = builder;
        }

        public EffectBuilder SetValue(float value, string? metaKey = null)
        {
            _builder._periodicRules!.Value = _builder.GetNumber(value, metaKey);
            return _builder;
        }

        public EffectBuilder SetPeriodS(float periodS, string? metaKey = null)
        {
            _builder._periodicRules!.PeriodTicks = TimeUtils.GetTimeInTicks(_builder.GetNumber(periodS, metaKey));
            return _builder;
        }
    }
}
