using Engine;
using Tharn.Sim;

namespace Tharn.Net.Prediction;

/// <summary>Where a client stands on the server's line of ticks in one frame.</summary>
public struct SimTime
{
    /// <summary>In ticks. If the server is less far back than thought, the player just waits.</summary>
    public const int MaxWait = 4;

    /// <summary>The server's clock, in seconds, as far as the client can tell.</summary>
    public float SimulationTime;

    /// <summary>Seconds.</summary>
    public double RealtimeSinceStartup;

    /// <summary>The newest tick that the client simulates. It sends input for the one before, which leads on to it.</summary>
    public int PredictedClientTick;

    /// <summary>The first of the two ticks that are shown blended.</summary>
    public int RenderClientTick;
    public float RenderInterpolant;

    /// <summary>Up to here the server's states should have arrived.</summary>
    public int VerifiedServerTick;

    /// <summary>How many ticks the prediction is ahead of what is verified.</summary>
    public int InputTimePad;

    /// <summary>In this frame the server turns out to be further back than thought: it stood still and leaves that time out.</summary>
    public bool IsSetBack;

    public override readonly string ToString() =>
        $"SimTime={SimulationTime:0.000}, RTSS={RealtimeSinceStartup:0.000}, TimePad={InputTimePad}, PredictedTick={PredictedClientTick}";
}

/// <summary>
/// Works out once a frame how far ahead of the server the client has to play, so that its input arrives in time for the tick it is for.
/// </summary>
public sealed class SimulationTimeCalculator(ITime time, INetworkModel network)
{
    private const float MaxPingS = 2;

    /// <summary>Ticks that the input may be late by and still count.</summary>
    private const int InputBufferAdjustmentTicks = 2;

    /// <summary>Farther off than this, in seconds, the client jumps to the right time; nearer it glides there.</summary>
    private const float MaxGlide = 0.1f;
    private const float GlideSpeed = 0.1f;

    private static readonly int _interpolationDelayTicks = (int)MathF.Round(GameState.InterpolationDelay * GameState.Hz);

    private SimTime _result;
    private float _arrivalTime;
    private int _latencyTicks;
    private double _lastUnscaledSimTime;

    public SimTime CurrentTime => _result;

    public void UpdateSimTime()
    {
        var ping = MathF.Min(network.AveragePingS, MaxPingS);
        UpdateLatency(ping * GameState.Hz);
        var unscaledSimTime = network.SimTimeS;

        // No clock says that: the last time stands.
        if (!float.IsFinite(unscaledSimTime)) return;

        var simTime = time.TimeScale < 1
            ? (float)(_result.SimulationTime + (unscaledSimTime - _lastUnscaledSimTime) * time.TimeScale)
            : unscaledSimTime;
        _lastUnscaledSimTime = unscaledSimTime;

        Approach(simTime + ping * 0.5f);
        var arrival = _arrivalTime * GameState.Hz;
        var arrivalTick = Numbers.ToInt32(arrival);
        var verified = arrivalTick - _latencyTicks - _interpolationDelayTicks;
        _result.SimulationTime = simTime;
        _result.RealtimeSinceStartup = time.UnscaledTime;
        _result.IsSetBack = arrivalTick + InputBufferAdjustmentTicks < _result.PredictedClientTick - SimTime.MaxWait;
        _result.PredictedClientTick = arrivalTick + InputBufferAdjustmentTicks;
        _result.RenderClientTick = _result.PredictedClientTick - 1;
        _result.RenderInterpolant = arrival - arrivalTick;
        _result.VerifiedServerTick = _result.IsSetBack ? verified : Math.Max(_result.VerifiedServerTick, verified);
        _result.InputTimePad = _result.PredictedClientTick - verified;
    }

    /// <summary>
    /// Whole ticks, rounded up. Each change moves all others on the screen by a tick, so a way that wavers between two numbers keeps the
    /// higher one.
    /// </summary>
    private void UpdateLatency(float ticks)
    {
        if (ticks > _latencyTicks || ticks < _latencyTicks - 1.5f) _latencyTicks = Numbers.ToInt32(MathF.Ceiling(ticks));
    }

    /// <summary>
    /// Every answer of the server moves the estimate by some milliseconds. Shown as it is, the match would jerk and even go backwards.
    /// </summary>
    private void Approach(float arrivalTime)
    {
        var elapsed = (float)((time.UnscaledTime - _result.RealtimeSinceStartup) * Math.Min(time.TimeScale, 1));
        var error = arrivalTime - _arrivalTime - elapsed;
        _arrivalTime = MathF.Abs(error) > MaxGlide
            ? arrivalTime
            : _arrivalTime + elapsed + Math.Clamp(error, -GlideSpeed * elapsed, GlideSpeed * elapsed);
    }
}
