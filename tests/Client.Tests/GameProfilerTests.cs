/*
 * Checks how the profiler sums up nested sections. Samples gather until ProcessFrame closes a
 * frame, and GatherData hands them out and starts over. The profiler is static, so Reset comes
 * first.
 */
using Client.Profiling;
using Engine;

namespace Client.Tests;

public sealed class GameProfilerTests
{
    [Fact]
    public void CallsAreCountedByFrameAndAFrameWithAnOpenSectionIsLeftOut()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        GameProfiler.Reset();

        GameProfiler.BeginSample("outer");
        for (var call = 0; call < 2; call++)
        {
            GameProfiler.BeginSample("inner");
            Thread.Sleep(2);
            GameProfiler.EndSample();
        }

        GameProfiler.EndSample();
        GameProfiler.ProcessFrame();
        // Still open when its frame ends, this section gives no row, yet the frame is one of the
        // two counted.
        GameProfiler.BeginSample("open");
        GameProfiler.ProcessFrame();
        var rows = GameProfiler.GatherData(out var frames);
        rows.Sort();

        Assert.Equal(2, frames);
        Assert.Equal([("outer", 1, 1), ("inner", 2, 1)], rows.Select(row => (row.SampleName, row.CallCount, row.FrameCount)));
        Assert.True(rows[0].AverageFrameTimeMs >= rows[1].AverageFrameTimeMs);
        Assert.Equal(rows[1].AverageCallTimeMs * 2, rows[1].AverageFrameTimeMs, 6);
        GameProfiler.GatherData(out frames);
        Assert.Equal(0, frames);
    }
}
