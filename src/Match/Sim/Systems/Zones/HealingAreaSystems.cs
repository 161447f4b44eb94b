/*
 * Heals a team's avatars at intervals, and only those whose timer allows it. HealingAreaSystem
 * stamps each visitor's timer with the tick until which it counts as present;
 * HealingAreaTimerSystem compares that stamp with the current tick and sets or clears CanHeal.
 * Within a tick the area system has to run first, or the stamp has just run out when the timer
 * looks at it.
 */
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Heals a team at its towers and in its spawn area.</summary>
public sealed class HealingAreaSystem(ITharnWorld world) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (areaId, area) in gs.WorldState.HealingArea)
        {
            if (!area.IsEnabled || area.HealPerInterval <= 0 || gs.Time < area.NextHealTick) continue;
            area.NextHealTick = gs.Time + area.HealIntervalTicks;
            var teamId = gs.WorldState.TeamRef[areaId]!.TeamId;
            if (teamId == 0 || FindTrigger(gs, areaId) is not { } trigger) continue;
            foreach (var visitor in world.OverlapShape(trigger, LayerIds.TharnMask))
            {
                var id = visitor.EntityId;
                if (gs.WorldState.Avatar[id] is null || gs.WorldState.TeamRef[id]?.TeamId != teamId) continue;
                if (gs.WorldState.HealingAreaTimer[id] is not { } timer) continue;

                // Counts as present until the next heal.
                timer.LastHealingAreaCollisionTick = Math.Max(gs.Time, area.NextHealTick - 1);
                // Presence is stamped above even without CanHeal, or the timer could never start.
                // HealPerInterval is a share of MaxHealth: 0.05 of 1000 heals 50.
                if (timer.CanHeal && gs.WorldState.Health[id] is { } health)
                    DamageUtils.CreateHeal(gs, areaId, id, area.HealPerInterval * health.MaxHealth, HealType.Environment, 0, 0);
            }
        }
    }

    /// <summary>
    /// A null result makes the caller skip the area.
    /// </summary>
    private IOverlapShape? FindTrigger(GameState gs, uint areaId)
    {
        if (gs.WorldState.CaptureTower[areaId] is { } tower)
            return world.Map!.Towers[gs.RuleBook.CaptureTower[tower.RulebookId]!.TowerIndex].Trigger;
        return gs.WorldState.SpawnArea[areaId] is { } area
            ? world.Map!.SpawnZones[gs.RuleBook.SpawnArea[area.RulebookId]!.SpawnZoneIndex].HealTrigger
            : null;
    }
}

/// <summary>Healing starts only after a while in the area without being hit.</summary>
public sealed class HealingAreaTimerSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (id, timer) in gs.WorldState.HealingAreaTimer)
        {
            // Each tick away or with damage moves the start: with TicksToStartHeal 60, a hit at
            // tick 200 allows healing from 260.
            if (timer.LastHealingAreaCollisionTick < gs.Time || gs.WorldState.Combat[id]?.LastDamageTick == gs.Time)
            {
                timer.CanHeal = false;
                timer.HealingStartTick = gs.Time + timer.TicksToStartHeal;
            }
            else if (gs.Time >= timer.HealingStartTick)
            {
                timer.CanHeal = true;
            }
        }
    }
}
