/*
 * Runs a batch of two benchmarks, one of which throws, and checks that the other still delivers,
 * that the frame rate is put back and that the report is formatted as expected. Both push their
 * results to the service, which hands the list over when the batch ends.
 */
using System.Collections;
using Engine;

namespace Client.Tools.Tests;

public sealed class BenchmarkTests
{
    [Fact]
    public void ABenchmarkThatFailsLeavesTheOthersAndTheGameWhole()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        runtime.Clock.TargetRate = 60;
        var service = new SceneObject("Benchmarks").AddComponent<BenchmarkServiceImplementation>();
        // The content task never completes, so neither benchmark may depend on loaded content.
        service.Initialize(new DirectResourceProvider(new TaskCompletionSource<ContentLibrary>().Task, runtime), null!);
        List<BenchmarkResult>? results = null;

        service.RunBatch([new Broken(), new Sound()], measured => results = measured);
        // Fifty frames are the limit: a batch that never ends fails the test instead of hanging
        // it.
        for (var frame = 0; frame < 50 && results is null; frame++) runtime.Step(0.1);

        Assert.Equal(["half", "a, b"], results!.Select(result => result.Content));
        Assert.Equal(60, runtime.Clock.TargetRate);
        Assert.Contains(log.Lines, line => line.Text.Contains("Broken has failed", StringComparison.Ordinal));
        Assert.Equal("Broken,half,3,1.50,0.00\nSound,a, b,0,0.00,7.25\n", BenchmarkReport.Format(results!));
    }

    private sealed class Broken : BenchmarkCore
    {
        protected override bool UsesDefaultScene => false;

        /// <summary>
        /// Each Run would push "half", but only one such result is expected: after the first
        /// throws, the second is not run.
        /// </summary>
        protected override IEnumerable<IEnumerator> GetItems() => [Run(), Run()];

        private new IEnumerator Run()
        {
            BenchmarkService.PushResult(new BenchmarkResult(Name, "half", 1.5, 3));
            yield return null;
            throw new InvalidOperationException("No picture.");
        }
    }

    private sealed class Sound : BenchmarkCore
    {
        protected override bool UsesDefaultScene => false;

        protected override IEnumerable<IEnumerator> GetItems()
        {
            // Pushed while the items are being enumerated, so a benchmark without a single item
            // can still have a result.
            BenchmarkService.PushResult(new BenchmarkResult(Name, "a, b", Time: 7.25));
            yield break;
        }
    }
}
