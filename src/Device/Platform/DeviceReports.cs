/*
 * Plain records for what the device reports about memory, load, screen, graphics card and start.
 * Most only carry values; PerformanceInfo also works out Throttling. With all three frequencies
 * above zero it takes the place of the current one in its range: 1500 between 500 and 2500 gives
 * 50. Without them it falls back on ThermalState, 33 percent a step and at most 100, so 2 gives 66
 * and 4 gives 100.
 */
namespace VX.NativeServices;

/// <summary>In bytes.</summary>
public sealed record MemoryInfo(long MemoryTotal = 0, long MemoryAvailable = 0, long MemoryUsed = 0, long MemoryPageSize = 0);

/// <summary>How hard the device works. -1 where it does not know.</summary>
public sealed record PerformanceInfo
{
    /// <summary>
    /// Left at 0 when not reported, which makes Throttling use the thermal state instead.
    /// </summary>
    public int CpuFreqCurrent { get; init; }

    public int CpuFreqMin { get; init; }

    public int CpuFreqMax { get; init; }

    /// <summary>
    /// Starts at -1 so that an unreported value can be told from a real 0.
    /// </summary>
    public int CpuCores { get; init; } = -1;

    public int CpuUsage { get; init; } = -1;

    public int ThermalState { get; init; } = -1;

    public bool LowPowerMode { get; init; }

    public long MemTotal { get; init; }

    public long MemAvailable { get; init; }

    public long MemUsed { get; init; }

    public int BatteryLevel { get; init; } = -1;

    public int BatteryTemperature { get; init; } = -1;

    public bool BatteryCharging { get; init; }

    /// <summary>How much slower the processor runs than it could, in percent.</summary>
    public int Throttling => (CpuFreqCurrent, CpuFreqMin, CpuFreqMax) switch
    {
        ( > 0, > 0, > 0) when CpuFreqMax == CpuFreqMin => 100,
        ( > 0, > 0, > 0) => 100 - (int)((CpuFreqCurrent - CpuFreqMin) * 100L / (CpuFreqMax - CpuFreqMin)),
        _ => ThermalState < 1 ? 0 : Math.Min(ThermalState * 33, 100),
    };
}

/// <summary>Pictures a second.</summary>
public sealed record RefreshRateInfo(int Current)
{
    public IReadOnlyList<int> Supported { get; init; } = [];
}

/// <summary>The graphics card, as Vulkan sees it.</summary>
public sealed record VulkanInfo(long VendorId, long DeviceId, string DeviceName, long ApiVersion, long DriverVersion)
{
    /// <summary>
    /// Convert.ToInt64 accepts both Java ints and longs once boxed, and turns a missing number into
    /// 0. A name that is missing or not a string becomes empty.
    /// </summary>
    public static VulkanInfo? FromJava(IJavaObject? data) => data is null ? null : new(
        Convert.ToInt64(data.Get("vendorId")), Convert.ToInt64(data.Get("deviceId")), data.Get("deviceName") as string ?? "",
        Convert.ToInt64(data.Get("apiVersion")), Convert.ToInt64(data.Get("driverVersion")));
}

/// <summary>What the device noted when it chose how to start the engine.</summary>
public sealed record InitializationAnalytics
{
    /// <summary>
    /// The texts here stay null and the numbers 0 where the device noted nothing, so 0 alone does
    /// not prove that a value was reported.
    /// </summary>
    public string? Type { get; init; }

    public string? Space { get; init; }

    public string? Error { get; init; }

    public string? EngineArgs { get; init; }

    public string? Model { get; init; }

    public string? ModelNotMatched { get; init; }

    public string? ModelMatched { get; init; }

    public string? ConditionMatched { get; init; }

    public string? VendorId { get; init; }

    public string? DeviceId { get; init; }

    public string? GpuName { get; init; }

    public long DriverVersion { get; init; }

    public int AppVersionCode { get; init; }

    public int AppVersionName { get; init; }

    public string? Etag { get; init; }

    public string? Hash { get; init; }

    public int ProcessingTime { get; init; }

    public int AttemptsCount { get; init; }
}
