using Tharn.Sim;

namespace Tharn.Net;

/// <summary>Measures the way to the server and back, and from that where the server's simulation is now.</summary>
internal sealed class PingProcessor(TimeProvider clock)
{
    private const float SendPeriod = 0.5f;
    private const int PingHistoryLength = 20;

    /// <summary>
    /// Seconds. If the way got longer by more at once, line or server may only have stood still, and all that waited there comes in late.
    /// </summary>
    private const float MaxLeap = 0.25f;

    /// <summary>Seconds that a first state may take. A server that stood still leaves out no less.</summary>
    private const float MaxLate = 1;

    /// <summary>Ticks travel in 16 bits, so no match lasts longer.</summary>
    private const float MaxSimTimeS = ushort.MaxValue * GameState.TickDurationSec;

    private readonly long _start = clock.GetTimestamp();
    private readonly PingFilter _pings = new(PingHistoryLength);
    private float _lastSendTime;
    private float? _askedAgain;

    /// <summary>What the server's clock shows when something arrives there, less what the client's showed when it was sent.</summary>
    private PingFilter _arrivals = new(PingHistoryLength);

    /// <summary>An answer on this connection has told the time.</summary>
    private bool _isTold;

    /// <summary>Nothing is known at first.</summary>
    private volatile float _simTimeOffset = float.NegativeInfinity;

    public float AveragePingS => _pings.Filtered;

    public float SimTimeS => Math.Max(0, Now + _simTimeOffset);

    private float Now => (float)clock.GetElapsedTime(_start).TotalSeconds;

    public void SendRequest(NetworkWriter writer)
    {
        var now = Now;
        if (_lastSendTime + SendPeriod >= now) return;
        writer.Write(new PingRequest(now), reliable: false);
        _lastSendTime = now;
    }

    /// <summary>What an earlier connection knew may be long past.</summary>
    public void Doubt() => _isTold = false;

    /// <summary>Until an answer says so, the first state tells what time it is, unless it may only have come late.</summary>
    public void Begin(int tick)
    {
        var (serverTime, now) = (tick * GameState.TickDurationSec, Now);
        if (!_isTold && MathF.Abs(serverTime - now - _simTimeOffset) > MaxLate) SetSimTime(serverTime, now - _pings.Filtered, now);
    }

    /// <summary>Ignores times that cannot be: the client would simulate until it got there.</summary>
    public void Handle(PingResponse response)
    {
        var now = Now;
        if (response.ClientTime is not >= 0 || response.ClientTime > now || response.ServerSimTime is not (>= 0 and <= MaxSimTimeS)) return;
        var roundTrip = now - response.ClientTime;
        if (IsDoubtful(roundTrip, response.ClientTime)) return;
        _pings.Add(roundTrip);

        // A server has no time to tell until the player is in a match.
        if (response.ServerSimTime <= 0) return;
        SetSimTime(response.ServerSimTime, response.ClientTime, now);
        _isTold = true;
    }

    /// <summary>
    /// Input has to be in time, so the client plays by the clock that it meets on arrival: this one and half a round trip more. How long
    /// answers take back doesn't count. While others download, that wavers, and the player would leap.
    /// </summary>
    private void SetSimTime(float serverTime, float sentAt, float now)
    {
        // If the server's clock is further back than any line explains, it stood still and leaves that time out.
        if (serverTime - now + 2 * _pings.Filtered < _arrivals.Filtered) _arrivals = new PingFilter(PingHistoryLength);
        _arrivals.Add(serverTime - sentAt);
        _simTimeOffset = _arrivals.Filtered - _pings.Filtered * 0.5f;
    }

    /// <summary>A late answer makes the next request go out at once. If that takes as long, the line has become worse.</summary>
    private bool IsDoubtful(float roundTrip, float sentAt)
    {
        var isLate = !_pings.IsEmpty && roundTrip > _pings.Filtered + MaxLeap;
        if (!isLate || sentAt >= _askedAgain)
        {
            _askedAgain = null;
            return false;
        }

        if (_askedAgain is null) (_askedAgain, _lastSendTime) = (Now, float.NegativeInfinity);
        return true;
    }
}

/// <summary>An average that follows a worse line at once and a better one slowly.</summary>
internal sealed class PingFilter(int windowSize)
{
    private readonly Queue<float> _history = new(windowSize + 1);
    private float _sum;
    private volatile float _filtered;

    public float Filtered => _filtered;

    public bool IsEmpty => _history.Count == 0;

    public void Add(float value)
    {
        _sum += value;
        _history.Enqueue(value);
        if (_history.Count > windowSize) _sum -= _history.Dequeue();
        var average = _sum / _history.Count;
        if (value >= average)
        {
            _history.Clear();
            for (var i = 0; i < windowSize; i++) _history.Enqueue(value);
            _sum = windowSize * value;
            average = value;
        }

        _filtered = average;
    }
}
