using Engine;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Lets go of a target that stays far from the middle of the screen.</summary>
public sealed class DropOutOfRangeTarget(ITime time) : TargetingStrategy
{
    private TharnTargetingSettings? _settings;
    private TargetingState _lastState;
    private double _resetTargetTimer;

    public override void UpdateTharn(TharnTargetingSettings settings) => _settings = settings;

    public override void PostUpdate(GameState gameState, AimTarget aim)
    {
        if (aim.Zone == TargetingZone.Drop)
        {
            _resetTargetTimer += time.UnscaledDeltaTime;
            if (_resetTargetTimer < (_settings?.ResetTargetDelay ?? 0) && aim.State == _lastState) return;
            aim.DropTarget();
        }

        (_resetTargetTimer, _lastState) = (0, aim.State);
    }
}

/// <summary>Lets go of who went into hiding.</summary>
public sealed class DropTargetInBushes : TargetingStrategy
{
    private uint _clientId;

    public override void Init(GameState gameState, uint clientId) => _clientId = clientId;

    public override void PostUpdate(GameState gameState, AimTarget aim)
    {
        if (aim.MainTarget is { } target && !AvatarHelpers.IsVisible(gameState, _clientId, target.EntityId)) aim.DropTarget();
    }
}

/// <summary>Lets go of a target that was behind something at two looks in a row.</summary>
public sealed class DropObscuredTarget(IBattleCameraView battleCamera, ITime time, ITharnWorld physicsWorld) : TargetingStrategy
{
    private TharnTargetingSettings? _settings;
    private double _nextRaycastTime;

    public override void UpdateTharn(TharnTargetingSettings settings) => _settings = settings;

    public override void PostUpdate(GameState gameState, AimTarget aim)
    {
        if (aim.State != TargetingState.Locked || time.ScaledTime < _nextRaycastTime) return;
        _nextRaycastTime = time.ScaledTime + (_settings?.ResetNotVisibleTargetDelay ?? 0);
        var wasVisible = aim.IsVisible;
        aim.IsVisible = RaycastCurrentTarget(gameState, aim);
        if (!wasVisible && !aim.IsVisible) aim.DropTarget();
    }

    private bool RaycastCurrentTarget(GameState gameState, AimTarget aim)
    {
        var target = aim.LocalTarget!;
        var origin = aim.Self!.Center + battleCamera.CameraPivotRotatedOffset;
        var way = target.Center - origin;
        if (!physicsWorld.Raycast(origin, way, out HitInfo hit, way.Length(), 1 << LayerIds.Geometry, ignoreTriggers: true)) return true;
        // A tower does not stand in its own way.
        return hit.GameplayObject switch
        {
            { Type: GameObjectType.TowerBodyPart } part => part.EntityId == target.EntityId,
            { Type: GameObjectType.TowerWeakSpot } spot => gameState.WorldState.TowerWeakSpot[spot.EntityId]?.TowerId == target.EntityId,
            _ => false,
        };
    }
}

/// <summary>From above nobody is followed.</summary>
public sealed class DropTargetInArtillery : TargetingStrategy
{
    private uint _clientId;

    public override void Init(GameState gameState, uint clientId) => _clientId = clientId;

    public override void PostUpdate(GameState gameState, AimTarget aim)
    {
        if (gameState.WorldState.EffectModifiers[_clientId] is { ArtilleryMode: true }) aim.DropTarget();
    }
}

/// <summary>
/// Lets go of who has no health any more. For whoever wants to keep aiming at the dead, it is left out of the usual list.
/// </summary>
public sealed class DropDeadTarget : TargetingStrategy
{
    public override void PostUpdate(GameState gameState, AimTarget aim)
    {
        if (aim.State == TargetingState.Locked && gameState.WorldState.Health[aim.LocalTarget!.EntityId] is null) aim.DropTarget();
    }
}
