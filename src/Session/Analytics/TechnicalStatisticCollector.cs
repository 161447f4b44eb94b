using Session.Models;
using Tharn.Common.Logger;

namespace Session.Analytics;

/// <inheritdoc cref="ITechnicalStatisticCollector"/>
public sealed class TechnicalStatisticCollector(IAnalyticsService analytics) : ITechnicalStatisticCollector
{
    /// <summary>A minute of frames, with room for a report that was skipped.</summary>
    private const int BufferCapacity = 8000;

    private readonly TechnicalStatistics _totals = TechnicalStatistics.Growing(BufferCapacity);
    private readonly TechnicalStatistics _last5 = TechnicalStatistics.Looped(5);
    private readonly TechnicalStatistics _last30 = TechnicalStatistics.Looped(30);
    private readonly BucketCollector _buckets = new();
    private TechnicalStatistics _frontBuffer = TechnicalStatistics.Growing(BufferCapacity);

    /// <summary>Belongs to the report that is being made, as the totals do.</summary>
    private TechnicalStatistics _backBuffer = TechnicalStatistics.Growing(BufferCapacity);
    private Task _task = Task.CompletedTask;

    public BattleStatisticData? LatestStats { get; private set; }

    public void AddFrameTime(float value, double realTime)
    {
        Add(Figure.FrameTime, value);
        _buckets.RegisterFrame(realTime);
    }

    public void AddPing(int milliseconds) => Add(Figure.Ping, milliseconds);

    public void AddIncomingTraffic(int bytes) => Add(Figure.IncomingTraffic, bytes);

    public void AddOutgoingTraffic(int bytes) => Add(Figure.OutgoingTraffic, bytes);

    public void AddSimulationTick(int milliseconds) => _frontBuffer.Add(Figure.SimulationTick, milliseconds);

    public void AddReplicationTick(int milliseconds) => _frontBuffer.Add(Figure.ReplicationTick, milliseconds);

    public void AddPacketLoss(int percent) => Add(Figure.PacketLoss, percent);

    public void AddLatency(int milliseconds) => Add(Figure.Latency, milliseconds);

    public void AddMispredict(int count) => Add(Figure.Mispredict, count);

    public void AddTimePad(int ticks) => Add(Figure.TimePad, ticks);

    public void AddTimePadDelta(int ticks) => Add(Figure.TimePadDelta, ticks);

    public void SendStatisticsAsync(string gameId, string period)
    {
        if (_task.IsCompleted) _task = Task.Run(PrepareReport(gameId, period));
    }

    public void SendStatistics(string gameId, string period)
    {
        _task.Wait();
        PrepareReport(gameId, period)();
    }

    public TechData GetLastPeriodStatistic(string gameId) =>
        new(BattleStatisticData.OfLastSeconds(gameId, 5, _last5), BattleStatisticData.OfLastSeconds(gameId, 30, _last30));

    public void Clear()
    {
        _task.Wait();
        _frontBuffer.Clear();
        _totals.Clear();
        _buckets.Clear();
        _buckets.Restart();
        LatestStats = null;
    }

    private void Add(Figure figure, float value)
    {
        _frontBuffer.Add(figure, value);
        _last5.Add(figure, value);
        _last30.Add(figure, value);
    }

    /// <summary>Takes what the frames have gathered out of their way. The rest may be done on any thread.</summary>
    private Action PrepareReport(string gameId, string period)
    {
        (_frontBuffer, _backBuffer) = (_backBuffer, _frontBuffer);
        _frontBuffer.Clear();
        var buckets = _buckets.Buckets.ToArray();
        _buckets.Clear();
        return () =>
        {
            try
            {
                _totals.MergeWith(_backBuffer);
                LatestStats = BattleStatisticData.OfMatch(gameId, period, _totals);
                analytics.SendTechnicalStatistic(LatestStats, buckets);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        };
    }

    /// <summary>The last 5 and the last 30 seconds.</summary>
    public readonly record struct TechData(BattleStatisticData Period5, BattleStatisticData Period30);
}
