using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Tells the towers and destructibles of the map once which entities they are.</summary>
public sealed class LoadMapSystem(ITharnWorld world) : ExecutableSystem, IInitExecutableSystem
{
    public void Init(GameState gs, bool isServer)
    {
        var map = world.Map!;
        var towerRules = gs.RuleBook.CaptureTower;
        for (var i = 0; i < towerRules.Count; i++)
        {
            // Rule book and world state hold the towers in the same order.
            var id = gs.WorldState.CaptureTower.IdAt(i);
            var tower = map.Towers[towerRules.CmpAt(i).TowerIndex];
            tower.EntityId = id;
            if (tower.Target is { } target) target.EntityId = id;
            foreach (var part in tower.BodyParts) part.EntityId = id;
            for (var k = 0; k < tower.WeakSpots.Count; k++)
            {
                var spot = tower.WeakSpots[k];
                spot.EntityId = id + (uint)k + 1;
                if (spot.Target is { } spotTarget) spotTarget.EntityId = spot.EntityId;
            }
        }

        foreach (var (id, destructible) in gs.WorldState.Destructible)
            map.DestructibleObjects[gs.RuleBook.Destructible[destructible.RulebookId]!.Index].EntityId = id;
    }
}
