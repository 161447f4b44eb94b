using System.Globalization;
using System.Net.NetworkInformation;
using System.Reflection;
using System.Runtime.InteropServices;

namespace Engine;

public enum Reachability
{
    NotReachable,
    ReachableViaCarrierDataNetwork,
    ReachableViaLocalAreaNetwork,
}

/// <summary>Facts about the machine and the program.</summary>
public static partial class Device
{
    private static int _isOnline = -1;

    public static string Model { get; set; } = RuntimeInformation.OSArchitecture + " "
        + (OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux");

    public static int ProcessorCount => Environment.ProcessorCount;

    /// <summary>MHz; 0 where the system does not tell.</summary>
    public static int ProcessorFrequency { get; } = ReadFrequency();

    /// <summary>MB that this process may use.</summary>
    public static int SystemMemorySize => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    public static string Version { get; set; } = Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "0.0.0";

    public static int BuildNumber { get; set; }

    public static bool IsDebugBuild { get; set; }

    /// <summary>In English, such as "English" or "German".</summary>
    public static string SystemLanguage { get; } = ReadLanguage();

    /// <summary>By its code, such as "DE"; empty where the system does not tell.</summary>
    public static string SystemCountry { get; } = ReadLocale() is [_, _, '_', var first, var second, ..] ? $"{first}{second}" : "";

    public static Reachability Reachability
    {
        get
        {
            if (_isOnline < 0)
            {
                _isOnline = NetworkInterface.GetIsNetworkAvailable() ? 1 : 0;
                NetworkChange.NetworkAvailabilityChanged += (_, change) => _isOnline = change.IsAvailable ? 1 : 0;
            }

            return _isOnline == 1 ? Reachability.ReachableViaLocalAreaNetwork : Reachability.NotReachable;
        }
    }

    /// <summary>Names the folder and the log files of the program.</summary>
    public static string ProductName => "Tharnfall";

    /// <summary>Has all that the program keeps for this user. The system's own answer heeds the variable on Linux only.</summary>
    public static string DataFolder { get; } = Path.Combine(
        Environment.GetEnvironmentVariable("XDG_DATA_HOME") is { } chosen && Path.IsPathFullyQualified(chosen)
            ? chosen
            : Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        ProductName);

    /// <summary>Where this process keeps what must outlast it: in the data folder, or in one of its role's below it.</summary>
    public static string PersistentFolder { get; set; } = DataFolder;

    /// <summary>Where content files lie that came with the program.</summary>
    public static string StreamingAssetsFolder { get; set; } = Path.Combine(AppContext.BaseDirectory, "StreamingAssets");

    /// <summary>
    /// Windows ends waits only every 15.6 ms, and a server would miss up to half of its frames. A process with a window needs no call: its
    /// native library asks for the same.
    /// </summary>
    public static void WakeOnTime()
    {
        if (OperatingSystem.IsWindows()) _ = BeginTimerPeriod(1);
    }

    private static int ReadFrequency()
    {
        const string facts = "/proc/cpuinfo";
        var line = File.Exists(facts)
            ? File.ReadLines(facts).FirstOrDefault(line => line.StartsWith("cpu MHz", StringComparison.Ordinal))
            : null;
        return float.TryParse(line?.Split(':')[^1], CultureInfo.InvariantCulture, out var frequency) ? (int)frequency : 0;
    }

    /// <summary>The process itself runs in the invariant culture, so the system's own settings are asked.</summary>
    private static string ReadLocale() => OperatingSystem.IsWindows()
        ? ReadWindowsLocale()
        : new[] { "LC_ALL", "LANG" }.Select(Environment.GetEnvironmentVariable).FirstOrDefault(value => value is { Length: > 0 }) ?? "en";

    /// <summary>It writes "de-DE", where others write "de_DE".</summary>
    private static unsafe string ReadWindowsLocale()
    {
        const int longest = 85;
        var name = stackalloc char[longest];
        return GetUserDefaultLocaleName(name, longest) > 0 ? new string(name).Replace('-', '_') : "en";
    }

    private static string ReadLanguage()
    {
        var code = ReadLocale();
        return code[..Math.Min(2, code.Length)].ToLowerInvariant() switch
        {
            "de" => "German",
            "fr" => "French",
            "es" => "Spanish",
            "it" => "Italian",
            "pt" => "Portuguese",
            "ru" => "Russian",
            "ja" => "Japanese",
            "ko" => "Korean",
            "zh" => "Chinese",
            "tr" => "Turkish",
            _ => "English",
        };
    }

    [LibraryImport("kernel32.dll")]
    private static unsafe partial int GetUserDefaultLocaleName(char* name, int size);

    [LibraryImport("winmm.dll", EntryPoint = "timeBeginPeriod")]
    private static partial uint BeginTimerPeriod(uint milliseconds);
}
