using System.Numerics;
using Engine;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>
/// Connects the battle camera with the match: turns it by the player's hand, writes where he walks and aims into the frame's input, and
/// afterwards places it at the creature that it follows.
/// </summary>
public sealed class BattleCameraUpdater(
    ITharnWorld physicsWorld, ITargetingController targetingController, IBattleCameraView cameraView, IPlayerControlsWindow controlsWindow,
    ITharnDb db, ITime time, KeyboardControls keyboardControls, bool isAimAssistEnabled, ITharnBodyView tharnBodies)
{
    /// <summary>What stops a shot on its way to where the player aims: parts of bodies, and the ground.</summary>
    internal const int AimMask = (1 << LayerIds.Default) | (1 << LayerIds.Geometry);
    private const int GroundMask = 1 << LayerIds.Geometry;
    private const float MinStickSquared = 1e-10f;

    private static readonly Movement ZeroMovement = new();

    private int _tharnType = -1;

    /// <summary>The life that the camera has turned to. Whoever comes back into the fight looks ahead again.</summary>
    private (TharnBody? Body, int SpawnTick) _life;
    private float _weaponRange;

    /// <summary>Of the creature, with its gun.</summary>
    private float _height;

    /// <summary>How high above the creature's feet its weapons sit.</summary>
    private float _weaponAveragePos;
    private Vector3? _weaponPosition;

    /// <summary>Along the view, to the point that lies one weapon range away from the weapons.</summary>
    private float _maxAimPointDistance;
    private float _minAimPointDistance;
    private bool _weaponAutoAimEnabled;

    /// <summary>The point of the world under the crosshair.</summary>
    public Vector3 AimPoint { get; private set; }

    public void PreUpdate(ref Sample input)
    {
        input.MoveDirection = GetMoveDirection();
        input.LookPoint = AimPoint;
        if (_weaponAutoAimEnabled && targetingController.CurrentTarget is { IsAutoAim: true } target && _weaponPosition is { } weapon)
        {
            var way = target.TargetExactPosition - weapon;
            // The far end can lie nearer than the near one for short weapons.
            var distance = MathF.Max(MathF.Min(way.Length(), _maxAimPointDistance), _minAimPointDistance);
            input.LookPoint = weapon + (Vectors.Normalize(way) * distance);
        }

        cameraView.UpdateRotation(controlsWindow.CameraControlDelta);
    }

    /// <summary>A bot's camera turns slowly to where it looks or walks.</summary>
    public void PreUpdateBot(ref Sample input, GameState state, uint clientId)
    {
        if (state.WorldState.CTransform[clientId] is not { } transform) return;
        var direction = new Vector3(input.MoveDirection.X, 0, input.MoveDirection.Y);
        if (input.LookPoint.LengthSquared() > 0.1f) direction = input.LookPoint - transform.Position;
        else if (direction.LengthSquared() <= 0.1f) return;
        cameraView.CameraRotation = Quaternion.Slerp(cameraView.CameraRotation, Rotations.Look(direction), 0.02f);
    }

    /// <param name="state">What is shown.</param>
    /// <param name="avatarId">The player, or whom he watches.</param>
    /// <param name="spectator">He only watches.</param>
    public void PostUpdate(GameState state, uint avatarId, bool spectator)
    {
        var world = state.WorldState;
        var transform = world.CTransform[avatarId];
        var movement = world.Movement[avatarId];
        if (transform is null)
        {
            transform = world.BlockedTransform[avatarId];
            movement = ZeroMovement;
        }

        var body = tharnBodies.FindBody(avatarId);
        CheckSameTharn(state, avatarId, transform, body, spectator);
        _weaponPosition = transform is null ? null : transform.Position + new Vector3(0, _weaponAveragePos, 0);
        _maxAimPointDistance = GetMaxAimDistance(state, avatarId);
        var modes = GetModes(state, avatarId);
        var point = modes.IsArtillery ? GetArtilleryCameraLookAtPoint() : GetCameraLookAtPoint(state, avatarId, transform);
        AimPoint = float.IsNaN(point.X + point.Y + point.Z) ? Vector3.Zero : point;
        // Before the first creature nobody has said how to follow one.
        if (_life.Body is null) return;
        if (spectator) UpdateSpectatorCamera(state, avatarId, body.Body, movement);
        else if (body.Body is { } own && movement is not null) UpdateSelfCamera(state, avatarId, own, movement, modes);
    }

    private static (bool IsZoomed, bool IsArtillery) GetModes(GameState state, uint avatarId)
    {
        if (state.WorldState.EffectList[avatarId] is not { } effects) return default;
        return (
            EffectUtils.FindEffect(effects, EffectType.Sniper) is not null,
            EffectUtils.FindEffect(effects, EffectType.ArtilleryMode) is not null);
    }

    private static bool BlockTracking(GameState state, uint avatarId)
    {
        var abilities = state.WorldState.Ability;
        for (var index = 0; index < abilities.Count; index++)
        {
            var ability = abilities.CmpAt(index);
            if (ability.AvatarId == avatarId && ability.Stage >= AbilityStage.FirstStageCharge
                && state.RuleBook.AbilityRules[ability.RulesId] is { PreventCameraTracking: true })
            {
                return true;
            }
        }

        return false;
    }

    private static float GetTowerDistance(GameState state, Vector3 position)
    {
        var nearest = float.MaxValue;
        var towers = state.WorldState.CaptureTower;
        for (var index = 0; index < towers.Count; index++)
        {
            if (state.WorldState.CTransform[towers.IdAt(index)] is { } place)
                nearest = MathF.Min(nearest, Vectors.HorizontalDistanceSquared(place.Position, position));
        }

        return nearest == float.MaxValue ? nearest : MathF.Sqrt(nearest);
    }

    /// <summary>Where somebody's gun points, level. That is often beside or behind the way that he walks.</summary>
    private static Quaternion? FindAim(GameState state, uint avatarId)
    {
        foreach (var (id, weapon) in state.WorldState.Weapon)
        {
            if (weapon.OwnerId == avatarId && state.WorldState.WeaponTransform[id] is { } aim)
                return Rotations.Look(aim.Direction with { Y = 0 });
        }

        return null;
    }

    private Vector3 GetCenter(TharnBody body) => body.Root.Position + new Vector3(0, _height / 2, 0);

    private static Vector3? FindPosition(GameState state, uint avatarId) =>
        (state.WorldState.CTransform[avatarId] ?? state.WorldState.BlockedTransform[avatarId])?.Position;

    private Vector2 GetMoveDirection()
    {
        var keys = keyboardControls.Direction;
        if (keys.LengthSquared() >= MinStickSquared) return cameraView.GetRelativeMovementVector(Vectors.Normalize(keys));
        var stick = controlsWindow.MovementVectorNormalized;
        return stick.LengthSquared() >= MinStickSquared ? cameraView.GetRelativeMovementVector(stick) : Vector2.Zero;
    }

    private void CheckSameTharn(GameState state, uint avatarId, CTransform? transform, in TharnBodyData body, bool spectator)
    {
        if (transform is null || !body.IsAlive || state.WorldState.Avatar[avatarId] is not { } avatar) return;
        if (state.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is { } member && member.TharnDbId != _tharnType)
        {
            _tharnType = member.TharnDbId;
            var settings = db.GetCamera(_tharnType);
            cameraView.SetCameraSettings(settings);
            _minAimPointDistance = settings.MinAimpointDistance;
            _weaponRange = state.RuleBook.DropTeamWeapon[avatar.SelectedDropTeamMemberId]?.Range ?? 0;
            _weaponAutoAimEnabled = isAimAssistEnabled && db.GetTargeting(_tharnType).EnableAutoAim;
            SetPointBetweenWeapons(body.Body!);
            _height = db.GetUi(_tharnType)?.Height ?? body.Body!.Height;
        }

        if (_life.Body == body.Body && _life.SpawnTick == body.ServerSpawnTick) return;
        _life = (body.Body, body.ServerSpawnTick);
        // Who only watches wants to see the fight.
        cameraView.InitializeCamera((spectator ? FindAim(state, avatarId) : null) ?? transform.Rotation);
    }

    private void SetPointBetweenWeapons(TharnBody body)
    {
        _weaponAveragePos = 0;
        if (body.SceneObject.GetComponentInChildren<MountPointScript>(true) is not { WeaponMountPoints.Length: > 0 } frame)
        {
            Log.Error("MountPointScript is not attached to tharn.");
            return;
        }

        var height = 0f;
        foreach (var point in frame.WeaponMountPoints) height += point.WeaponRoot?.Position.Y ?? frame.Transform.Position.Y;
        var bone = body.GunBones[frame.BoneIndex]?.Position.Y ?? frame.Transform.Position.Y;
        _weaponAveragePos = (height / frame.WeaponMountPoints.Length) - frame.Transform.Position.Y + (bone - body.Root.Position.Y);
    }

    private float GetMaxAimDistance(GameState state, uint avatarId)
    {
        var range = _weaponRange * (state.WorldState.EffectModifiers[avatarId]?.WeaponRangeMultiplier ?? 1);
        if (_weaponPosition is not { } weapon) return range;
        var camera = cameraView.BattleCamera.Transform;
        var (forward, way) = (camera.Forward, weapon - camera.Position);
        var angle = Vectors.Angle(forward, way) * Vectors.RadiansPerDegree;
        var sine = MathF.Sin(angle);
        var opposite = MathF.Asin(way.Length() * sine / range);
        if (Vector3.Dot(forward, way) < 0.001f) return range * MathF.Cos(opposite);
        return MathF.Abs(sine) > 0.001f ? range * MathF.Sin(MathF.PI - angle - opposite) / sine : range;
    }

    private Vector3 GetCameraLookAtPoint(GameState state, uint avatarId, CTransform? transform)
    {
        var camera = cameraView.BattleCamera.Transform;
        var (origin, forward) = (camera.Position, camera.Forward);
        var far = origin + (forward * _maxAimPointDistance);
        if (transform is null || state.WorldState.Avatar[avatarId] is not { BodyIndex: >= 0 }) return far;
        // Who stands between camera and creature is not aimed at: the weapons would turn backwards.
        var behind = Math.Clamp(Vector3.Dot(transform.Position - origin, forward), 0, MathF.Max(_maxAimPointDistance, 0));
        if (!PhysicsUtils.IgnoreSelfRaycast<IgnoreSummons>(
                physicsWorld, state, avatarId, origin + (forward * behind), forward, _maxAimPointDistance - behind, AimMask, out var hit))
        {
            return far;
        }

        if (Vector3.Distance(hit.Point, origin) > _minAimPointDistance) return hit.Point;
        // Something right before the lens must not turn the weapons aside.
        var pivot = (state.WorldState.BlockedTransform[avatarId] ?? transform).Position + new Vector3(0, _weaponAveragePos, 0);
        return pivot + (Vectors.Normalize(hit.Point - pivot) * _minAimPointDistance);
    }

    private Vector3 GetArtilleryCameraLookAtPoint()
    {
        var camera = cameraView.BattleCamera.Transform;
        return physicsWorld.Raycast(camera.Position, camera.Forward, out Engine.Physics.RayHit hit, 300, AimMask) ? hit.Point : AimPoint;
    }

    private void UpdateSelfCamera(
        GameState state, uint avatarId, TharnBody body, Movement movement, (bool IsZoomed, bool IsArtillery) modes)
    {
        var center = GetCenter(body);
        body.SetZoomed(modes.IsZoomed);
        cameraView.UpdateCameraView(
            center, body.Root.Rotation, targetingController.CurrentTarget, GetTowerDistance(state, center),
            GetClosestTharnDistance(state, avatarId),
            modes.IsZoomed, (float)time.UnscaledDeltaTime, BlockTracking(state, avatarId), movement.VelocityPerTick.Length(),
            modes.IsArtillery);
    }

    private void UpdateSpectatorCamera(GameState state, uint avatarId, TharnBody? body, Movement? movement)
    {
        var dead = state.WorldState.Dead[avatarId];
        if (body is null && dead is null) return;
        var position = body is null ? dead!.Position : GetCenter(body);
        cameraView.UpdateCameraView(
            position, body?.Root.Rotation ?? Quaternion.Identity, null, GetTowerDistance(state, position),
            GetClosestTharnDistance(state, avatarId),
            false, (float)time.UnscaledDeltaTime, BlockTracking(state, avatarId), movement?.VelocityPerTick.Length() ?? 0, false);
    }

    private float GetClosestTharnDistance(GameState state, uint avatarId)
    {
        var nearest = float.MaxValue;
        if ((FindPosition(state, avatarId) ?? state.WorldState.Dead[avatarId]?.Position) is { } own)
        {
            own = GetAvatarGroundedPosition(own);
            var avatars = state.WorldState.Avatar;
            for (var index = 0; index < avatars.Count; index++)
            {
                var id = avatars.IdAt(index);
                if (id != avatarId && FindPosition(state, id) is { } other)
                    nearest = MathF.Min(nearest, Vector3.DistanceSquared(own, GetAvatarGroundedPosition(other)));
            }
        }

        return MathF.Sqrt(nearest);
    }

    private Vector3 GetAvatarGroundedPosition(Vector3 position) =>
        physicsWorld.Raycast(position, -Vector3.UnitY, out Engine.Physics.RayHit hit, 50, GroundMask) ? hit.Point : position;
}
