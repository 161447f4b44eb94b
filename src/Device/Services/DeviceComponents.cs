using System.Numerics;
using Engine;
using VX.Video;

namespace VX.NativeServices;

/// <summary>
/// What components of templates reach of the device. A client that has one names it here; elsewhere they do nothing.
/// </summary>
public sealed record SceneDevice(PlatformManagement Platform, Vibrator Vibrator, VideoPlugin Videos)
{
    // The interface lives on one thread; tests run several side by side.
    [ThreadStatic]
    private static SceneDevice? _current;

    public static SceneDevice? Current { get => _current; set => _current = value; }
}

/// <summary>Lets buttons and animations shake the device: bind their events to one of its methods.</summary>
public sealed class HapticFeedbackBehaviour : Component
{
    public void HapticSelection() => Shake(HapticType.Selection);

    public void HapticSuccess() => Shake(HapticType.Success);

    public void HapticWarning() => Shake(HapticType.Warning);

    public void HapticFailure() => Shake(HapticType.Failure);

    public void HapticLightImpact() => Shake(HapticType.LightImpact);

    public void HapticMediumImpact() => Shake(HapticType.MediumImpact);

    public void HapticHeavyImpact() => Shake(HapticType.HeavyImpact);

    private static void Shake(HapticType type) => SceneDevice.Current?.Vibrator.Vibrate(type);
}

/// <summary>Fits its rectangle into what the device says that nothing covers, also after the device was turned.</summary>
public sealed class DeviceSafeArea : Component
{
    private PlatformManagement? _platform;

    public void ApplySafeInset(DisplayMetrics displayMetrics)
    {
        if (Rect is not { } rect) return;
        var inset = displayMetrics.SafeInset;
        (rect.AnchorMin, rect.AnchorMax) = (new Vector2(inset.X, inset.Y), new Vector2(inset.X + inset.Z, inset.Y + inset.W));
    }

    protected override void OnEnabled()
    {
        _platform = SceneDevice.Current?.Platform;
        if (_platform is null) return;
        _platform.OnDeviceConfigurationChanged += Apply;
        Apply(_platform.CurrentDevice);
    }

    protected override void OnRectChanged()
    {
        if (_platform is not null) Apply(_platform.CurrentDevice);
    }

    protected override void OnDisabled()
    {
        if (_platform is not null) _platform.OnDeviceConfigurationChanged -= Apply;
    }

    private void Apply(DeviceInfo device) => ApplySafeInset(device.DisplayMetrics);
}
