/*
 * Stops calling AnrDetector.Update for longer than its limit of 50 ms and checks that the freeze
 * is reported once, with the last mark, and that its length follows when updates go on.
 */
using System.Collections.Concurrent;
using Client.Startup;
using Engine;
using Session.Analytics;

namespace Client.Tests;

public sealed class AnrDetectorTests
{
    [Fact]
    public void AFreezeIsToldOnceWithTheMarkBeforeItAndThenWithItsLength()
    {
        using var log = EngineLog.Record();
        var events = new ConcurrentQueue<(string Name, object? Value)>();
        var analytics = new AnalyticsService((name, parameters) => events.Enqueue((name, parameters.Values.Single())));
        using var detector = new AnrDetector(analytics, anrDurationMsCriterion: 50, checkFrequency: 5);
        detector.Update("model_update");
        Waiting.Until(() => !events.IsEmpty);
        // The freeze lasts another full limit, in which no second anr_start may come.
        Thread.Sleep(50);
        Assert.Equal(("anr_start", "model_update"), events.Single());

        Waiting.Until(() => events.Count > 1, () => detector.Update("update_exit"));
        var (name, duration) = events.ElementAt(1);
        Assert.Equal("anr_finish", name);
        // A freeze is longer than the limit, so 51 is the least; the high upper end allows for a
        // busy machine.
        Assert.InRange(Assert.IsType<long>(duration), 51, 120_000);
    }
}
