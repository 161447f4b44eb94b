using Tharn.Common.Logger;
using Tharn.Common.RuleBook;

namespace Tharn.Sim.Systems;

/// <summary>The effects that a perk sets off, as its rules list them.</summary>
internal static class PerkTriggers
{
    public static void Apply(IEffectFactory effects, GameState gs, uint avatarId, ComponentList<DropTeamEffectTrigger>? triggers)
    {
        if (triggers is null) return;
        foreach (var trigger in triggers)
        {
            if (trigger.TargetType == EffectTargetType.Self) effects.CreateEffect(gs, avatarId, trigger.EffectRulesId, 0, 0);
            else Log.Error($"Target '{trigger.TargetType}' is not implemented.");
        }
    }
}
