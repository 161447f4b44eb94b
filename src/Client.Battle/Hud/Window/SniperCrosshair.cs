using Engine;

namespace Client.Battle;

/// <summary>Settings of the scope; <see cref="SniperCrosshairWindow"/> shows it.</summary>
public sealed class SniperCrosshairWidget : Component
{
    public SniperCrosshairAnimation Animations = null!;
    public LittleSniperAnimation? RangeMarks;
    public RectTransform ZoomPointers13 = null!;
    public RectTransform ZoomPointers24 = null!;

    /// <summary>Degrees at the widest view.</summary>
    public float MinZoomPointerAnge13 = 42;
    public float MinZoomPointerAnge24 = -42;

    /// <summary>Degrees at the narrowest view.</summary>
    public float MaxZoomPointerAnge13;
    public float MaxZoomPointerAnge24;

    /// <summary>The share of the way that pointers go in a second.</summary>
    public float ZoomPointerLerpSpeed = 4;
    public float MinCameraFov = 5;
    public float MaxCameraFov = 45;

    /// <summary>Seconds before the end at which the scope warns.</summary>
    public float WarningDurationS = 1;
}

/// <summary>The scope through which a creature looks while an ability lets it.</summary>
public sealed class SniperCrosshairWindow(SniperCrosshairWidget widget) : ISniperCrosshair
{
    private float _angle13 = widget.MaxZoomPointerAnge13;
    private float _angle24 = widget.MaxZoomPointerAnge24;
    private bool _warningEnabled;

    public bool IsActive { get; private set; }

    public void Init()
    {
        widget.SceneObject.Active = false;
        IsActive = false;
    }

    public void Show()
    {
        (_angle13, _angle24) = (widget.MaxZoomPointerAnge13, widget.MaxZoomPointerAnge24);
        widget.Animations.Activate();
        widget.RangeMarks?.Activate();
        IsActive = true;
    }

    public void Hide(bool isDead)
    {
        if (isDead) widget.SceneObject.Active = false;
        else widget.Animations.Deactivate();
        if (!isDead) widget.RangeMarks?.Deactivate();
        (IsActive, _warningEnabled) = (false, false);
    }

    public void UpdateFeedback(bool isEnemyHit)
    {
        if (isEnemyHit) widget.Animations.HitFeedback();
    }

    public void UpdateWarning(float remainingDurationS)
    {
        if (_warningEnabled || remainingDurationS > widget.WarningDurationS) return;
        widget.Animations.AbilityEndWarning();
        _warningEnabled = true;
    }

    public void UpdateZoom(Camera battleCamera)
    {
        var width = Math.Clamp((battleCamera.FieldOfView - widget.MinCameraFov) / (widget.MaxCameraFov - widget.MinCameraFov), 0, 1);
        var share = Math.Clamp(Runtime.Current.Clock.DeltaTime * widget.ZoomPointerLerpSpeed, 0, 1);
        var target13 = float.Lerp(widget.MaxZoomPointerAnge13, widget.MinZoomPointerAnge13, width);
        var target24 = float.Lerp(widget.MaxZoomPointerAnge24, widget.MinZoomPointerAnge24, width);
        _angle13 = Turn(widget.ZoomPointers13, _angle13, target13, share);
        _angle24 = Turn(widget.ZoomPointers24, _angle24, target24, share);
    }

    private static float Turn(RectTransform pointers, float from, float to, float share)
    {
        var angle = float.Lerp(from, to, share);
        pointers.LocalRotation = Rotations.FromEuler(0, 0, angle);
        return angle;
    }
}
