using System.Numerics;
using Engine;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Whoever is hit in this very tick becomes the target, unless the present one is well in view.</summary>
public sealed class LockTargetByDamage(ITargetRegistry targets, DamageTypeCollection damageTypes) : TargetingStrategy
{
    private uint _clientId;

    public override void Init(GameState gameState, uint clientId) => _clientId = clientId;

    public override void PostUpdate(GameState gameState, AimTarget aim)
    {
        if (aim.Zone is TargetingZone.FreeFire or TargetingZone.AutoAim) return;
        if (FindDamageTarget(gameState) is { } target && target != aim.MainTarget) aim.LockTarget(target);
    }

    private ITharnTarget? FindDamageTarget(GameState gameState)
    {
        if (gameState.WorldState.OutgoingDamageHistory[_clientId] is not { } history) return null;
        for (var index = history.Count - 1; index >= 0; index--)
        {
            var damage = history.CmpAt(index);
            if (damage.Tick != gameState.ServerTime) return null;
            if (!damageTypes[damage.DamageTypeIndex].IsAimAssistTrigger) continue;
            if (AvatarHelpers.IsVisible(gameState, _clientId, damage.TargetId)
                && targets.FindTarget(gameState, damage.TargetId, out _) is { } target)
            {
                return target;
            }
        }

        return null;
    }
}

/// <summary>Looks along the crosshair for somebody to aim at.</summary>
public sealed class FocusTargetByRaycast(IBattleCameraView battleCamera, ITime time, ITharnWorld physicsTharnWorld) : TargetingStrategy
{
    private const int LookMask = (1 << LayerIds.Geometry) | (1 << LayerIds.Targeting);

    private TharnTargetingSettings? _settings;
    private Vector3 _lookAtPoint;
    private double _raycastCooldown;

    public override void UpdateTharn(TharnTargetingSettings settings) => _settings = settings;

    public override void PreUpdate(in Sample input) => _lookAtPoint = input.LookPoint;

    public override void PostUpdate(GameState gameState, AimTarget aim)
    {
        if (aim.State == TargetingState.Locked)
        {
            _raycastCooldown = 0;
            return;
        }

        _raycastCooldown += time.UnscaledDeltaTime;
        if (_settings is null || _raycastCooldown < _settings.RaycastCooldown) return;
        _raycastCooldown = 0;
        var self = aim.Self!;
        var origin = self.Center + battleCamera.CameraPivotRotatedOffset;
        var ownLayer = self.Layer;
        self.Layer = LayerIds.IgnoreRaycast;
        var found = RaycastLookAt(gameState, self.EntityId, origin, Vectors.Normalize(_lookAtPoint - origin));
        self.Layer = ownLayer;
        if (found is null) aim.DropFocus();
        else aim.SetFocus(found);
    }

    private ITharnTarget? RaycastLookAt(GameState gameState, uint selfId, Vector3 origin, Vector3 direction)
    {
        if (!physicsTharnWorld.Raycast(
            origin, direction, out HitInfo hit, _settings!.TargetingRaycastDistance, LookMask, ignoreTriggers: false))
        {
            return null;
        }
        switch (hit.GameplayObject)
        {
            case ITharnTarget target:
                // A weak spot is a part of its creature; which part is aimed at shows later.
                var whole = target.Parent ?? target;
                if (AvatarHelpers.IsVisible(gameState, selfId, whole.EntityId)) return whole;
                // Whoever hides must not give himself away: look through him.
                var layer = target.Layer;
                target.Layer = LayerIds.IgnoreRaycast;
                var behind = RaycastLookAt(gameState, selfId, origin, direction);
                target.Layer = layer;
                return behind;
            case { Type: GameObjectType.TowerBodyPart } part:
                return FindTower(gameState, part.EntityId);
            case { Type: GameObjectType.TowerWeakSpot } weakSpot:
                return FindTower(gameState, gameState.WorldState.TowerWeakSpot[weakSpot.EntityId]?.TowerId ?? 0);
            default:
                return null;
        }
    }

    private ITharnTarget? FindTower(GameState gameState, uint towerId)
    {
        var towers = physicsTharnWorld.Map?.Towers;
        var tower = gameState.WorldState.CaptureTower[towerId];
        var index = tower is null ? -1 : gameState.RuleBook.CaptureTower[tower.RulebookId]?.TowerIndex ?? -1;
        return towers is not null && index >= 0 && index < towers.Count ? towers[index].Target : null;
    }
}

/// <summary>Shooting at an enemy under the crosshair locks the aim on him.</summary>
public sealed class LockTargetByFocusFiring : TargetingStrategy
{
    private uint _clientTeamId;
    private bool _isFiring;

    public override void Init(GameState gameState, uint clientId) => _clientTeamId = gameState.WorldState.TeamRef[clientId]?.TeamId ?? 0;

    public override void PreUpdate(in Sample input) => _isFiring = input.FireButtonPressed;

    public override void PostUpdate(GameState gameState, AimTarget aim)
    {
        if (!_isFiring || aim.State != TargetingState.Focus || aim.MainTarget is not { } target) return;
        var teamId = gameState.WorldState.TeamRef[target.EntityId]?.TeamId ?? 0;
        if (teamId != 0 && teamId != _clientTeamId) aim.LockTarget(target);
    }
}
