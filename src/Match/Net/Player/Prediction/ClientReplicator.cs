using Engine;
using Tharn.Common.History;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Prediction;

/// <summary>What a <see cref="ClientReplicator"/> is put together from.</summary>
public sealed record ClientReplicatorParts(
    GameState.GameStatePools Pools, INetworkModel Network, Predictor Predictor, IGameStateInterpolator GameStateInterpolator,
    IBadConnectionDataStorage BadConnectionDataStorage, ITime Time, ITechnicalStatistics Statistics, IHistory<Sample> InputHistory,
    IPacketLossStatistic PacketLoss, IDebugWrapper Debug);

/// <summary>The player's picture of the match: predicted, blended between two ticks, and smoothed where the prediction was wrong.</summary>
public sealed class ClientReplicator : IReplicator
{
    /// <summary>Milliseconds; the line is not measured more often.</summary>
    private const int PingPeriod = 500;

    private readonly ClientReplicatorParts _parts;
    private readonly uint _clientId;
    private readonly GameState _interpolatedState;
    private readonly PredictionCorrector _corrector;

    /// <summary>When the input of a tick was handed over, in milliseconds.</summary>
    private readonly History<long> _inputSendTime = new(GameState.HistorySize);
    private int _lastLatencyTick;
    private int _lastTimePad;
    private long _nextPing;

    public ClientReplicator(ClientReplicatorParts parts)
    {
        _parts = parts;
        _clientId = parts.Network.GameInfo.AvatarId;
        _corrector = new PredictionCorrector(parts.Pools);
        _interpolatedState = new GameState(parts.Pools);
        _interpolatedState.Copy(parts.Network.InitialState);
        CurrentState = parts.Network.InitialState;
    }

    public GameState CurrentState { get; private set; }

    public void AddInput(Sample sample)
    {
        // Ticks only go back with the match: what was pressed for later ones never counted.
        _inputSendTime.ForgetAfter(sample.PredictedTick - 1);
        _inputSendTime.Put(_parts.Time.ElapsedMilliseconds, sample.PredictedTick);
        _parts.InputHistory.ForgetAfter(sample.PredictedTick - 1);
        _parts.InputHistory.Put(sample, sample.PredictedTick);
    }

    public void UpdateState(SimTime simTime, float deltaTime)
    {
        MeasureConnection(simTime);
        _parts.Predictor.Process(simTime, _clientId, out var hadMispredict);
        _parts.Statistics.AddMispredict(hadMispredict ? 1 : 0);

        // This is still the picture of the last frame.
        if (hadMispredict) _corrector.RegisterCorrection(_interpolatedState);
        _parts.GameStateInterpolator.Interpolate(_interpolatedState, simTime.RenderClientTick, simTime.RenderInterpolant);
        CurrentState = _corrector.GetCorrectedInterpolatedState(deltaTime, _interpolatedState);
        _parts.BadConnectionDataStorage.LastLocalTick = simTime.VerifiedServerTick;
        _parts.BadConnectionDataStorage.LastAccTick = _parts.Network.LastGameStateTick;
    }

    public void Dispose()
    {
        _parts.Predictor.Dispose();
        _interpolatedState.Projectiles?.Dispose();
    }

    private void MeasureConnection(SimTime simTime)
    {
        var (statistics, window) = (_parts.Statistics, _parts.Debug.NetworkDebuggingWindow);
        var serverTick = _interpolatedState.ServerTime;
        if (serverTick > _lastLatencyTick && !SingletonUtils.MatchEnded(_interpolatedState))
        {
            _lastLatencyTick = serverTick;
            var latency = (int)(_parts.Time.ElapsedMilliseconds - _inputSendTime.Get(serverTick - 1));
            window.SetLatency(latency);
            statistics.AddLatency(latency);
        }

        if (_parts.Time.ElapsedMilliseconds >= _nextPing)
        {
            _nextPing = _parts.Time.ElapsedMilliseconds + PingPeriod;
            var ping = (int)MathF.Round(_parts.Network.AveragePingS * 1000);
            statistics.AddPing(ping);
            if (Log.NetworkDebugging)
                Log.DebugNetwork($"Ping {ping} ms, time pad {simTime.InputTimePad}, {_parts.PacketLoss.PacketLossPercent:P0} loss");
        }

        window.SetTimePad(simTime.InputTimePad);
        statistics.AddTimePad(simTime.InputTimePad);
        statistics.AddTimePadDelta(simTime.InputTimePad - _lastTimePad);
        _lastTimePad = simTime.InputTimePad;

        var packetLoss = (int)(_parts.PacketLoss.PacketLossPercent * 100);
        window.SetPacketLoss(packetLoss);
        statistics.AddPacketLoss(packetLoss);

        if (_parts.Network.GetNewIncomingTraffic() is > 0 and var incoming) statistics.AddIncomingTraffic(incoming);
        if (_parts.Network.GetNewOutgoingTraffic() is > 0 and var outgoing) statistics.AddOutgoingTraffic(outgoing);
    }
}
