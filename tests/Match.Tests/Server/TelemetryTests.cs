/*
 * Checks the counters of the server's telemetry, its two text forms and the reading of a log's
 * tail. The counters are given their times by the caller, so the tests move through a minute
 * without waiting: Add stores a value with its time, and Prepare drops what is too old and works
 * out the totals. The percentile and event counters take seconds, the utilization counter
 * milliseconds.
 */
using System.Text;
using System.Text.Json;
using Engine;
using Server.Tool;
using Tharn.Startup;

namespace Match.Tests.Server;

public sealed class TelemetryTests
{
    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0, 0)]
    [InlineData(1, 1, 1, 1, 1, 1, 1)]
    [InlineData(511, 1, 256, 460, 486, 506, 511)]

    // One full batch, and one of a single value that counts as much.
    [InlineData(513, 1, 129, 231, 244, 254, 513)]
    public void PercentilesOfAMinute(int values, int min, int med, int p90, int p95, int p99, int max)
    {
        var counter = new IntPercentileCounter("a");
        for (var value = values; value >= 1; value--) counter.Add(value, 0);
        counter.Prepare(10);
        var total = counter.Total;
        Assert.Equal<int>([min, med, p90, p95, p99, max], [total.Min, total.Med, total.P90, total.P95, total.P99, total.Max]);
    }

    [Fact]
    public void OldValuesAndBatchesLeave()
    {
        // Batches of two put -5 and 70000 together at time 0 and leave 3 alone at time 30, so each
        // batch can leave on its own.
        var counter = new IntPercentileCounter("a", batchSize: 2);
        foreach (var (value, time) in (ReadOnlySpan<(int, double)>)[(-5, 0), (70000, 0), (3, 30)]) counter.Add(value, time);
        counter.Prepare(30);
        // Values are clamped to 0 to 65535 instead of wrapping round.
        Assert.Equal((0, 65535), ((int)counter.Total.Min, (int)counter.Total.Max));
        counter.Prepare(61);
        Assert.Equal((3, 3), ((int)counter.Total.Min, (int)counter.Total.Max));
        counter.Prepare(91);
        Assert.Equal(0, counter.Total.Max);
    }

    [Fact]
    public void EventsAndBusyTimeCountForAMinute()
    {
        var events = new CapacitorCounter("a");
        events.Add(0);
        events.Add(30);
        events.Prepare(59);
        Assert.Equal(2, events.Count);
        events.Prepare(61);
        // Count covers the last minute, which the event at 0 has left, while Total keeps both.
        Assert.Equal((1, 2), (events.Count, events.Total));

        var busy = new UtilizationCounter("a");
        busy.Add(0, 0);
        // A span of no length gives 0, not a division by zero.
        Assert.Equal(0, busy.Value);
        busy.Add(0, 10);
        Assert.Equal(1, busy.Value);
        busy.Add(100, 110);
        Assert.Equal(20.0 / 110, busy.Value);
        // The minute now begins at 100, so the job from 0 to 10 is out and two jobs of 10 ms
        // remain.
        busy.Add(60090, 60100);
        Assert.Equal(20.0 / 60000, busy.Value);
    }

    [Fact]
    public void BothFormsTellTheSameInTheSameOrder()
    {
        var telemetry = new Telemetry();
        telemetry.TickDuration.Add(16, 1);
        telemetry.GamesCount.Value = 3;
        telemetry.Host.Value = "here \"and\" there";
        telemetry.BuildInfo.Set(new BuildInfoProvider(new ContentLibrary(new TypeCatalog())) { BranchName = "a\\b" }, "the \"best\"");
        telemetry.Utilization.Add(0, 1000);
        telemetry.Prepare(2);
        // The second round shows that writing the forms uses nothing up: the same values come out
        // without another Prepare.
        for (var call = 0; call < 2; call++)
        {
            var lines = telemetry.Prometheus().Split('\n');
            Assert.Equal("tick_duration_p90_1min 16", lines[0]);
            Assert.Equal("""build_info{commit="", branch="a\\b", version="the \"best\"", teamcity_build=""} 1""", lines[^2]);
            Assert.Contains("games_count_last 3", lines);
            Assert.Contains("utilization_1min 1.00000", lines);

            using var json = JsonDocument.Parse(telemetry.Serialize());
            var metrics = json.RootElement.GetProperty("metrics");
            Assert.Equal("here \"and\" there", metrics.GetProperty("host").GetString());
            var names = metrics.EnumerateObject().Where(metric => metric.Value.ValueKind == JsonValueKind.Number)
                .Select(metric => metric.Name.Replace('-', '_').Replace('.', '_'));
            // The last two entries, build_info and what follows its line break, have no number in
            // the JSON. The host is text, so the number filter leaves it out there.
            Assert.Equal(lines[..^2].Select(line => line.Split(' ')[0]), names);
        }
    }

    /// <summary>
    /// An unfinished last line is not counted: asked for 2 lines, "a\nb\nc" gives the two finished
    /// ones and the c.
    /// </summary>
    [Theory]
    [InlineData("a\nb\nc\n", 2, "b\nc\n")]
    [InlineData("a\nb\nc", 2, "a\nb\nc")]
    [InlineData("a\nb\nc\n", 3, "a\nb\nc\n")]
    [InlineData("a\nb\nc\n", 0, "")]
    [InlineData("", 5, "")]
    public void TheTailOfAFileThatIsBeingWritten(string text, int lines, string expected)
    {
        using var folder = new TemporaryFolder();
        var path = folder["log"];
        // The writer stays open during the reads, so they have to share the path with somebody who
        // writes.
        using var writer = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.ReadWrite);
        // More than one block of reading, too.
        var padding = new string('x', 5000) + "\n";
        // Empty text needs an empty log, or the padding would be returned as its last line.
        writer.Write(Encoding.UTF8.GetBytes(lines == 0 || text.Length == 0 ? text : padding + text));
        writer.Flush();
        var tail = Encoding.UTF8.GetString(FileEx.WriteSafeReadTailBytes(path, lines));
        Assert.Equal(expected, tail);
        if (text.Length > 0) Assert.Equal(text, FileEx.WriteSafeReadAllText(path)[^text.Length..]);
    }
}
