using System.Numerics;
using Engine;
using Tharn.Content;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>
/// The camera swings on an arm around a point above the creature. Three rotations lead it: the aim, which a locked target can turn
/// too; the control, which the hand turns and which runs after the aim; and the arm, which is the control with softer ends. Where land is
/// in the way, <see cref="CameraPlacement"/> finds it another place.
/// </summary>
public sealed partial class BattleCameraView : IBattleCameraView, IDisposable
{
    private const int GeometryMask = 1 << LayerIds.Geometry;

    /// <summary>Beyond this many degrees between control and aim, the look point keeps its last distance.</summary>
    private const float LargeTurn = 10;

    /// <summary>Around the crosshair the creature thins out, from this share of the picture's height inwards.</summary>
    private const float FreeSight = 0.13f;

    /// <summary>Metres around the middle of a target that smoke leaves free.</summary>
    private const float TargetRadius = 2.5f;

    /// <summary>How many times a second smoke could leave all of that free.</summary>
    private const float ClearingSpeed = 5;

    private readonly ITharnWorld _tharnWorld;
    private readonly SceneObject _root;
    private readonly CameraSight _sight;
    private readonly CameraPlacement _placement;
    private InertialInterpolatedFloat _currentZoom = new(1, 0, 0, 0);
    private TharnCameraSettings? _dcs;

    /// <summary>How the creature stood in the last frame.</summary>
    private CameraStance _stance = new() { Body = Quaternion.Identity };
    private Vector3 _currentArmHorizontalOffset;
    private Vector2 _lastInputDelta;
    private Quaternion _controlRotation = Quaternion.Identity;
    private Vector3 _cameraPivotOffset;
    private Vector3 _lastLookAtPoint;
    private float _lastTargetDistance;
    private Sequence? _deathSequence;

    /// <param name="template">Holds the camera. The copy lives until this is disposed, whatever scenes come and go.</param>
    /// <param name="tharnWorld">Whose walls the camera avoids.</param>
    public BattleCameraView(SceneObject template, ITharnWorld tharnWorld)
    {
        _tharnWorld = tharnWorld;
        _root = template.Instantiate();
        _root.KeepAcrossScenes();
        BattleCamera = _root.GetComponentInChildren<Camera>(true)
            ?? throw new InvalidOperationException($"The camera template \"{template.Name}\" has no camera.");
        BattleCamera.Transform.Rotation = Quaternion.Identity;
        _sight = new CameraSight(BattleCamera, tharnWorld);
        _placement = new CameraPlacement(_sight);
    }

    public Camera BattleCamera { get; }

    public Vector3 CameraPivotRotatedOffset { get; private set; }

    public Quaternion CameraRotation { get; set; } = Quaternion.Identity;

    private static FrameClock Clock => Runtime.Current.Clock;

    /// <summary>How far up the player aims, from -1 to 1.</summary>
    private float Upwards => Rotations.Forward(CameraRotation).Y;

    private TharnCameraSettings Settings => _dcs ?? throw new InvalidOperationException("The battle camera has no settings yet.");

    public void SetCameraSettings(TharnCameraSettings settings)
    {
        _dcs = _sight.Settings = settings;
        _artilleryAngleTangent = MathF.Tan(settings.ArtilleryAngle * Vectors.RadiansPerDegree);
        ResetZoom();
        if (Runtime.Current.Graphics.Pipeline is GGXRenderPipelineAsset) GGXRenderSettings.ShadowDistance = settings.ShadowDistance;
    }

    public void InitializeCamera(Quaternion rotation)
    {
        (_trackingMagnitude, _convertFromArtillery) = (1, false);
        _placement.Reset();
        _controlRotation = CameraRotation = rotation;
        _lastInputDelta = new Vector2(0, Settings.VerticalRotationOnSpawn);
        ResetZoom();
    }

    public void UpdateCameraView(
        Vector3 avatarPosition, Quaternion avatarRotation, TargetInfo? targetInfo, float towerDistance, float closestTharnDistance,
        bool isZoomedIn, float deltaTime, bool preventTracking, float velocityMagnitude, bool isArtilleryMode)
    {
        if (isArtilleryMode)
        {
            UpdateArtilleryCamera(avatarPosition);
        }
        else
        {
            UpdateRegularCamera(new View(
                avatarPosition, avatarRotation, targetInfo, targetInfo is { IsLocked: true } && !preventTracking, towerDistance,
                closestTharnDistance, isZoomedIn, deltaTime, preventTracking, velocityMagnitude));
        }

        // Each movement counts once: the frame in which the fight begins asks no hand.
        _lastInputDelta = Vector2.Zero;
    }

    public void UpdateRotation(Vector2 delta)
    {
        if (_deathSequence is not null || _dcs is null) return;
        // A narrow view needs a calmer hand.
        var calm = float.Lerp(1, _dcs.ZoomInputDeltaMultiplier, 1 - Math.Clamp(BattleCamera.FieldOfView / _sight.UsualFieldOfView, 0, 1));
        _lastInputDelta = delta * calm * _dcs.RotationInputMultiplier;
        if (_lastInputDelta != Vector2.Zero && Clock.DeltaTime > 0)
            _lastInputDelta *= _dcs.InputMagnitudeScaling?.Evaluate(_lastInputDelta.Length() / Clock.DeltaTime) ?? 1;
    }

    public Vector2 GetRelativeMovementVector(Vector2 movement)
    {
        var (right, forward) = (BattleCamera.Transform.Right, BattleCamera.Transform.Forward);
        return new Vector2((movement.X * right.X) + (movement.Y * forward.X), (movement.X * right.Z) + (movement.Y * forward.Z));
    }

    public void ShowDeathSequence()
    {
        if (_deathSequence is not null) return;
        const float duration = 8;
        var arm = _currentArmHorizontalOffset;
        _deathSequence = Sequence.New()
            .Vector(() => _cameraPivotOffset, value => _cameraPivotOffset = value, Vector3.Zero, duration, BattleCamera)
            .Ease(EaseKind.OutSine)
            .With
            .Vector(() => _currentArmHorizontalOffset, value => _currentArmHorizontalOffset = value, arm - new Vector3(0, 0, 20), duration)
            .Ease(EaseKind.OutSine)
            .OnUpdate(() =>
            {
                if (_dcs is not null)
                {
                    // Sinks evenly, however many frames there are.
                    _lastInputDelta = new Vector2(0, -12 * Clock.DeltaTime);
                    UpdateRegularCamera(new View(
                        _stance.Middle, _stance.Body, null, false, float.MaxValue, 0, false, Clock.DeltaTime, true, 0));
                }
            })
            .OnComplete(StopSequence);
    }

    public void StopSequence()
    {
        _lastInputDelta = Vector2.Zero;
        _deathSequence?.Kill();
        _deathSequence = null;
    }

    public void SetCameraActive(bool isActive) => BattleCamera.SceneObject.Active = isActive;

    /// <summary>For whoever wants to know how good the last picture is.</summary>
    public CameraFlaws FindFlaws() => _sight.FindFlaws(BattleCamera.Transform.Position, _stance);

    public void Dispose()
    {
        StopSequence();
        _root.DestroyNow();
    }

    private static Vector3 CustomInterpolation(Vector3 current, Vector3 target, float deltaTime, float speed) =>
        speed <= 0 || Vector3.DistanceSquared(current, target) < float.Epsilon
            ? target
            : current + ((target - current) * Math.Clamp(deltaTime * speed, 0, 1));

    private static float At(Curve? curve, float value, float otherwise = 0) => curve?.Evaluate(value) ?? otherwise;

    private void ResetZoom() => _currentZoom = new InertialInterpolatedFloat(
        1, Settings.ZoomInertiaPeriod, Settings.ZoomStep, Settings.ZoomInterpolationThreshold);

    private void UpdateRegularCamera(in View view)
    {
        var settings = Settings;
        var position = view.Position;
        _convertToArtillery = true;
        if (_convertFromArtillery)
        {
            // From above one aims at somebody's back, and from here at his middle.
            var seen = (FindSeen(0, AimMask) + FindSeen(0, GeometryMask)) / 2;
            var way = seen - position - CameraPivotRotatedOffset - _placement.Swing(ArtilleryAside, Upwards);
            CameraRotation = _controlRotation = GetCameraRotation(Rotations.Look(way), Vector3.Zero);
            _convertFromArtillery = false;
        }

        var verticalScale = UpdatePivot(view);
        UpdateAim(view);
        UpdateArm(view, verticalScale);

        // Under a cliff that leans over the creature there is less room above it.
        var offset = Vector3.Transform(_cameraPivotOffset, view.Rotation);
        CameraPivotRotatedOffset = offset * _sight.FindShare(position, offset);
        var pivot = position + CameraPivotRotatedOffset;
        var armRotation = GetArmRotation(_controlRotation, Vector3.Zero);
        var arm = Vector3.Transform(_currentArmHorizontalOffset with { X = 0 }, armRotation);
        var aside = Vector3.Transform(new Vector3(_currentArmHorizontalOffset.X, 0, 0), armRotation);
        _lastLookAtPoint = GetCameraLookAtPoint(pivot, CameraRotation, GetLookDistance(view), view.IsTracking);
        // The view's direction comes from behind the creature. The step aside and what shortens the arm leave it alone, and so does the
        // land under the crosshair: where near land ends, the view would leap under an even hand.
        var behind = arm + CameraPivotRotatedOffset;
        var look = Rotations.Look(FindLevelPoint() - behind);
        var back = Rotations.Look(CameraPivotRotatedOffset - behind);
        var turn = Quaternion.Lerp(look, back, Math.Clamp(settings.LagCoef, 0, 1));

        var walked = position - _stance.Middle;
        _stance = new CameraStance(pivot, arm, aside, position, view.Rotation, turn, Upwards);
        var place = _placement.Move(_stance, walked, _lastInputDelta.X, view.DeltaTime);
        if (view.IsZoomedIn)
        {
            // Along the line of sight, so that what was under the crosshair stays there.
            var nearer = Rotations.Forward(turn) * (-settings.ZoomHorizontalOffset * _placement.Reach);
            place += nearer * _sight.FindShare(place, nearer);
        }

        BattleCamera.Transform.SetPositionAndRotation(place, turn);
        BattleCamera.Clearing = CameraSight.FindClearing(place, pivot);
        BattleCamera.FreeSight = _deathSequence is null ? FreeSight : 0;
        ClearSmoke(view);
        UpdateFov(view.IsZoomedIn);
        if (settings.DisplayDebugLines) DrawDebugLines(position, pivot, place);
    }

    /// <summary>From the creature to the pivot, from there to the camera, and on to what it looks at.</summary>
    private void DrawDebugLines(Vector3 creature, Vector3 pivot, Vector3 eye)
    {
        if (BattleCamera.GetComponent<CameraDebugDrawer>() is null) BattleCamera.SceneObject.AddComponent<CameraDebugDrawer>();
        CameraDebugDrawer.DrawLine(creature, pivot, new Color(0, 1, 1, 1));
        CameraDebugDrawer.DrawLine(pivot, eye, new Color(0, 1, 0, 1));
        CameraDebugDrawer.DrawLine(eye, _lastLookAtPoint, new Color(1, 0, 0, 1));
    }

    /// <summary>Answers how much higher than usual the pivot wants to be.</summary>
    private float UpdatePivot(in View view)
    {
        var settings = Settings;
        var lift = 0f;
        if (view.IsTracking)
        {
            // Over a target that stands higher, the camera rises with it.
            var target = view.Target!.TargetCenterPosition;
            var rise = MathF.Max(target.Y - view.Position.Y, 0);
            var ratio = rise / MathF.Max(Vector3.Distance(view.Position, target), float.Epsilon);
            if (ratio >= settings.LiftCoefThreshold) lift = (rise + settings.TargetHoverHeight) * ratio;
        }

        var pivot = settings.ZoomPivot;
        if (!view.IsZoomedIn)
        {
            var height = settings.BaseVerticalOffset
                + MathF.Max(GetCameraPivotVerticalOffset(view.Position, At(settings.ClosestTharnVerticalMod, view.ClosestTharnDistance)),
                    lift);
            pivot = new Vector3(0, MathF.Min(height, At(settings.ClosestTowerVerticalCap, view.TowerDistance, float.MaxValue)), 0);
        }

        _cameraPivotOffset = CustomInterpolation(_cameraPivotOffset, pivot, view.DeltaTime, settings.VerticalOffsetLerpSpeed);
        return MathF.Max(pivot.Y / settings.BaseVerticalOffset, 0.01f);
    }

    /// <summary>How far up from the creature there is room.</summary>
    private float GetCameraPivotVerticalOffset(Vector3 position, float wanted) =>
        wanted > 0 && _tharnWorld.Raycast(position, Vector3.UnitY, out Engine.Physics.RayHit hit, wanted, GeometryMask)
            ? hit.Distance
            : wanted;

    private void UpdateArm(in View view, float verticalScale)
    {
        if (_deathSequence is not null) return;
        var settings = Settings;
        // While the camera faces away from its target, the arm reaches past it.
        var reach = 0f;
        var way = view.IsTracking ? view.Position - view.Target!.TargetExactPosition : Vector3.Zero;
        if (way.LengthSquared() >= 1e-10f)
        {
            reach = new Vector2(way.X, way.Z).Length()
                * MathF.Max(Vector3.Dot(Rotations.Forward(_controlRotation), Vectors.Normalize(way)), 0);
        }

        var speed = view.DeltaTime > 0 ? view.Speed / view.DeltaTime : 0;
        var length = -((settings.HorizontalOffset * At(settings.MovementSpeedHorizontalMod, speed, 1))
            + At(settings.ClosestTharnHorizontalMod, view.ClosestTharnDistance));
        var scaled = ((length / settings.HorizontalScalingCoef) - reach) * verticalScale * settings.HorizontalScalingCoef;
        scaled = MathF.Max(scaled, -settings.MaxHorizontalOffset);
        scaled = MathF.Max(scaled, -At(settings.ClosestTowerHorizontalCap, view.TowerDistance, float.MaxValue));
        _currentArmHorizontalOffset = CustomInterpolation(
            _currentArmHorizontalOffset, new Vector3(settings.SideOffset, 0, scaled), view.DeltaTime,
            settings.HorizontalOffsetLerpSpeed);
    }

    /// <summary>From the creature to where the player would look if all land were as high as his feet.</summary>
    private Vector3 FindLevelPoint()
    {
        var ahead = Rotations.Forward(CameraRotation);
        var height = CameraPivotRotatedOffset.Y + (_sight.Height / 2);
        return CameraPivotRotatedOffset + (ahead * MathF.Min(height / MathF.Max(-ahead.Y, float.Epsilon), Settings.LookAtDistanceMax));
    }

    private float GetLookDistance(in View view)
    {
        if (!view.IsTracking) return Settings.LookAtDistanceMax;
        var way = view.Position + CameraPivotRotatedOffset - view.Target!.TargetExactPosition;
        var ahead = -Vector3.Dot(Rotations.Forward(CameraRotation), Vectors.Normalize(way));
        return MathF.Min(Settings.LookAtDistanceMax, way.Length() / MathF.Abs(ahead));
    }

    private Vector3 GetCameraLookAtPoint(Vector3 source, Quaternion rotation, float targetDistance, bool hasTarget)
    {
        var distance = MathF.Max(targetDistance, 0.5f);
        if (!hasTarget && Rotations.Angle(_controlRotation, CameraRotation) > LargeTurn) distance = _lastTargetDistance;
        var forward = Rotations.Forward(rotation);
        if (_tharnWorld.Raycast(source, forward, out Engine.Physics.RayHit hit, distance, GeometryMask)) return hit.Point;
        _lastTargetDistance = distance;
        return source + (forward * distance);
    }

    /// <summary>Smoke and fire hide neither the creature nor its target.</summary>
    private void ClearSmoke(in View view)
    {
        // Of a tall creature the middle is enough: against all of it no explosion would count as large.
        BattleCamera.Followed = new Vector4(view.Position, MathF.Min(_sight.Height / 2, TargetRadius));
        var radius = Math.Clamp(
            BattleCamera.Aimed.W + ((view.Target is null ? -1 : 1) * TargetRadius * ClearingSpeed * view.DeltaTime), 0, TargetRadius);
        BattleCamera.Aimed = new Vector4(view.Target?.TargetCenterPosition ?? BattleCamera.Aimed.AsVector3(), radius);
    }

    private void UpdateFov(bool isZoomedIn)
    {
        var target = 1f;
        if (isZoomedIn)
        {
            target = At(Settings.ZoomByDistance, Vector3.Distance(BattleCamera.Transform.Position, _lastLookAtPoint), 1);
            _currentZoom.InertiaOn();
        }
        else
        {
            _currentZoom.InertiaOff();
        }

        _currentZoom.Update(target, Clock.DeltaTime, Settings.ZoomInOutSpeed, isZoomedIn);
        // Through the scope nobody looks for his creature.
        var usual = isZoomedIn ? _sight.UsualFieldOfView : _sight.FindFieldOfView(BattleCamera.Transform.Position, _stance);
        BattleCamera.FieldOfView = usual / _currentZoom.Value;
    }

    /// <summary>What one regular frame knows.</summary>
    private readonly record struct View(
        Vector3 Position, Quaternion Rotation, TargetInfo? Target, bool IsTracking, float TowerDistance, float ClosestTharnDistance,
        bool IsZoomedIn, float DeltaTime, bool PreventTracking, float Speed);
}
