using System.Collections.Concurrent;
using Engine;
using VX.Common.Engine;
using VX.ResourceSystem;

namespace Vx.Tests;

/// <summary>Many who ask for assets, give up, let go and ask again, from several threads and in any order.</summary>
[Collection(nameof(CoroutineManager))]
public sealed class CrowdTests : IDisposable
{
    private const int Threads = 4;
    private const int WishesEach = 25_000;
    private const int Bundles = 6;
    private const int AssetsEach = 3;

    private readonly BundleStage _stage = new();
    private readonly ConcurrentQueue<string> _faults = new();
    private readonly ConcurrentBag<ResourceRequest> _givenUp = [];
    private int _asked;
    private int _answered;
    private int _given;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void NothingLeaksNobodyGetsAReleasedAssetAndEachCallbackComesOnce()
    {
        for (var bundle = 0; bundle < Bundles; bundle++)
        {
            // Each needs one of the next bundle, the last ones nothing.
            _stage.With($"b{bundle}", [.. Enumerable.Range(0, AssetsEach).Select(asset =>
                ($"a{bundle}{asset}.txt", $"{bundle}{asset}", bundle + 1 < Bundles ? new[] { $"a{bundle + 1}{asset}.txt" } : []))]);
        }

        _stage.Open();
        Thread[] crowd = [.. Enumerable.Range(0, Threads).Select(seed => new Thread(() => Ask(new Random(seed))))];
        foreach (var thread in crowd) thread.Start();
        while (crowd.Any(thread => thread.IsAlive)) Step();
        // One that was given up while it waited never ends.
        _stage.StepUntil(() => _stage.System is { ActiveRequestsCount: 0, QueuedRequestsCount: 0 } && _answered + _givenUp.Count(request => !request.IsFinished) >= _asked);
        for (var frame = 0; frame < 5; frame++) Step();

        Assert.Empty(_faults.Distinct());
        Assert.Equal(Threads * WishesEach, _asked);
        Assert.Equal(_asked, _answered + _givenUp.Count(request => !request.IsFinished));
        Assert.InRange(_given, _asked / 4, _asked);
        Assert.Equal("", _stage.OpenBundles);
        Assert.Empty(_stage.Runtime.Content!.Keys);
        Assert.EndsWith("Assets in cache 0:\n", _stage.Provider.AssetMemoryCache.ToString());
        Assert.Equal("LoadRequests: 0; DownloadRequests: 0", _stage.Provider.ResourceLoader.ToString());
        Assert.All(Enumerable.Range(0, Bundles), bundle => Assert.False(_stage.Provider.AssetMemoryCache.IsInUse($"a{bundle}0.txt")));
    }

    private void Step()
    {
        _stage.Runtime.Step(0.001);
        _stage.Provider.UnloadUnused();
    }

    private void Ask(Random random)
    {
        var readers = new Queue<Reader>();
        for (var wish = 0; wish < WishesEach; wish++)
        {
            var (reader, key) = (new Reader(), $"a{random.Next(Bundles)}{random.Next(AssetsEach)}.txt");
            var answers = 0;
            Interlocked.Increment(ref _asked);
            var request = _stage.Provider.LoadAsset<TextAsset>(key, reader, response =>
            {
                if (Interlocked.Increment(ref answers) > 1) _faults.Enqueue("answered twice");
                Interlocked.Increment(ref _answered);
                if (response.Object is not { } asset)
                {
                    if (response.Error is not OperationCanceledException) _faults.Enqueue(response.Error?.Message ?? "no asset");
                    return;
                }

                Interlocked.Increment(ref _given);
                if (asset.Text != key[1..3]) _faults.Enqueue($"{asset.Text} for {key}");
                // Only the main thread lets go of assets, and the answer came there or from memory.
                if (!reader.IsGone && !_stage.Provider.IsInMemory(key)) _faults.Enqueue("released");
            }, priority: (RequestPriority)random.Next(4));
            switch (random.Next(5))
            {
                case 0:
                    request.Cancel();
                    _givenUp.Add(request);
                    break;
                case 1:
                    _stage.Provider.AssetMemoryCache.UnloadAssets([key], request.ReferenceInfo);
                    break;
            }

            while (_stage.System.QueuedRequestsCount > 300) Thread.Yield();
            readers.Enqueue(reader);
            if (readers.Count > random.Next(1, 200)) readers.Dequeue().IsGone = true;
        }

        foreach (var reader in readers) reader.IsGone = true;
    }
}
