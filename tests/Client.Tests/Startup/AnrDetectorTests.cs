using System.Collections.Concurrent;
using Client.Startup;
using Engine;
using Session.Analytics;

namespace Client.Tests;

public sealed class AnrDetectorTests
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    [Fact]
    public void AFreezeIsToldOnceWithTheMarkBeforeItAndThenWithItsLength()
    {
        using var log = EngineLog.Record();
        var events = new ConcurrentQueue<(string Name, object? Value)>();
        var analytics = new AnalyticsService((name, parameters) => events.Enqueue((name, parameters.Values.Single())));
        using var detector = new AnrDetector(analytics, anrDurationMsCriterion: 50, checkFrequency: 5);
        detector.Update("model_update");
        Assert.True(SpinWait.SpinUntil(() => !events.IsEmpty, Patience));
        Thread.Sleep(50);
        Assert.Equal(("anr_start", "model_update"), events.Single());

        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                detector.Update("update_exit");
                return events.Count > 1;
            },
            Patience));
        var (name, duration) = events.ElementAt(1);
        Assert.Equal("anr_finish", name);
        Assert.InRange(Assert.IsType<long>(duration), 51, (long)Patience.TotalMilliseconds);
    }
}
