using VX.NativeServices;

namespace VX.Video;

/// <summary>Switches of the device's own window. Call them on its interface thread.</summary>
public static class PlatformHelper
{
    private const int HardwareAccelerated = 0x01000000;

    /// <summary>Films need it. The window takes it over only when it is put up anew.</summary>
    public static void SetHardwareAcceleration(JniDispatcher device, bool enabled)
    {
        using var activity = device.GetAndroidContext();
        if (activity?.Call("getWindow") is not IJavaObject window) return;
        window.Call(enabled ? "addFlags" : "clearFlags", HardwareAccelerated);
        if (window.Call("getWindowManager") is not IJavaObject manager || window.Call("getDecorView") is not IJavaObject decor) return;
        manager.Call("removeViewImmediate", decor);
        manager.Call("addView", decor, window.Call("getAttributes"));
    }
}
