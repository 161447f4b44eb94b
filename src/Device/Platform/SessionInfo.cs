namespace VX.NativeServices;

/// <summary>How this run of the program began.</summary>
public sealed record SessionInfo
{
    /// <summary>Of the device's half of the library.</summary>
    public string LibraryVersion { get; init; } = PlatformManagement.Version;

    /// <summary>In steps of 100 nanoseconds since the year 1601.</summary>
    public long StartTime { get; init; } = DateTime.UtcNow.ToFileTimeUtc();

    public long EngineLoadingTime { get; init; }
}

/// <summary>What the device's watch for mistakes looks at.</summary>
[Flags]
public enum StrictMode
{
    None = 0,
    Thread = 1,
    Vm = 16,
}
