using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Remembers whom a weapon has hit lately and how often; the damage pipeline hurts those more.</summary>
public sealed class WeaponDamageStackPerkSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var histories = gs.WorldState.TargetsHitByWeaponHistory;
        for (var i = 0; i < histories.Count; i++)
        {
            var (avatarId, targets) = histories.At(i);
            Forget(gs, targets);
            if (gs.WorldState.Avatar[avatarId] is { } avatar) Remember(gs, avatarId, avatar, targets);
        }
    }

    private static void Forget(GameState gs, ComponentList<TargetsHitByWeapon> targets)
    {
        for (var i = targets.Count - 1; i >= 0; i--)
        {
            var target = targets.CmpAt(i);
            if (target.EffectDisposeTick < gs.Time || gs.WorldState.Dead[target.TargetId] is not null) targets.DeleteAt(i);
        }
    }

    private static void Remember(GameState gs, uint avatarId, Avatar avatar, ComponentList<TargetsHitByWeapon> targets)
    {
        if (gs.RuleBook.DropTeamWeaponDamageStackPerk[avatar.SelectedDropTeamMemberId] is not { } rules) return;
        if (gs.WorldState.OutgoingDamage[avatarId] is not { } hits) return;
        for (var i = hits.Count - 1; i >= 0; i--)
        {
            var damage = hits.CmpAt(i);
            if (!gs.RuleBook.DamageType.CmpAt(damage.DamageTypeIndex).SupportsDamageStackingPerk) continue;
            if (gs.WorldState.Avatar[damage.TargetId] is null) continue;
            var target = Find(targets, damage.TargetId);
            target.HitCount = Math.Clamp(target.HitCount + damage.HitCount, 0, rules.StacksMax);
            target.Damage += damage.Amount;
            target.EffectDisposeTick = gs.Time + rules.Lifetime;
        }
    }

    private static TargetsHitByWeapon Find(ComponentList<TargetsHitByWeapon> targets, uint targetId)
    {
        foreach (var known in targets)
        {
            if (known.TargetId == targetId) return known;
        }

        var target = targets.Add();
        target.TargetId = targetId;
        return target;
    }
}

/// <summary>Sets fire to whoever has taken enough from one weapon.</summary>
public sealed class ArsonistPerkSystem(IEffectFactory effects) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var histories = gs.WorldState.TargetsHitByWeaponHistory;
        for (var i = 0; i < histories.Count; i++)
        {
            var (avatarId, targets) = histories.At(i);
            if (gs.WorldState.Avatar[avatarId] is not { } avatar) continue;
            if (gs.RuleBook.DropTeamArsonistPerk[avatar.SelectedDropTeamMemberId] is not { } rules) continue;
            foreach (var target in targets)
            {
                if (gs.WorldState.Health[target.TargetId] is not { } health) continue;
                if (target.Damage < rules.TriggerHealthRatio * health.MaxHealth) continue;
                target.Damage = 0;
                effects.CreateEffect(gs, target.TargetId, rules.BurnEffectId, 0, 0);
                if (rules.SecondaryEffectId != 0) effects.CreateEffect(gs, target.TargetId, rules.SecondaryEffectId, 0, 0);
            }
        }
    }
}
