/*
 * Marks avatars that touch a bush trigger with an InBush entry, and gives or takes the
 * HiddenInBush effect. The first pass stamps LastCollisionTick on the avatars it finds; the second
 * treats an entry without this tick's stamp as having left, so it can only run once the bushes
 * have been gone through.
 */
using Tharn.Common.WorldState;
using Tharn.Meta;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Hides creatures in bushes that are large enough for them, until they shoot.</summary>
public sealed class HideInBushesSystem(ITharnWorld world) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var rules in gs.RuleBook.Bush.Values)
        {
            if (world.Map!.Bushes[rules.BushIndex].Trigger is not { } trigger) continue;
            foreach (var visitor in world.OverlapShape(trigger, LayerIds.TharnMask))
            {
                var id = visitor.EntityId;
                if (gs.WorldState.Avatar[id] is not { } avatar) continue;
                // Asked before Insert, since the entry exists afterwards and BushEnterTick would
                // never be set.
                var isNew = gs.WorldState.InBush[id] is null;
                var inBush = gs.WorldState.InBush.Insert(id);
                if (isNew) inBush.BushEnterTick = gs.Time;
                inBush.BushIndex = rules.BushIndex;
                inBush.LastCollisionTick = gs.Time;
                SetHidden(gs, id, CanHide(gs, id, avatar, inBush, rules.Size));
            }
        }

        // Backwards, so that DeleteAt doesn't shift entries still to be visited.
        for (var i = gs.WorldState.InBush.Count - 1; i >= 0; i--)
        {
            var (id, inBush) = gs.WorldState.InBush.At(i);
            if (inBush.LastCollisionTick == gs.Time) continue;
            SetHidden(gs, id, false);
            gs.WorldState.InBush.DeleteAt(i);
        }
    }

    private static bool CanHide(GameState gs, uint id, Avatar avatar, InBush inBush, TharnSize bushSize)
    {
        var disclosed = gs.WorldState.AvatarVolatile[id]!.LastDisclosureTick;
        // Only a disclosure after entering counts. With a cooldown of 30, one at tick 100 shows
        // the avatar through tick 129, and it can hide again at 130.
        if (disclosed > inBush.BushEnterTick && gs.Time < disclosed + SingletonUtils.GetGamePlaySettings(gs).FireDisclosureCooldown)
            return false;
        return gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is { } member && bushSize >= member.Size;
    }

    private static void SetHidden(GameState gs, uint id, bool isHidden)
    {
        if (gs.WorldState.EffectList[id] is not { } effects) return;
        // Called tick after tick, so the effect is added only if it isn't there yet.
        if (!isHidden) EffectUtils.DeleteEffect(effects, EffectType.HiddenInBush);
        else if (EffectUtils.FindEffect(effects, EffectType.HiddenInBush) is null) effects.Add().Type = EffectType.HiddenInBush;
    }
}
