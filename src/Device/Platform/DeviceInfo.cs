/*
 * Holds the facts about the device that PlatformManagement fills in at the start and after each
 * configuration change, and asks the device directly for those that vary or are seldom needed. The
 * properties are plain stored values, while the methods call Java or read the preferences each
 * time. Answers that are missing mostly turn into zeros, null or an empty list.
 */
using Engine;

namespace VX.NativeServices;

/// <summary>What is known of the device; <see cref="PlatformManagement"/> keeps the one of a client up to date.</summary>
public sealed class DeviceInfo
{
    private readonly JniDispatcher _device;
    private readonly Runtime _runtime;

    internal DeviceInfo(JniDispatcher device, Runtime runtime)
    {
        (_device, _runtime) = (device, runtime);
        DisplayMetrics = new(runtime.Screen);
        // IsSamsungDex goes in as a function, so the cursor sees its value at the time of use and
        // not the one from construction.
        Cursor = new(device, () => IsSamsungDex);
    }

    public string DeviceName { get; internal set; } = "";

    public string OsVersion { get; internal set; } = "Unknown";

    public string NetworkOperator { get; internal set; } = "Unknown";

    public string NetworkType { get; internal set; } = "unknown";

    public bool SupportsAlternateIcons { get; internal set; }

    public DisplayMetrics DisplayMetrics { get; internal set; }

    public bool InMultiWindowMode { get; internal set; }

    public bool HasQwertyKeyboard { get; internal set; }

    public CursorData Cursor { get; internal set; }

    /// <summary>A phone that runs as a desktop.</summary>
    public bool IsSamsungDex { get; internal set; }

    public long DiskTotal { get; internal set; }

    public long DiskFree { get; internal set; }

    public string Country { get; internal set; } = "";

    /// <summary>Under this key the device left its notes on the start; empty for none.</summary>
    public string InitAnalyticsPrefsKey { get; internal set; } = "";

    /// <summary>
    /// Depends on the fingers down at this moment, so it is false on a touch screen that nobody is
    /// touching.
    /// </summary>
    public bool IsTouchInput() => !IsSamsungDex && _runtime.Input.Touches.Length > 0;

    /// <summary>
    /// No answer is read as an empty record, and one that cannot be read gives a MemoryInfo of
    /// zeros, so callers never get null.
    /// </summary>
    public MemoryInfo GetMemoryInfo() =>
        JavaRecord.Read(_device.Call<string>(PlatformManagement.Utils, "getMemoryInfo") ?? "{}") is { } memory
        ? new(memory.Number("total"), memory.Number("available"), memory.Number("used"), memory.Number("pageSize"))
        : new();

    public PerformanceInfo? GatherPerformanceInfo() =>
        JavaJson.Read<PerformanceInfo>(_device.Call<string>("com.velmora.nativeservices.PerformanceMonitor", "gatherPerformanceInfo"));

    /// <param name="gatherIfNotExist">Looks for the card where the device has not done so. That takes a while.</param>
    public VulkanInfo? GatherVulkanInfo(bool gatherIfNotExist)
    {
        using var settings = _device.LoadJavaClass("com.velmora.nativeservices.internal.EngineSettingsInitializer");
        // What the device has already found is preferred, as it spares the slow check below.
        if (settings?.Get("vulkanInfo") is IJavaObject known) return VulkanInfo.FromJava(known);
        if (!gatherIfNotExist) return null;
        try
        {
            // A failure in the check is logged and ends as null, so callers need no catch for it.
            return VulkanInfo.FromJava(_device.Call<IJavaObject>("com.velmora.nativeservices.glcheck.VulkanCheck", "getInfo"));
        }
        catch (Exception exception)
        {
            EngineLog.Info("Failed to get vulkan info: " + exception.Message);
            return null;
        }
    }

    /// <param name="handler">Answers whether the notes may go.</param>
    public void GetInitializationAnalytics(Func<IReadOnlyList<InitializationAnalytics>, bool>? handler)
    {
        var text = InitAnalyticsPrefsKey.Length == 0 ? "" : _runtime.Preferences.GetString(InitAnalyticsPrefsKey);
        var notes = JavaJson.Read<List<InitializationAnalytics>>(text) ?? [];
        // The handler is called even when there are no notes, with an empty list. Notes are
        // deleted only once it returns true; with false, or without a handler, they stay for the
        // next call.
        if (handler?.Invoke(notes) == true && text.Length > 0) _runtime.Preferences.Delete(InitAnalyticsPrefsKey);
    }

    public int GetAndroidSdkInt()
    {
        using var version = _device.LoadJavaClass("android.os.Build$VERSION");
        // Gives 0 when the class cannot be loaded or the field is not an int, so a comparison with
        // a minimum level then fails.
        return version?.Get("SDK_INT") as int? ?? 0;
    }

    public RefreshRateInfo? GetCurrentRefreshRate()
    {
        using var activity = _device.GetAndroidContext();
        return JavaJson.Read<RefreshRateInfo>(_device.Call<string>(PlatformManagement.Utils, "getCurrentDisplayRefreshRate", activity));
    }
}
