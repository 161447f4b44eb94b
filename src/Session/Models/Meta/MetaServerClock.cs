using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>The backend's time for every frame, asked for once. Until it is known the device's own time stands in.</summary>
public sealed class MetaServerClock(IMetaContext meta)
{
    private const double InitRetryDelayS = 30;

    private double _lastSyncTime = double.NegativeInfinity;
    private Task<DateTimeOffset>? _timeSyncTask;

    public DateTimeOffset Time { get; private set; } = DateTimeOffset.UtcNow;

    public void Update(TimeData timeData)
    {
        var now = timeData.UnscaledRealTimeSinceStartUp;
        if (_timeSyncTask is null && now - _lastSyncTime >= InitRetryDelayS) _ = Synchronize(now);
        Time = _timeSyncTask is { IsCompletedSuccessfully: true } known
            ? known.Result.AddSeconds(now - _lastSyncTime)
            : DateTimeOffset.UtcNow;
    }

    private async Task Synchronize(double now)
    {
        _lastSyncTime = now;
        try
        {
            _timeSyncTask = meta.GetServerTime(true);
            await _timeSyncTask;
        }
        catch (Exception exception)
        {
            Log.Warning($"The backend's time is not known: {exception.Message}");
            _timeSyncTask = null;
        }
    }
}
