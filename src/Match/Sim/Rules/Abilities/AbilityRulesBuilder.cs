/*
 * Collects what one ability needs while its settings write their rows. Numbers are read from the
 * bundle by key, with the caller's value as fallback, and the Add methods append rows to lists on
 * the ability entity. An effect has an entity of its own, which a trigger row ties to a stage or a
 * hit by id. AbilitySettings.FillRulebook fills the ability's rules before it creates the builder,
 * because stage lengths are read from them.
 */
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;

namespace Tharn.Sim.Rules;

/// <summary>Adds damage and effects to one ability of one creature, and reads the ability's attributes.</summary>
public sealed class AbilityRulesBuilder(TableSet ruleBook, IReadonlyBundle? meta, uint avatarId, Entity ability, AbilityRules rules)
{
    private readonly KeyReader _read = new(meta);

    public TableSet RuleBook => ruleBook;

    public Entity Ability => ability;

    public AbilityRules AbilityRules => rules;

    public float GetFloat(float fallbackValue, string? key, bool isOptional = false) => _read.Number(key, fallbackValue, isOptional);

    /// <summary>Percent as a share of 1.</summary>
    public float GetPercentNormalized(float fallbackValue, string? key, bool isOptional = false) =>
        _read.Number(key, fallbackValue, isOptional) / 100f;

    /// <summary>
    /// Callers give the fallback per second, such as BiteSettings.SectorPerS, and store the result
    /// per tick.
    /// </summary>
    public float GetFloatPerTick(float fallbackValue, string? key, bool isOptional = false) =>
        _read.PerTick(key, fallbackValue, isOptional);

    public int GetTicks(float fallbackValue, string? key, bool isOptional = false) => _read.Ticks(key, fallbackValue, isOptional);

    public void AddDamageOnHit(AbilityStage stage, float damage, string? metaId = null)
    {
        var item = ability.AddAbilityDamageRulesList().Add();
        item.Stage = stage;
        item.Damage = GetFloat(damage, metaId);
    }

    /// <summary>
    /// Stores the numbers as given, without a look at the attributes, so the caller has to read
    /// those first.
    /// </summary>
    public void AddLinearDamageOnHit(AbilityStage stage, float initialDamage, float finalDamage, float damageChangePerTick)
    {
        var item = ability.AddAbilityLinearDamageRulesList().Add();
        item.Stage = stage;
        item.InitialDamage = initialDamage;
        item.FinalDamage = finalDamage;
        item.DamageChangePerTick = damageChangePerTick;
    }

    /// <summary>Damage that reaches its final value when the stage ends.</summary>
    public void AddLinearDamageOnHit(AbilityStage stage, float initialDamage, float finalDamage)
    {
        // FillRulebook sets SecondStageTicks neither for single-stage nor for toggle abilities.
        var stageTicks = stage == AbilityStage.FirstStage ? rules.FirstStageTicks : rules.SecondStageTicks;
        // From 1000 to 2000 in 50 ticks is 20 per tick. A stage of 0 ticks counts as 1, which
        // avoids a division by zero.
        AddLinearDamageOnHit(stage, initialDamage, finalDamage, (finalDamage - initialDamage) / Math.Max(1, stageTicks));
    }

    /// <summary>An effect on the creature itself that begins with the stage.</summary>
    public EffectBuilder AddEffectOnStageEnter(AbilityStage stage, EffectType type)
    {
        var effect = CreateEffect(type);
        var trigger = ability.AddAbilityStageTriggers().Add();
        trigger.AbilityStage = stage;
        // The row holds only the id; duration and value are set by the caller on the returned
        // builder.
        trigger.EffectRulesId = effect.Entity.Id;
        return effect;
    }

    /// <summary>An effect that sets in whenever the ability hits somebody during the stage.</summary>
    public EffectBuilder AddEffectOnHit(AbilityStage stage, EffectType type, EffectTargetType targetType)
    {
        var effect = CreateEffect(type);
        var trigger = ability.AddAbilityOnHitTriggers().Add();
        trigger.AbilityStage = stage;
        trigger.EffectRulesId = effect.Entity.Id;
        trigger.TargetType = targetType;
        return effect;
    }

    private EffectBuilder CreateEffect(EffectType type) => new EffectBuilder(type, ruleBook, meta).SetOwner(avatarId, ability.Id);
}
