using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Tharn.Sim.Rules;

/// <summary>
/// What an ability does, as its designers wrote it. Each kind of ability is a class of its own with the numbers that it needs; the
/// attributes of an ability in the catalog override them. One object serves all matches at once, so it never changes.
/// </summary>
public abstract class AbilitySettings : Asset
{
    public AbilityLagCompensationMode LagCompensation;
    public float CooldownS = 15;
    public float FirstStageChargeS = 0.2f;
    public float FirstStageS = 3;
    public float SecondStageChargeS;
    public float SecondStageS;

    public abstract AbilityType Type { get; }

    public abstract AbilityKind Kind { get; }

    public virtual string? DamageType => null;

    /// <param name="ruleBook">The rule book that a joining player extends.</param>
    /// <param name="dropTeamMember">The creature that has the ability.</param>
    /// <param name="ability">A new entity for the ability.</param>
    /// <param name="avatarId">The player's entity in the world state.</param>
    /// <param name="metaData">The ability's attributes; without them every value is this object's.</param>
    public void FillRulebook(TableSet ruleBook, Entity dropTeamMember, Entity ability, uint avatarId, IReadonlyBundle? metaData = null)
    {
        var rules = ability.AddAbilityRules();
        rules.Type = Type;
        rules.Kind = Kind;
        rules.LagCompensationMode = LagCompensation;
        rules.DropTeamMemberId = dropTeamMember.Id;
        var read = new KeyReader(metaData);
        rules.CooldownTicks = read.Ticks("abilityparameters/CooldownS", CooldownS);
        rules.FirstStageChargeTicks = read.Ticks("abilityparameters/FirstActivationDelay", FirstStageChargeS);
        rules.FirstStageTicks = read.Ticks("abilityparameters/FirstStageS", FirstStageS);
        var damageType = BundleReader.TryGetBundleValue(metaData, "abilityparameters/damage_type", true, out var named)
            ? named.AsString()
            : DamageType;
        rules.DamageTypeIndex = string.IsNullOrEmpty(damageType) ? 0 : RuleBookUtils.FindDamageTypeIndex(ruleBook, damageType);
        if (Kind != AbilityKind.SingleStage)
        {
            rules.SecondStageChargeTicks = read.Ticks("abilityparameters/SecondActivationDelay", SecondStageChargeS);
            if (Kind != AbilityKind.Toggle) rules.SecondStageTicks = read.Ticks("abilityparameters/SecondStageS", SecondStageS);
        }

        OnFillRulebook(new AbilityRulesBuilder(ruleBook, metaData, avatarId, ability, rules));
    }

    /// <summary>Writes the rows of the kind.</summary>
    protected abstract void OnFillRulebook(AbilityRulesBuilder builder);
}
