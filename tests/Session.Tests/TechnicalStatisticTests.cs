using Client.Testing;
using Engine;
using Session.Analytics;

namespace Session.Tests;

public sealed class TechnicalStatisticTests : IDisposable
{
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly TechnicalStatisticCollector _collector = new(new AnalyticsService());

    public void Dispose() => _log.Dispose();

    [Fact]
    public void EachReportTellsOfTheWholeMatchAndOfTheSecondsSinceTheLast()
    {
        for (var frame = 1; frame <= 5; frame++) _collector.AddFrameTime(frame / 100f, frame / 10.0);
        _collector.AddMispredict(1);
        _collector.SendStatisticsAsync("g", "minute_1");
        for (var frame = 6; frame <= 10; frame++) _collector.AddFrameTime(frame / 100f, 3 + (frame / 20.0));
        _collector.AddMispredict(1);
        _collector.SendStatistics("g", "final");

        Assert.Equal(20, _collector.LatestStats!.FpsMedian);
        Assert.Superset(
            new HashSet<string>
            {
                "battle_id=g", "period=final", "fps_min=10", "fps_percentile_0=100", "fps_percentile_100=10", "mispredict_count=2",
                "fps_bin_0=2", "fps_bin_5=1",
            },
            LastReport());

        // The time between two matches is no standstill.
        _collector.Clear();
        _collector.AddFrameTime(0.02f, 60);
        _collector.SendStatistics("h", "final");
        Assert.Superset(new HashSet<string> { "fps_min=50", "mispredict_count=0", "fps_bin_0=0" }, LastReport());

        // A match that nobody saw has no frame rate, and not the worst one.
        _collector.Clear();
        _collector.SendStatistics("i", "final");
        Assert.DoesNotContain(LastReport(), figure => figure.StartsWith("fps_min") || figure.Contains('∞'));

        HashSet<string> LastReport() => [.. _log.After("player_battle_finish_technical ").Last().Split(' ')];
    }

    [Fact]
    public void TheLastSecondsForgetWhatWasBefore()
    {
        _collector.AddFrameTime(0.5f, 0);
        for (var frame = 0; frame < 150; frame++) _collector.AddFrameTime(1 / 60f, 0);

        var (last5, last30) = _collector.GetLastPeriodStatistic("g");
        Assert.Equal(((object)60f, (object)2f), (last5.Figures["fps_min"], last30.Figures["fps_min"]));
    }
}
