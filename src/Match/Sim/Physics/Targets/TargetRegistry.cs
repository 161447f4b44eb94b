/*
 * Resolves an entity id of the world state to the point that is aimed at, and tests the line
 * between two such points. FindTarget reads the entity's AimAssist row to learn its kind, then
 * follows the rows for that kind to a body or to a tower of the current map. Weak spots are looked
 * up through their owner, so a missing creature or tower leaves them unfound too.
 */
using Tharn.Common.Logger;

namespace Tharn.Sim.Physics;

public sealed class TargetRegistry(ITharnWorld world) : ITargetRegistry
{
    public ITharnTarget? FindTarget(GameState gameState, uint entityId, out TargetType targetType)
    {
        var aim = gameState.WorldState.AimAssist[entityId];
        // Without an AimAssist row the type still comes out as Tharn, with a null target, so
        // callers must test the result before they use the type.
        targetType = aim?.TargetType ?? TargetType.Tharn;
        return aim is null ? null : targetType switch
        {
            TargetType.Tharn => FindTharn(gameState, entityId),
            TargetType.TharnWeakSpot => FindTharnWeakSpot(gameState, entityId),
            TargetType.Tower => FindTower(gameState, entityId)?.Target,
            TargetType.TowerWeakSpot => FindTowerWeakSpot(gameState, entityId),
            TargetType.Summon => gameState.WorldState.Summon[entityId]?.Body?.Target,
            _ => null,
        };
    }

    /// <summary>
    /// False means either that something lies between the two centres or that one entity has no
    /// target; only the second case is logged.
    /// </summary>
    public bool IsVisible(GameState gameState, uint self, uint target)
    {
        if (FindTarget(gameState, self, out _) is not { } viewer)
        {
            Log.Warning("Client's targeting collider was not found. Looks fishy. Id: " + self);
            return false;
        }

        if (FindTarget(gameState, target, out _) is not { } seen)
        {
            Log.Warning("Enemy's targeting collider was not found. Looks fishy. Id: " + target);
            return false;
        }

        return !world.IsTargetObscured(viewer.Center, seen.Center, LayerIds.GeometryAndWallsMask);
    }

    private ITharnTarget? FindTharn(GameState gameState, uint avatarId)
    {
        // CreatePhysicsBodySystem leaves -1 for a creature without a body, and a missing Avatar
        // row is treated alike.
        var index = gameState.WorldState.Avatar[avatarId]?.BodyIndex ?? -1;
        return index >= 0 && index < world.Tharns.Count ? world.Tharns[index].Target : null;
    }

    private ITharnTarget? FindTharnWeakSpot(GameState gameState, uint weakSpotId)
    {
        if (gameState.WorldState.TharnWeakSpot[weakSpotId] is not { } weakSpot || FindTharn(gameState, weakSpot.AvatarId) is not { } body)
            return null;

        var children = body.Children;
        for (var i = 0; i < children.Count; i++)
        {
            // Compares the ids that CreatePhysicsBodySystem stamps on the bodies, so stamping has
            // to come before this lookup.
            if (children[i].EntityId == weakSpotId) return children[i];
        }

        return null;
    }

    private ICaptureTower? FindTower(GameState gameState, uint towerId)
    {
        if (world.Map is not { } map || gameState.WorldState.CaptureTower[towerId] is not { } tower
            || gameState.RuleBook.CaptureTower[tower.RulebookId] is not { } rules)
        {
            return null;
        }

        // TowerIndex is a position in the map's list: with 3 towers, 0 to 2 are found and 3 gives
        // null.
        return rules.TowerIndex >= 0 && rules.TowerIndex < map.Towers.Count ? map.Towers[rules.TowerIndex] : null;
    }

    private ITharnTarget? FindTowerWeakSpot(GameState gameState, uint weakSpotId)
    {
        if (gameState.WorldState.TowerWeakSpot[weakSpotId] is not { } weakSpot || FindTower(gameState, weakSpot.TowerId) is not { } tower)
            return null;

        var weakSpots = tower.WeakSpots;
        for (var i = 0; i < weakSpots.Count; i++)
        {
            if (weakSpots[i].Target is { } target && target.EntityId == weakSpotId) return target;
        }

        return null;
    }
}

/// <summary>For contexts without a scene: finds nobody.</summary>
public sealed class FakeTargetRegistry : ITargetRegistry
{
    public ITharnTarget? FindTarget(GameState gameState, uint entityId, out TargetType targetType)
    {
        targetType = TargetType.Tharn;
        return null;
    }

    public bool IsVisible(GameState gameState, uint self, uint target) => false;
}
