using Engine;

namespace VX.NativeServices;

public sealed partial class PlatformManagement
{
    private const string Watchdog = "com.velmora.nativeservices.anr.ANRController";
    private const string CommandLineExtra = "commandLine";

    /// <summary>When the last notification was shown, as the device counts it.</summary>
    public long NotificationShownMilliseconds => _device.Call<long>(Utils, "getNotificationShowTime");

    /// <summary>A line that the device shows for a moment.</summary>
    public void ShowToast(string message) => _device.Post(Utils, "showToast", message);

    public void ShowNotificationSettings() => _device.Post(Utils, "showNotificationSettings");

    public void SetStrictMode(StrictMode mode) => _device.Post(Utils, "setStrictMode", (int)mode);

    public StrictMode GetStrictMode()
    {
        using var activity = _device.GetAndroidContext();
        return (StrictMode)_device.Call<int>(Utils, "getStrictMode", activity);
    }

    public void SetNativeFpsLimitation(int maxFps) => _device.Dispatch(() =>
    {
        using var activity = _device.GetAndroidContext();
        _device.Call<object>(Utils, "setDisplayRefreshRate", activity, maxFps);
    });

    /// <summary>In bytes.</summary>
    public long GetFreeDiskSpace() => _device.Call<long>(Utils, "getFreeDiskSpace");

    /// <param name="killOnNotRespond">The device ends a game that hangs.</param>
    public void EnableAnrWatchDog(bool enable, bool killOnNotRespond) =>
        _device.Post(Watchdog, enable ? "enableWatchDog" : "disableWatchDog", killOnNotRespond);

    /// <summary>For testers: hangs, and tells for how long.</summary>
    public async Task<long> CauseAnr(bool enabledAnrWatcher, bool killOnNoRespond)
    {
        EnableAnrWatchDog(enabledAnrWatcher, killOnNoRespond);
        await Task.Delay(2000);
        var result = _device.Call<long>(Watchdog, "causeAnr");
        if (!enabledAnrWatcher) return result;
        await Task.Delay(15000);
        EnableAnrWatchDog(false, false);
        return result;
    }

    /// <summary>The game's icon among the device's programs. Here it has only one: empty whatever is set, and the log tells.</summary>
    public static string AlternateIcon
    {
        get => "";
        set => EngineLog.Info("Change alternate icon to " + value);
    }

    /// <summary>The command line that whoever started the game has sent along; empty for none.</summary>
    public string GetAndroidCmdArgs()
    {
        using var activity = _device.GetAndroidContext();
        using var intent = activity?.Call("getIntent") as IJavaObject;
        return intent?.Call("getStringExtra", CommandLineExtra) as string ?? "";
    }

    /// <summary>What the program's package says of itself.</summary>
    public string GetMetaValue(string metaKey, string defaultValue) =>
        metaKey.Length == 0 ? defaultValue : _device.Call<string>(Utils, "getMetaValue", metaKey) ?? defaultValue;
}
