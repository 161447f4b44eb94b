using Engine;

namespace Tharn.Content;

/// <summary>
/// How the battle camera follows a kind of creature; the camera gives the numbers their meaning. Authored lengths that frame the creature
/// count in its heights, see <see cref="For"/>.
/// </summary>
public sealed class TharnCameraSettings
{
    /// <summary>The creature that the settings were made for.</summary>
    [Authored]
    private string _tharnName = "";
    public float DispersionCoof;
    public float DispersionSpeedPlus;
    public float DispersionSpeedMinus;
    public float DispersionLimit;

    /// <summary>Shows the camera's arm and where it looks, for whoever works on the camera.</summary>
    public bool DisplayDebugLines;
    public float VerticalRotationOnSpawn;
    public Vector2 RotationInputMultiplier;
    public Curve? InputMagnitudeScaling;
    public float CameraToGeometryDistance;
    public float GeometryCollisionOffsetInterpSpeed;
    public float MinAimpointDistance;
    public Curve? ClosestTharnVerticalMod;
    public Curve? ClosestTowerVerticalCap;
    public float BaseVerticalOffset;
    public float VerticalOffsetLerpSpeed;
    public float TargetHoverHeight;
    public float LiftCoefThreshold;
    public float HorizontalOffset;

    /// <summary>How far the camera steps to the right, so that the creature leaves the crosshair free.</summary>
    public float SideOffset;
    public Curve? ClosestTharnHorizontalMod;
    public Curve? MovementSpeedHorizontalMod;
    public Curve? ClosestTowerHorizontalCap;
    public float HorizontalOffsetLerpSpeed;
    public float HorizontalScalingCoef;
    public float MaxHorizontalOffset;
    public float LookAtDistanceMax;
    public float CameraArmVerticalRotationSoftMin;
    public float CameraArmVerticalRotationSoftMax;
    public float CameraArmVerticalRotationHardMin;
    public float CameraArmVerticalRotationHardMax;
    public Curve? ZoomByDistance;
    public float ZoomInOutSpeed;
    public float ZoomInertiaPeriod;
    public float ZoomStep;
    public float ZoomInputDeltaMultiplier;
    public float ZoomHorizontalOffset;
    public Vector3 ZoomPivot;
    public float ZoomInterpolationThreshold;
    public float InputInfluenceScaling;
    public float MinTrackingChangeSpeed;
    public float MaxTrackingChangeSpeed;
    public float LagCoef;
    public Curve? TrackingIncreaseByScreenDistance;
    public float BaseTrackingSpeed;
    public float MinDecelerationCoef;
    public float DecelerationCoefRestoreTimeS;
    public float DecelerationCriticalAngle;
    public float TrackingRestorationExp;
    public float MinArtilleryOffset = 5;
    public float ArtilleryAngle = 30;
    public float ArtillerySensitivityX = 30;
    public float ArtillerySensitivityY = 30;
    public float ShadowDistance = 100;

    public override string ToString() => _tharnName;

    /// <summary>The same in metres, for a creature of that height.</summary>
    public TharnCameraSettings For(float height)
    {
        var settings = (TharnCameraSettings)MemberwiseClone();
        settings.MinAimpointDistance *= height;
        settings.BaseVerticalOffset *= height;
        settings.HorizontalOffset *= height;
        settings.SideOffset *= height;
        settings.MaxHorizontalOffset *= height;
        settings.ZoomHorizontalOffset *= height;
        settings.ZoomPivot *= height;
        return settings;
    }
}

/// <summary>How aiming helps the player of a kind of creature; the battle's targeting gives the numbers their meaning.</summary>
public sealed class TharnTargetingSettings
{
    [Authored]
    private string _tharnName = "";
    public float TargetingRaycastDistance;
    public float RaycastCooldown;
    public float ResetTargetDelay;
    public float ResetNotVisibleTargetDelay;
    public float AutoAimRadius;
    public float FreeFireRadius;
    public float RetargetingRadius;
    public float LocalRetargetingRadius = 10;
    public bool EnableAutoAim = true;

    public override string ToString() => _tharnName;
}
