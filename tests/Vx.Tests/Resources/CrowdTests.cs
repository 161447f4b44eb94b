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
    private const int Bundles = 60;

    private readonly BundleStage _stage = new();
    private readonly ConcurrentQueue<string> _faults = new();
    private readonly ConcurrentBag<ResourceRequest> _givenUp = [];
    private volatile int _frame = 1;
    private int _asked;
    private int _answered;
    private int _given;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void NothingLeaksNobodyGetsAReleasedAssetAndEachCallbackComesOnce()
    {
        // Each needs the next, and every third nothing.
        for (var bundle = 0; bundle < Bundles; bundle++)
            _stage.With($"b{bundle}", ($"{bundle}.txt", $"{bundle}", bundle % 3 == 2 ? [] : [$"{bundle + 1}.txt"]));
        _stage.Open();
        _stage.System.MaxRequestsCount = 100;
        Thread[] crowd = [.. Enumerable.Range(0, Threads).Select(seed => new Thread(() => Ask(new Random(seed))))];
        foreach (var thread in crowd) thread.Start();
        Waiting.Until(() => crowd.All(thread => !thread.IsAlive), () => Step(100));
        _stage.StepUntil(() =>
            _stage.System is { ActiveRequestsCount: 0, QueuedRequestsCount: 0 } && _answered + CountNeverStarted() >= _asked);
        Step(5);

        Assert.Empty(_faults.Distinct());
        Assert.Equal(Threads * WishesEach, _asked);
        Assert.Equal(_asked, _answered + CountNeverStarted());
        Assert.InRange(_given, _asked / 4, _asked);
        Assert.Equal("", _stage.OpenBundles);
        Assert.Empty(_stage.Runtime.Content!.Keys);
        Assert.EndsWith("Assets in cache 0:\n", _stage.Provider.AssetMemoryCache.ToString());
        Assert.Equal("LoadRequests: 0; DownloadRequests: 0", _stage.Provider.ResourceLoader.ToString());
        Assert.All(Enumerable.Range(0, Bundles), bundle => Assert.False(_stage.Provider.AssetMemoryCache.IsInUse($"{bundle}.txt")));
    }

    /// <summary>One that is given up while it waits is never answered.</summary>
    private int CountNeverStarted() => _givenUp.Count(request => !request.IsFinished);

    private void Step(int frames)
    {
        for (var end = _frame + frames; _frame < end; _frame++)
        {
            _stage.Runtime.Step(0.001);
            _stage.Provider.UnloadUnused();
        }
    }

    private void Ask(Random random)
    {
        var wishes = new Queue<Wish>();
        for (var count = 0; count < WishesEach; count++)
        {
            var wish = new Wish($"{random.Next(Bundles)}.txt");
            Interlocked.Increment(ref _asked);
            wish.Request = _stage.Provider.LoadAsset<TextAsset>(wish.Key, wish.Reader, response =>
            {
                Interlocked.Increment(ref _answered);
                if (Interlocked.Increment(ref wish.Answers) > 1) _faults.Enqueue("answered twice");
                if (response.Object is { } asset) Take(wish, asset);
                else if (response.Error is not OperationCanceledException) _faults.Enqueue(response.Error!.Message);
            }, priority: (RequestPriority)random.Next(4));
            wishes.Enqueue(wish);
            if (wishes.Count > random.Next(30)) LetGo(wishes.Dequeue(), random);
            while (_stage.System.QueuedRequestsCount > 50) Thread.Yield();
        }

        foreach (var wish in wishes) LetGo(wish, random);
    }

    private void Take(Wish wish, TextAsset asset)
    {
        Interlocked.Increment(ref _given);
        if (asset.Text + ".txt" != wish.Key) _faults.Enqueue("somebody else's asset");
        if (wish.GoneInFrame > 0 && wish.GoneInFrame < _frame) _faults.Enqueue("given to one who had let go");
        var isThere = _stage.Provider.IsInMemory(wish.Key);
        if (!isThere && !wish.IsEnding) _faults.Enqueue("released");
    }

    private void LetGo(Wish wish, Random random)
    {
        wish.IsEnding = true;
        if (random.Next(4) == 0)
        {
            wish.Request!.Cancel();
            _givenUp.Add(wish.Request);
        }

        if (random.Next(2) == 0) _stage.Provider.AssetMemoryCache.UnloadAssets([wish.Key], wish.Request!.ReferenceInfo);
        wish.Reader.IsGone = true;
        wish.GoneInFrame = _frame;
    }

    private sealed class Wish(string key)
    {
        public int Answers;
        public volatile bool IsEnding;
        public volatile int GoneInFrame;

        public string Key => key;

        public Reader Reader { get; } = new();

        public LoadAssetRequest<TextAsset>? Request { get; set; }
    }
}
