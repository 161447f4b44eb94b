using System.Collections;
using Engine;
using Tharn.Meta;

namespace Client.Tools;

/// <summary>
/// Runs benchmarks one after the other, and keeps their results until the next run. Reach it through <see cref="BenchmarkService"/>.
/// </summary>
public class BenchmarkServiceImplementation : Component
{
    [ThreadStatic]
    private static BenchmarkServiceImplementation? _instance;

    private readonly List<BenchmarkResult> _results = new(100);

    /// <summary>In the menu's order.</summary>
    public List<BenchmarkCore> Benchmarks = [];

    /// <summary>Of this thread's runtime.</summary>
    public static BenchmarkServiceImplementation Instance =>
        _instance.IsAlive() ? _instance : throw new InvalidOperationException("Nobody has initialized the benchmarks.");

    /// <summary>A run ends after the item that it is at.</summary>
    public bool Canceled { get; private set; }

    public bool IsFinished { get; private set; } = true;

    public IResourceProvider Resources { get; private set; } = null!;

    public ITharnCatalog Catalog { get; private set; } = null!;

    public void Initialize(IResourceProvider resourceProvider, ITharnCatalog catalog)
    {
        (_instance, Resources, Catalog) = (this, resourceProvider, catalog);
        SceneObject.KeepAcrossScenes();
    }

    public void RunSingle(BenchmarkCore benchmark, Action<List<BenchmarkResult>>? onFinished) => RunBatch([benchmark], onFinished);

    /// <summary>One run at a time: while one is in progress, another is refused.</summary>
    public void RunBatch(IEnumerable<BenchmarkCore> benchmarks, Action<List<BenchmarkResult>>? onFinished)
    {
        if (IsFinished) Runtime.Routines.Start(Run([.. benchmarks], onFinished), this);
        else EngineLog.Warning("A benchmark is in progress.");
    }

    public void CancelAll() => Canceled = true;

    public void PushResult(BenchmarkResult result)
    {
        EngineLog.Info($"[{result.Benchmark} : {result.Content}]  = {result.Fps} ({result.Frames})");
        _results.Add(result);
    }

    /// <summary>For whoever sends them on: frames and rate by name, content and place in the list.</summary>
    public Dictionary<string, List<float>> GetData() => _results.Index().ToDictionary(
        entry => $"{entry.Item.Benchmark} {entry.Item.Content} {entry.Index}",
        entry => new List<float> { entry.Item.Frames, (float)entry.Item.Fps });

    protected override void OnCreated()
    {
        if (_instance.IsAlive() && _instance != this) _instance.Destroy();
        _instance = this;
    }

    /// <summary>A benchmark that fails has no further results; what it has changed is restored, and the next one begins.</summary>
    private IEnumerator Run(BenchmarkCore[] benchmarks, Action<List<BenchmarkResult>>? onFinished)
    {
        (Canceled, IsFinished) = (false, false);
        _results.Clear();
        foreach (var benchmark in benchmarks)
        {
            var run = Runtime.Routines.Start(benchmark.Run(), this);
            yield return run;
            benchmark.Finish();
            if (run.HasFailed) EngineLog.Error($"{benchmark.Name} has failed; the others go on.");
            Resources.UnloadUnused();
            if (Canceled) break;
        }

        IsFinished = true;
        onFinished?.Invoke(_results);
    }
}

/// <summary>The way to the one runner of a program.</summary>
public static class BenchmarkService
{
    public static IReadOnlyList<BenchmarkCore> Benchmarks => Instance.Benchmarks;

    public static IResourceProvider Resources => Instance.Resources;

    public static ITharnCatalog Catalog => Instance.Catalog;

    public static bool Canceled => Instance.Canceled;

    public static bool IsFinished => Instance.IsFinished;

    private static BenchmarkServiceImplementation Instance => BenchmarkServiceImplementation.Instance;

    public static void Initialize(SceneObject template, IResourceProvider resourceProvider, ITharnCatalog catalog) =>
        template.Instantiate().GetComponent<BenchmarkServiceImplementation>()!.Initialize(resourceProvider, catalog);

    public static void RunSingle(BenchmarkCore benchmark, Action<List<BenchmarkResult>>? onFinished) =>
        Instance.RunSingle(benchmark, onFinished);

    public static void RunBatch(IEnumerable<BenchmarkCore> benchmarks, Action<List<BenchmarkResult>>? onFinished) =>
        Instance.RunBatch(benchmarks, onFinished);

    public static void CancelAll() => Instance.CancelAll();

    public static void PushResult(BenchmarkResult result) => Instance.PushResult(result);

    public static Dictionary<string, List<float>> GetData() => Instance.GetData();
}
