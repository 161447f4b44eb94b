/*
 * Switches a tower and its weak spots between captured and neutral by adding or deleting health,
 * regeneration and combat components. Both methods rely on the spots having the ids that directly
 * follow the tower's, as LoadMapSystem does when it hands ids to the map.
 */
using Tharn.Common.RuleBook;
using CaptureTower = Tharn.Common.WorldState.CaptureTower;

namespace Tharn.Sim.Systems;

/// <summary>Makes a captured tower and its weak spots destructible, and a neutral one indestructible again.</summary>
public static class TowerBuilder
{
    public static void Activate(GameState gs, uint towerId, CaptureTower tower, GamePlay settings)
    {
        var entity = gs.WorldState[towerId]!;
        entity.AddHealth(settings.TowerMaxHealth, settings.TowerMaxHealth).DamageResistance = settings.TowerDamageResistance;
        TharnBuilder.StartRegen(
            entity.AddHealthRegen(), gs, settings.TowerHealthRegen, settings.TowerHealthRegenDelayTicks,
            settings.TowerHealthRegenTickInterval);
        entity.AddCombat();
        // The tower must already have a TeamRef, whereas the spots are given theirs below.
        // CaptureTeamId has to be set before the call.
        entity.TeamRef!.TeamId = tower.CaptureTeamId;

        // The weak spots are the entities right after the tower's.
        var weakSpotCount = gs.RuleBook.CaptureTower[tower.RulebookId]!.WeakSpotCount;
        // Starts at 1 to leave out the tower: tower 40 with 3 spots covers 41 to 43.
        for (uint i = 1; i <= weakSpotCount; i++)
        {
            var spot = gs.WorldState[towerId + i]!;
            // The spots split the tower's maximum, so 3000 over 3 spots gives 1000 each. With no
            // spots the loop does not run and nothing is divided by zero.
            var health = settings.TowerMaxHealth / weakSpotCount;
            spot.AddHealth(health, health).DamageResistance = settings.TowerWeakSpotDamageResistance;
            TharnBuilder.StartRegen(
                spot.AddHealthRegen(), gs, settings.TowerWeakSpotHealthRegen, settings.TowerWeakSpotHealthRegenDelayTicks,
                settings.TowerWeakSpotHealthRegenTickInterval);
            spot.AddCombat();
            spot.AddTeamRef().TeamId = tower.CaptureTeamId;
        }
    }

    public static void Deactivate(GameState gs, uint towerId, CaptureTower tower)
    {
        var weakSpotCount = gs.RuleBook.CaptureTower[tower.RulebookId]!.WeakSpotCount;
        // Starts at the tower itself and includes the last spot, so 40 with 3 spots covers 40 to
        // 43.
        for (var id = towerId; id <= towerId + weakSpotCount; id++)
        {
            gs.WorldState.Health.Delete(id);
            gs.WorldState.HealthRegen.Delete(id);
            gs.WorldState.Combat.Delete(id);
            // The TeamRef row stays and only its team becomes 0. Each spot must have the row,
            // which Activate adds.
            gs.WorldState.TeamRef[id]!.TeamId = 0;
        }
    }
}
