using System.Collections;
using System.Diagnostics;
using System.Globalization;
using Engine;
using Tharn.Content;
using IAsyncResult = Engine.IAsyncResult;

namespace Client.Tools;

/// <summary>How long it takes until the battle templates of all creatures are there, when they are asked for at once.</summary>
public sealed class ResourceLoadingBenchmark : BenchmarkCore
{
    [Authored]
    private GameDb _db = null!;

    [Authored]
    private uint _resourceSystemMaxRequestsCount = BenchmarkDefaults.ResourceSystemMaxRequestsCount;

    /// <summary>Gives each run a provider that has loaded nothing yet, with so many requests at a time.</summary>
    public static Func<uint, IResourceProvider>? CreateProvider { get; set; }

    public override IEnumerable<string> ContentOptions => _db.Tharns.Select(tharn => tharn.UiSettings!.DisplayName);

    protected override void AddControls(DElement column)
    {
        base.AddControls(column);
        column.Slider(
            "Resource System Max Requests Count", _resourceSystemMaxRequestsCount, 1, 30, 1,
            value => _resourceSystemMaxRequestsCount = (uint)value);
    }

    protected override IEnumerable<IEnumerator> GetItems() => [RunAllTharn(_resourceSystemMaxRequestsCount)];

    private IEnumerator RunAllTharn(uint cap)
    {
        var provider = CreateProvider?.Invoke(cap) ?? BenchmarkService.Resources;
        var watch = Stopwatch.StartNew();
        var loads = new List<IAsyncResult?>();
        foreach (var key in DefaultOrSelectedContent)
        {
            var tharn = _db.Tharns.Find(tharn => tharn.UiSettings!.DisplayName == key)
                ?? throw new InvalidDataException($"There is no {key}.");
            loads.Add(provider.GetPrefabAsync(tharn.Render!.RenderPrefabName, Stage));
        }

        while (watch.Elapsed.TotalSeconds < _benchmarkDuration
            && loads.Exists(load => load is { AsyncResultType: AsyncResultType.InProgress }))
        {
            yield return Wait.EndOfFrame;
        }
        watch.Stop();
        BenchmarkService.PushResult(new BenchmarkResult(
            Name, cap.ToString(CultureInfo.InvariantCulture), Time: watch.Elapsed.TotalMilliseconds));
        if (provider != BenchmarkService.Resources) provider.Dispose();
    }
}
