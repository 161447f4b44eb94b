using System.Numerics;
using Engine;

namespace Client.Battle;

/// <content>How the hand and a locked target turn the camera.</content>
public sealed partial class BattleCameraView
{
    private const float SteepestPitch = 89.9f;

    /// <summary>From 0 to 1: how much of the target's movement the camera takes over.</summary>
    private float _trackingMagnitude;

    /// <summary>Falls when the target moves fast across the view, and calms hand and tracking for a while.</summary>
    private float _trackingDeceleration = 1;

    private static Vector3 GetRotationDelta(Vector2 inputDelta, Vector2 targetingDelta)
    {
        var pitch = targetingDelta.Y - inputDelta.Y;
        if (pitch > 180) pitch -= 360;
        if (pitch < -180) pitch += 360;
        return new Vector3(pitch, inputDelta.X + targetingDelta.X, 0);
    }

    private static Quaternion GetCameraRotation(Quaternion current, Vector3 delta)
    {
        var (pitch, yaw) = Turn(current, delta);
        return Rotations.FromEuler(Math.Clamp(pitch, -SteepestPitch, SteepestPitch), yaw, 0);
    }

    private static (float Pitch, float Yaw) Turn(Quaternion current, Vector3 delta)
    {
        var angles = Rotations.ToEuler(current) + delta;
        if (angles.X > 180) angles.X -= 360;
        if (angles.Y < -180) angles.Y += 360;
        return (angles.X, angles.Y);
    }

    private Quaternion GetArmRotation(Quaternion current, Vector3 delta)
    {
        var (pitch, yaw) = Turn(current, delta);
        return Rotations.FromEuler(GetClampedArmRotation(pitch), yaw, 0);
    }

    /// <summary>Past a soft end the arm barely moves at first, and reaches its hard end only when the view is upright.</summary>
    private float GetClampedArmRotation(float pitch)
    {
        var settings = Settings;
        var (softMin, softMax) = (settings.CameraArmVerticalRotationSoftMin, settings.CameraArmVerticalRotationSoftMax);
        if (pitch > 0 && pitch > softMax)
        {
            var share = Math.Clamp((pitch - softMax) / (90 - softMax), 0, 1);
            return softMax + (share * (Math.Clamp(pitch, 0, settings.CameraArmVerticalRotationHardMax) - softMax));
        }

        if (pitch < 0 && pitch < softMin)
        {
            var share = Math.Clamp((pitch - softMin) / (-90 - softMin), 0, 1);
            return softMin + (share * (Math.Clamp(pitch, settings.CameraArmVerticalRotationHardMin, 0) - softMin));
        }

        return pitch;
    }

    private void UpdateAim(in View view)
    {
        var input = GetRotationDelta(_lastInputDelta, Vector2.Zero);
        if (Rotations.Angle(_controlRotation, CameraRotation) > 90) input.Y = -input.Y;
        var tracking = GetRotationDelta(Vector2.Zero, view.IsTracking ? view.Target!.TargetingDelta : Vector2.Zero);
        UpdateCurrentTrackingDeceleration(view.DeltaTime, tracking);
        UpdateAdaptiveTrackingValue(view, input, tracking);
        CameraRotation = GetCameraRotation(CameraRotation, input + (tracking * _trackingMagnitude));
        ApplyTracking(view.DeltaTime, input);
    }

    private void UpdateCurrentTrackingDeceleration(float seconds, Vector3 tracking)
    {
        var settings = Settings;
        var angle = Rotations.Angle(Quaternion.Identity, Rotations.FromEuler(tracking));
        var least = MathF.Min(settings.MinDecelerationCoef, 1);
        var restored = settings.DecelerationCoefRestoreTimeS > 0 ? seconds / settings.DecelerationCoefRestoreTimeS * (1 - least) : 1;
        var calmed = Math.Clamp(_trackingDeceleration + restored, least, 1);
        _trackingDeceleration = settings.DecelerationCriticalAngle > 0
            ? Math.Clamp(calmed - (angle / settings.DecelerationCriticalAngle), least, 1)
            : calmed;
    }

    /// <summary>Dragging against the target's movement loosens the hold on it; without a drag the hold grows again.</summary>
    private void UpdateAdaptiveTrackingValue(in View view, Vector3 input, Vector3 tracking)
    {
        if (view.PreventTracking)
        {
            _trackingMagnitude = 0;
            return;
        }

        var settings = Settings;
        var slowest = settings.MinTrackingChangeSpeed * view.DeltaTime;
        var change = Math.Clamp(
            input.Length() * settings.InputInfluenceScaling, slowest, MathF.Max(slowest, settings.MaxTrackingChangeSpeed * view.DeltaTime));
        var along = Vector3.Dot(Vectors.Normalize(input), Vectors.Normalize(tracking));
        var growth = At(settings.TrackingIncreaseByScreenDistance, view.Target?.ScreenDistance ?? 0);
        _trackingMagnitude = Math.Clamp(_trackingMagnitude + (along * change) + (growth * view.DeltaTime), 0, 1);
    }

    private void ApplyTracking(float seconds, Vector3 input)
    {
        _controlRotation = GetCameraRotation(_controlRotation, input * _trackingDeceleration);
        var angle = Rotations.Angle(_controlRotation, CameraRotation);
        if (angle <= 0)
        {
            _controlRotation = CameraRotation;
            return;
        }

        var share = Settings.BaseTrackingSpeed * seconds * MathF.Pow(_trackingDeceleration, Settings.TrackingRestorationExp) / angle;
        _controlRotation = Quaternion.Slerp(_controlRotation, CameraRotation, Math.Clamp(share, 0, 1));
    }
}
