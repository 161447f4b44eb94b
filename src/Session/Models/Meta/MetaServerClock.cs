using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>
/// The backend's time for every frame. It is asked for at each sign-in and goes on while the link is lost; until it is known the device's
/// own time stands in.
/// </summary>
/// <param name="ask">Asks the backend.</param>
public sealed class MetaServerClock(Func<Task<DateTimeOffset>> ask, TimeProvider? device = null)
{
    private const double InitRetryDelayS = 30;

    /// <summary>Between two frames: a game that nobody watches runs faster than any clock.</summary>
    private static readonly TimeSpan NoticedJump = TimeSpan.FromSeconds(10);

    private readonly TimeProvider _device = device ?? TimeProvider.System;

    private double _now;
    private double _nextRequest = double.PositiveInfinity;

    /// <summary>The backend's time when the client's clock stood at 0.</summary>
    private DateTimeOffset? _origin;

    /// <summary>The device's time when the client's clock stood at 0, as it looked in the last frame.</summary>
    private DateTimeOffset? _deviceOrigin;

    public DateTimeOffset Time => _origin?.AddSeconds(_now) ?? _device.GetUtcNow();

    /// <summary>Asks anew in the next frame. What was known holds until the answer.</summary>
    public void Synchronize() => _nextRequest = 0;

    /// <returns>Whether the machine has slept since the last frame, or its clock was set.</returns>
    public bool Update(TimeData timeData)
    {
        _now = timeData.UnscaledRealTimeSinceStartUp;
        var jumps = NoticeJump();
        if (_now < _nextRequest) return jumps;
        _nextRequest = double.PositiveInfinity;
        _ = Ask(_now);
        return jumps;
    }

    /// <summary>
    /// The client's clock stands still while the machine sleeps, and a backend on this machine goes by the time that is set there.
    /// </summary>
    private bool NoticeJump()
    {
        var origin = _device.GetUtcNow().AddSeconds(-_now);
        var jumps = _deviceOrigin is { } known && (origin - known).Duration() >= NoticedJump;
        _deviceOrigin = origin;
        if (jumps && _origin is not null) Synchronize();
        return jumps;
    }

    private async Task Ask(double now)
    {
        try
        {
            _origin = (await ask()).AddSeconds(-now);
        }
        catch (Exception exception)
        {
            Log.Warning($"The backend's time is not known: {exception.Message}");
            _nextRequest = now + InitRetryDelayS;
        }
    }
}
