/*
 * Links a weapon to an effect that its hits build up to. Fill first decides whether the weapon
 * stacks at all, then adds one row for how hits add up and another for the effect and its
 * threshold. The effect's own rules are created by Effect, and the weapon keeps only their id.
 */
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;

namespace Tharn.Settings.Weapons;

/// <summary>Hits that add up on their target until an effect sets in.</summary>
public sealed class WeaponDebuffSettings : WeaponSettingsBase
{
    public EffectSettingsBase? Effect;
    public BoolParameter IsActive = new("parameters/isStacking", false, isOptional: true);
    public EnumParameter<WeaponStackingMode> StackingMode = new("parameters/StackingMode", 0, isOptional: true);
    public FloatParameter HitMultiplier = new("parameters/StacksHitMultiplier", 1);
    public TimeParameter StacksTimeout = new("parameters/StacksTimeoutT", 3);
    public IntParameter StacksToTrigger = new("parameters/StacksToTriggerEffect", 50);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var isActive = false;
        IsActive.ResolveValue(ruleBook, bundle, ref isActive);
        if (!isActive) return;
        // Tested after the switch, so a weapon that doesn't stack may lack an effect without an
        // error, and before any row is added, so a faulty setting leaves no half-filled debuff.
        if (Effect is null)
        {
            Log.Error("Effect for WeaponDebuffSettings is <null>! Ignoring... Name one in the weapon's settings file.");
            return;
        }

        var stacks = entity.AddDropTeamWeaponStacks();
        StackingMode.ResolveValue(ruleBook, bundle, ref stacks.Mode);
        HitMultiplier.ResolveValue(ruleBook, bundle, ref stacks.HitMultiplier);
        StacksTimeout.ResolveValue(ruleBook, bundle, ref stacks.StacksTimeoutTicks);
        var effect = entity.AddDropTeamWeaponEffect();
        // CreateEffect must run first, since the row refers to the effect's rules by the id that
        // it yields.
        effect.EffectRulesId = Effect.CreateEffect(ruleBook, avatarId, entity.Id, bundle).Id;
        StacksToTrigger.ResolveValue(ruleBook, bundle, ref effect.StacksToTriggerEffect);
    }
}
