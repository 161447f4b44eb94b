namespace Tharn.Sim.Physics;

/// <summary>Finds the point to aim at for an entity of the world state, and tells whether one entity sees another.</summary>
public interface ITargetRegistry
{
    ITharnTarget? FindTarget(GameState gameState, uint entityId, out TargetType targetType);

    bool IsVisible(GameState gameState, uint self, uint target);
}
