using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>
/// The backend's time for every frame. It is asked for at each sign-in and goes on while the link is lost; until it is known the device's
/// own time stands in.
/// </summary>
public sealed class MetaServerClock(IMetaContext meta)
{
    private const double InitRetryDelayS = 30;

    private double _now;
    private double _nextRequest = double.PositiveInfinity;

    /// <summary>The backend's time when the client's clock stood at 0.</summary>
    private DateTimeOffset? _origin;

    public DateTimeOffset Time => _origin?.AddSeconds(_now) ?? DateTimeOffset.UtcNow;

    /// <summary>Asks anew in the next frame. What was known holds until the answer.</summary>
    public void Synchronize() => _nextRequest = 0;

    public void Update(TimeData timeData)
    {
        _now = timeData.UnscaledRealTimeSinceStartUp;
        if (_now < _nextRequest) return;
        _nextRequest = double.PositiveInfinity;
        _ = Ask(_now);
    }

    private async Task Ask(double now)
    {
        try
        {
            _origin = (await meta.GetServerTime(true)).AddSeconds(-now);
        }
        catch (Exception exception)
        {
            Log.Warning($"The backend's time is not known: {exception.Message}");
            _nextRequest = now + InitRetryDelayS;
        }
    }
}
