/*
 * Registers the classes through which the game asks about machine, screen, memory, disk and
 * graphics card, and answers from .NET and the engine's runtime. Most answers are worked out at
 * the moment of the call and returned as JSON text. In the other direction it watches three things
 * itself and sends messages through the bridge: window size on every input phase, network changes
 * from a system event, and memory from a timer. These watches begin in the constructor and run
 * until Dispose, which must be called to release them.
 */
using System.Diagnostics;
using System.Globalization;
using System.Net.NetworkInformation;
using Engine;

namespace VX.NativeServices;

/// <summary>Answers for the device itself: which machine this is, how it does, and what the game was started with.</summary>
public sealed class LocalDevice : IDisposable
{
    /// <summary>The device that this machine stands for knows all that the game may ask.</summary>
    private const int SdkLevel = 34;
    private const int ToastSeconds = 3;
    /// <summary>
    /// How long Hang blocks the thread that calls it.
    /// </summary>
    private const int HangMilliseconds = 5000;
    private static readonly TimeSpan MemoryCheck = TimeSpan.FromSeconds(10);

    private readonly LocalBridge _bridge;
    private readonly Runtime _runtime;
    /// <summary>
    /// Ticks on a pool thread, so WatchMemory must reach the game only through the bridge, which
    /// posts to the main thread.
    /// </summary>
    private readonly Timer _memory;
    /// <summary>
    /// The window size last reported or, before any report, the one at the start. WatchWindow
    /// compares against it.
    /// </summary>
    private (int Width, int Height) _size;
    /// <summary>
    /// Only remembered, so that getStrictMode returns what was set; nothing else here depends on
    /// it.
    /// </summary>
    private int _strictMode;
    private bool _wasWarned;

    /// <summary>
    /// The bridge takes each class name once, so a second LocalDevice on the same bridge throws.
    /// </summary>
    public LocalDevice(LocalBridge bridge, Runtime runtime, ISheet sheet, Func<string, string> texts)
    {
        (_bridge, _runtime, _size) = (bridge, runtime, (runtime.Screen.Width, runtime.Screen.Height));
        var copy = LocalServices.CopyTo(runtime, sheet, texts);
        // Toast and refresh rate are posted to the main thread and take effect after the call has
        // returned. The rate is the second argument of setDisplayRefreshRate. A toast is a sheet
        // without header or buttons that ends by its seconds. jsonToBundle hands its text back
        // unchanged, and sendEMail passes its three arguments to copy, one to a line.
        bridge.Add("com.velmora.nativeservices.Utils", new JavaClass
        {
            { "getSessionInfo", _ => JavaJson.Write(DescribeSession()) },
            { "getMetaValue", _ => null },
            { "getLaunchIntent", _ => LaunchIntent },
            { "showToast",
                arguments =>
                    runtime.MainThread.Post(() => sheet.Ask(new SheetQuestion("", (string)arguments[0]!) { Seconds = ToastSeconds })) },
            { "showNotificationSettings", _ => { } },
            { "setStrictMode", arguments => { _strictMode = (int)arguments[0]!; } },
            { "getStrictMode", _ => _strictMode },
            { "setDisplayRefreshRate", arguments => runtime.MainThread.Post(() => runtime.Clock.TargetRate = (int)arguments[1]!) },
            { "getCurrentDisplayRefreshRate", _ => JavaJson.Write(new RefreshRateInfo((int)runtime.Clock.TargetRate)) },
            { "getFreeDiskSpace", _ => FindDisk()?.AvailableFreeSpace ?? 0 },
            { "getNotificationShowTime", _ => NotificationShownAt },
            { "getMemoryInfo", _ => JavaJson.Write(DescribeMemory()) },
            // There is no such pointer, and nobody is told that there were one.
            { "setPointerIcon", _ => false },
            { "setPointerCapture", _ => false },
            { "jsonToBundle", arguments => arguments[0] },
            { "sendEMail", arguments => copy($"{arguments[0]}\n{arguments[1]}\n{arguments[2]}") },
            { "requestReview", RefuseStore },
            { "requestUpdate", RefuseStore },
        });
        bridge.Add("com.google.firebase.FirebaseApp", new JavaClass { { "initializeApp", _ => { } } });
        // The watchdog switches do nothing, but causeAnr really blocks its caller.
        bridge.Add("com.velmora.nativeservices.anr.ANRController", new JavaClass
        {
            { "enableWatchDog", _ => { } },
            { "disableWatchDog", _ => { } },
            { "causeAnr", _ => Hang() },
        });
        bridge.Add("com.velmora.nativeservices.PerformanceMonitor",
            new JavaClass { { "gatherPerformanceInfo", _ => JavaJson.Write(DescribePerformance()) } });
        bridge.Add("com.velmora.nativeservices.internal.EngineSettingsInitializer", new JavaClass { Fields = { ["vulkanInfo"] = null } });
        // The card is looked up only when getInfo is called, so a machine without usable Vulkan
        // still gets through this constructor.
        bridge.Add("com.velmora.nativeservices.glcheck.VulkanCheck", new JavaClass { { "getInfo", _ => FindCard() } });
        bridge.Add("android.os.Build$VERSION", new JavaClass { Fields = { ["SDK_INT"] = SdkLevel } });
        runtime.InputPhase += WatchWindow;
        // A static event: it keeps this object alive until Dispose takes the handler off.
        NetworkChange.NetworkAvailabilityChanged += TellNetwork;
        // First checks after ten seconds, then every ten.
        _memory = new Timer(_ => WatchMemory(), null, MemoryCheck, MemoryCheck);
    }

    /// <summary>Keys and values in turn, as a phone gives them; a desktop starts its programs without.</summary>
    public object?[]? LaunchIntent { get; set; }

    /// <summary>Milliseconds since 1970; 0 for never.</summary>
    internal long NotificationShownAt { get; set; }

    /// <summary>
    /// Ends the watches only. The bridge belongs to the caller and keeps the registered classes. A
    /// memory check already running may still finish after this.
    /// </summary>
    public void Dispose()
    {
        _runtime.InputPhase -= WatchWindow;
        NetworkChange.NetworkAvailabilityChanged -= TellNetwork;
        _memory.Dispose();
    }

    /// <summary>
    /// Any connection is called "wifi", a cable too; only its absence is told apart.
    /// </summary>
    private static string NameNetwork(bool isThere) => isThere ? "wifi" : "none";

    /// <summary>
    /// The drive that holds the player's folder, found by the root of its full path, such as "C:\".
    /// Null when the path has no root; callers then report 0 bytes.
    /// </summary>
    private static DriveInfo? FindDisk() =>
        Path.GetPathRoot(Path.GetFullPath(Engine.Device.PersistentFolder)) is { Length: > 0 } root ? new DriveInfo(root) : null;

    /// <summary>
    /// The property names become the JSON names, so renaming one changes what the game reads.
    /// </summary>
    private static object DescribeMemory()
    {
        // These figures date from the last garbage collection, not from this moment. The load can
        // exceed the total, so what is available stops at 0: a total of 8 GB with a load of 9 GB
        // gives 0, not -1.
        var facts = GC.GetGCMemoryInfo();
        return new
        {
            total = facts.TotalAvailableMemoryBytes, available = Math.Max(0, facts.TotalAvailableMemoryBytes - facts.MemoryLoadBytes),
            used = facts.MemoryLoadBytes, pageSize = Environment.SystemPageSize,
        };
    }

    /// <summary>
    /// The first core's frequencies stand for the whole processor. The memory figures are reckoned
    /// as in DescribeMemory.
    /// </summary>
    private static PerformanceInfo DescribePerformance()
    {
        var memory = GC.GetGCMemoryInfo();
        return new PerformanceInfo
        {
            CpuCores = Environment.ProcessorCount, CpuFreqCurrent = ReadFrequency("scaling_cur_freq"),
            CpuFreqMin = ReadFrequency("cpuinfo_min_freq"),
            CpuFreqMax = ReadFrequency("cpuinfo_max_freq"), MemTotal = memory.TotalAvailableMemoryBytes, MemUsed = memory.MemoryLoadBytes,
            MemAvailable = Math.Max(0, memory.TotalAvailableMemoryBytes - memory.MemoryLoadBytes),
        };
    }

    /// <summary>0 on a system that does not say.</summary>
    private static int ReadFrequency(string file)
    {
        try
        {
            // The files exist on Linux only and hold kilohertz. Their closing line break does no
            // harm, since int.Parse accepts white space around the number.
            return int.Parse(File.ReadAllText("/sys/devices/system/cpu/cpu0/cpufreq/" + file), CultureInfo.InvariantCulture);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or FormatException)
        {
            return 0;
        }
    }

    private static JavaClass FindCard()
    {
        var card = VulkanProbe.Read(VulkanProbe.GetVulkanInfo());
        // A failed probe comes back as data with an "error" entry; it is turned into an exception
        // that reaches the caller of getInfo.
        if (card.Has("error")) throw new InvalidOperationException(card.Text("error"));
        return new JavaClass
        {
            Fields =
            {
                ["vendorId"] = card.Number("vendorId"), ["deviceId"] = card.Number("deviceId"), ["deviceName"] = card.Text("deviceName"),
                ["apiVersion"] = card.Number("apiVersion"), ["driverVersion"] = card.Number("driverVersion"),
            },
        };
    }

    private static object Hang()
    {
        Thread.Sleep(HangMilliseconds);
        // Boxed as a long: a caller that unboxes it as an int would fail.
        return (long)HangMilliseconds;
    }

    private object DescribeSession()
    {
        // StartTime is local time and must become UTC before it is subtracted from UtcNow, or
        // lifeTime would be off by the time zone. The two times differ in unit: startTime counts
        // 100-nanosecond steps since 1601, lifeTime milliseconds, so 90 seconds after the start it
        // is 90000.
        var (started, disk) = (Process.GetCurrentProcess().StartTime.ToUniversalTime(), FindDisk());
        return new
        {
            deviceName = Engine.Device.Model, osVersion = Environment.OSVersion.VersionString, libVersion = PlatformManagement.Version,
            networkType = NameNetwork(Engine.Device.Reachability != Reachability.NotReachable), hasQwertyKeyboard = true,
            displayMetrics = DescribeScreen(),
            freeSpace = disk?.AvailableFreeSpace ?? 0, totalSpace = disk?.TotalSize ?? 0, startTime = started.ToFileTimeUtc(),
            lifeTime = (long)(DateTime.UtcNow - started).TotalMilliseconds,
        };
    }

    private object DescribeScreen()
    {
        // Density loses its fraction: 96.8 becomes 96. Window and display get the same size, as
        // the window is all the screen the game has.
        var (width, height, density) = (_runtime.Screen.Width, _runtime.Screen.Height, (int)_runtime.Screen.Density);
        return new
        {
            width, height, displayWidth = width, displayHeight = height, density, physicalDpi = density,
            safeInset = new { left = 0, top = 0, width = 1, height = 1 }
        };
    }

    /// <summary>
    /// The first argument is the callback. It hears the refusal in a later frame through the
    /// bridge, so the game's waiting code comes to an end as it would with a store.
    /// </summary>
    private void RefuseStore(object?[] arguments) =>
        _bridge.Answer(arguments[0], new { Success = false, Error = "This machine has no store." });

    private void WatchWindow()
    {
        var size = (_runtime.Screen.Width, _runtime.Screen.Height);
        // Runs at every input phase, so it must stay cheap and send only on a change. While a
        // window is being dragged larger, each phase with a new size sends one message.
        if (size == _size) return;
        _size = size;
        _bridge.Send("OnConfigurationChanged", new { hasQwertyKeyboard = true, displayMetrics = DescribeScreen() });
    }

    /// <summary>
    /// The system raises this on a thread of its own; SendText carries it over to the main thread.
    /// </summary>
    private void TellNetwork(object? sender, NetworkAvailabilityEventArgs change) =>
        _bridge.SendText("OnNetworkChanged", NameNetwork(change.IsAvailable));

    /// <summary>Once each time that it runs short.</summary>
    private void WatchMemory()
    {
        var facts = GC.GetGCMemoryInfo();
        // A threshold of 0 means that there are no figures yet and counts as enough memory.
        var isShort = facts.HighMemoryLoadThresholdBytes > 0 && facts.MemoryLoadBytes > facts.HighMemoryLoadThresholdBytes;
        if (isShort && !_wasWarned) _bridge.SendText("OnMemoryWarning", "");
        // Set back as soon as memory suffices, which arms the next warning. With a threshold of
        // 90, loads of 80, 95, 96, 70 and 95 warn at the second and the fifth check.
        _wasWarned = isShort;
    }
}
