namespace Tharn.Sim.Systems;

/// <summary>Forgets the stacks of weapons that have not hit for a while.</summary>
public sealed class WeaponStacksTimeOutSystem : ExecutableSystem
{
    /// <summary>The count travels in 16 bits.</summary>
    private const int Most = ushort.MaxValue;

    public override void Execute(GameState gs)
    {
        foreach (var stacks in gs.WorldState.WeaponStacks.Values)
        {
            if (gs.Time >= stacks.TimeoutTick)
            {
                stacks.StacksExact = 0;
                stacks.LastTargetId = 0;
            }
            else if (stacks.StacksExact > Most)
            {
                stacks.StacksExact = 0;
            }
        }
    }
}

/// <summary>Some weapons build stacks from the damage they do to creatures.</summary>
public sealed class WeaponDamageStackSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (id, stacks) in gs.WorldState.WeaponStacks)
        {
            if (gs.RuleBook.DropTeamWeaponStacks[stacks.RulesId] is not { Mode: WeaponStackingMode.OnDamage } rules) continue;
            if (gs.WorldState.OutgoingDamage[id] is not { } hits) continue;
            var sum = 0f;
            foreach (var damage in hits)
            {
                if (!gs.RuleBook.DamageType.CmpAt(damage.DamageTypeIndex).SupportsWeaponStacks) continue;
                if (gs.WorldState.Avatar[damage.TargetId] is null) continue;
                sum += damage.Amount;
                stacks.LastTargetId = damage.TargetId;
            }

            if (sum <= 0) continue;
            stacks.StacksExact += sum * rules.HitMultiplier;
            stacks.TimeoutTick = gs.Time + rules.StacksTimeoutTicks;
        }
    }
}

/// <summary>Every so many stacks put an effect on the last target.</summary>
public sealed class WeaponEffectStackingSystem(IEffectFactory effects) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (id, effect) in gs.WorldState.WeaponEffect)
        {
            if (gs.WorldState.WeaponStacks[id] is not { } stacks) continue;
            if (gs.RuleBook.DropTeamWeaponEffect[stacks.RulesId] is not { } rules) continue;
            if (stacks.StacksExact < effect.LastActivationStacks)
            {
                effect.LastActivationStacks = 0;
                effect.NextActivationStacks = rules.StacksToTriggerEffect;
            }
            else if (stacks.StacksExact > effect.NextActivationStacks)
            {
                effect.LastActivationStacks = effect.NextActivationStacks;
                effect.NextActivationStacks += rules.StacksToTriggerEffect;
                effects.CreateEffect(gs, stacks.LastTargetId, rules.EffectRulesId, 0, 0);
            }
        }
    }
}
