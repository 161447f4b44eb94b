using System.Diagnostics;
using Session.Models;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>Tells the statistics when the device runs short of memory, as often as the catalog wants to know.</summary>
public sealed class LowMemoryReport(PlatformManagement platform, IAnalyticsService analytics)
{
    private readonly Stopwatch _sinceLast = new();
    private TimeSpan _timeout;
    private bool _isActive;

    /// <param name="timeoutSeconds">Between two reports; null for none.</param>
    public void SetLowMemoryEvent(double? timeoutSeconds)
    {
        _timeout = TimeSpan.FromSeconds(timeoutSeconds ?? 0);
        if (_isActive == timeoutSeconds.HasValue) return;
        _isActive = timeoutSeconds.HasValue;
        _sinceLast.Reset();
        if (_isActive) platform.OnMemoryWarning += Report;
        else platform.OnMemoryWarning -= Report;
    }

    private void Report()
    {
        if (_sinceLast.IsRunning && _sinceLast.Elapsed <= _timeout) return;
        _sinceLast.Restart();
        analytics.SendEvent("on_low_memory",
            new Dictionary<string, object> { ["free_memory"] = platform.CurrentDevice.GetMemoryInfo().MemoryAvailable });
    }
}
