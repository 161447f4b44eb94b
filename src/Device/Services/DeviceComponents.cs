using System.Numerics;
using Engine;

namespace VX.NativeServices;

/// <summary>Lets buttons and animations shake the device: bind their events to one of its methods.</summary>
public sealed class HapticFeedbackBehaviour : Component
{
    /// <summary>Null where nothing can shake.</summary>
    public Vibrator? Vibrator { get; set; }

    public void HapticSelection() => Vibrator?.Vibrate(HapticType.Selection);

    public void HapticSuccess() => Vibrator?.Vibrate(HapticType.Success);

    public void HapticWarning() => Vibrator?.Vibrate(HapticType.Warning);

    public void HapticFailure() => Vibrator?.Vibrate(HapticType.Failure);

    public void HapticLightImpact() => Vibrator?.Vibrate(HapticType.LightImpact);

    public void HapticMediumImpact() => Vibrator?.Vibrate(HapticType.MediumImpact);

    public void HapticHeavyImpact() => Vibrator?.Vibrate(HapticType.HeavyImpact);
}

/// <summary>Fits its rectangle into what the device says that nothing covers, also after the device was turned.</summary>
public sealed class DeviceSafeArea : Component
{
    private PlatformManagement? _platform;

    /// <summary>While the component is enabled.</summary>
    public void Follow(PlatformManagement platform)
    {
        OnDisabled();
        _platform = platform;
        if (IsActiveAndEnabled) OnEnabled();
    }

    public void ApplySafeInset(DisplayMetrics displayMetrics)
    {
        if (Rect is not { } rect) return;
        var inset = displayMetrics.SafeInset;
        (rect.AnchorMin, rect.AnchorMax) = (new Vector2(inset.X, inset.Y), new Vector2(inset.X + inset.Z, inset.Y + inset.W));
    }

    protected override void OnEnabled()
    {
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
