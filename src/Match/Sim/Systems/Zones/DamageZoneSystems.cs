using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Raises and sinks the damage zones of the map.</summary>
public sealed class DamageZonesMovingSystem(ITharnWorld world) : ExecutableSystem
{
    private const float Close = 0.001f;

    public override void Execute(GameState gs)
    {
        foreach (var zone in gs.WorldState.DamageZone.Values)
        {
            var rules = gs.RuleBook.DamageZone[zone.RulebookId]!;
            if (zone.NextStateTick == gs.Time)
            {
                zone.isActive = !zone.isActive;
                zone.NextStateTick += zone.isActive ? rules.OffTimeInterval : rules.OnTimeInterval;
            }

            if (!Move(zone, rules) && zone.isActive && !zone.FinalState)
            {
                foreach (var tower in gs.WorldState.CaptureTower.Values) tower.Reachable = true;
                zone.FinalState = true;
            }

            var place = world.Map!.DamageZones[rules.Index];
            place.Position = place.Position with { Y = zone.Height };
        }
    }

    /// <summary>Brings a zone nearer to the height of its state; false where it is there already.</summary>
    public static bool Move(DamageZone zone, Common.RuleBook.DamageZone rules)
    {
        var (target, speed) = zone.isActive ? (rules.SecondStateHeight, rules.Speed) : (rules.FirstStateHeight, -rules.Speed);
        var left = MathF.Abs(zone.Height - target);
        if (left <= Close) return false;

        // A speed is rounded, and seldom comes out exactly at the end.
        zone.Height = left <= MathF.Abs(speed) ? target : zone.Height + speed;
        return true;
    }
}

/// <summary>Hurts the creatures inside a damage zone, at once and then at intervals.</summary>
public sealed class DamageFromZoneSystem(ITharnWorld world) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var settings = SingletonUtils.GetGamePlaySettings(gs);
        foreach (var (zoneId, zone) in gs.WorldState.DamageZone)
        {
            var rules = gs.RuleBook.DamageZone[zone.RulebookId]!;
            if (world.Map!.DamageZones[rules.Index].Trigger is not { } trigger) continue;
            foreach (var visitor in world.OverlapShape(trigger, LayerIds.TharnMask))
            {
                if (gs.WorldState.Avatar[visitor.EntityId] is not { } avatar) continue;
                var isNew = gs.WorldState.InDamageZone[visitor.EntityId] is null;
                var inside = gs.WorldState.InDamageZone.Insert(visitor.EntityId);
                if (isNew) inside.DamageZoneEnterTick = gs.Time;
                inside.DamageZoneIndex = rules.Index;
                inside.LastCollisionTick = gs.Time;
                if (gs.Time < inside.NextDamageTick) continue;

                // The largest creatures take the last entry where the settings know fewer sizes.
                var damages = settings.DamagePerSlot!;
                var size = (int)gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId]!.Size;
                var amount = damages[Math.Min(size, damages.Length - 1)];
                DamageUtils.CreateDamage(gs, zoneId, visitor.EntityId, amount, rules.DamageTypeIndex, 0, 0);
                inside.NextDamageTick = gs.Time + settings.DamageZoneTickInterval;
            }
        }

        for (var i = gs.WorldState.InDamageZone.Count - 1; i >= 0; i--)
        {
            if (gs.WorldState.InDamageZone.CmpAt(i).LastCollisionTick != gs.Time) gs.WorldState.InDamageZone.DeleteAt(i);
        }
    }
}
