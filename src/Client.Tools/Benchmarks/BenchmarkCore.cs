using System.Collections;
using System.Diagnostics;
using System.Numerics;
using Engine;

namespace Client.Tools;

/// <summary>
/// Measures how fast the game's own content is shown or loaded, item by item. A benchmark says which items there are, and how one is
/// measured.
/// </summary>
public abstract class BenchmarkCore : Asset
{
    public const string DefaultBenchmarkScene = "BenchmarkScene";

    private const int Unlimited = 9999;

    [Authored]
    protected float _benchmarkDuration = BenchmarkDefaults.BenchmarkDuration;

    [Authored]
    protected float _benchmarkWarmUp = BenchmarkDefaults.WarmUpDuration;

    private readonly BenchmarkScene _scene = new();
    private int? _targetFrameRate;
    private SceneObject? _stage;

    public List<string> DefaultContent = [];

    [NotAuthored]
    public List<string> SelectedContent = [];

    /// <summary>What results and menus call it.</summary>
    public sealed override string Name
    {
        get => GetType().Name;
        set
        {
        }
    }

    /// <summary>What can be measured.</summary>
    public virtual IEnumerable<string> ContentOptions => DefaultContent;

    protected IEnumerable<string> DefaultOrSelectedContent => SelectedContent.Count > 0 ? SelectedContent : ContentOptions;

    /// <summary>Refers to all that a run loads, and holds all that it shows.</summary>
    protected SceneObject Stage
    {
        get
        {
            if (_stage.IsAlive()) return _stage;
            _stage = new SceneObject("TharnReferer");
            _stage.KeepAcrossScenes();
            return _stage;
        }
    }

    protected virtual bool UsesDefaultScene => true;

    /// <summary>Everywhere the same time, for whoever has little or much of it.</summary>
    public void SetDuration(float seconds) => (_benchmarkDuration, _benchmarkWarmUp) = (seconds, Math.Min(_benchmarkWarmUp, seconds));

    public IEnumerator Run()
    {
        var clock = Runtime.Current.Clock;
        (_targetFrameRate, clock.TargetRate) = (clock.TargetRate, Unlimited);
        if (UsesDefaultScene)
        {
            OpenScene(DefaultBenchmarkScene);
            yield return null;
        }

        foreach (var item in GetItems())
        {
            if (UsesDefaultScene) yield return Wait.UnscaledSeconds(_benchmarkWarmUp);
            yield return item;
            if (BenchmarkService.Canceled) break;
        }
    }

    /// <summary>Restores what a run has changed, however it ended.</summary>
    public void Finish()
    {
        if (_targetFrameRate is { } rate) Runtime.Current.Clock.TargetRate = rate;
        _targetFrameRate = null;
        if (_stage.IsAlive()) _stage.DestroyNow();
        _stage = null;
        _scene.Close();
    }

    public virtual void SetDefaultSettings() =>
        (_benchmarkDuration, _benchmarkWarmUp) = (BenchmarkDefaults.BenchmarkDuration, BenchmarkDefaults.WarmUpDuration);

    /// <summary>Opens its settings. What is ticked there counts with OK; numbers and switches count at once.</summary>
    public void Configure(DMenu parent)
    {
        var selected = SelectedContent.ToList();
        var menu = DMenu.Create(Name).SetParent(parent);
        var row = menu.Horizontal().AlignWith(menu, 0, 120);
        row.List(list => list.ToggleItems(ContentOptions.ToList(), selected, GetLabel));
        row.List(AddControls);
        menu.OkCancelButtons(() =>
        {
            SelectedContent = selected;
            Accept();
        });
    }

    protected virtual string GetLabel(string option) => option;

    /// <summary>Its own numbers and switches.</summary>
    protected virtual void AddControls(DElement column)
    {
        column.Slider("Duration", _benchmarkDuration, 1, 30, 1, value => _benchmarkDuration = value);
        column.Slider("WarmUp", _benchmarkWarmUp, 0, 5, 1, value => _benchmarkWarmUp = value);
    }

    /// <summary>The settings were closed with OK.</summary>
    protected virtual void Accept()
    {
    }

    /// <summary>What measures one item each, in their order.</summary>
    protected virtual IEnumerable<IEnumerator> GetItems() => DefaultOrSelectedContent.ToList().Select(RunSingle);

    protected virtual IEnumerator RunSingle(string content) => throw new NotSupportedException($"{Name} has no items.");

    /// <summary>Takes the place of whatever is to be seen, until the run ends.</summary>
    protected void OpenScene(string name) => _scene.Open(name);

    /// <summary>A random place in a ball around the middle of the benchmarks' scene.</summary>
    protected static Vector3 PickPlace(float radius, Vector3 offset = default)
    {
        var center = Runtime.Current.Scenes.Active.Find("SceneCenter")?.Transform.Position ?? Vector3.Zero;
        return center + offset + (RandomPlaces.InBall(Runtime.Current.Random) * radius);
    }

    /// <summary>Counts frames for as long as the benchmark lasts.</summary>
    /// <param name="watch">Runs meanwhile.</param>
    /// <param name="byWatch">Its time counts, and not that of the frames.</param>
    /// <param name="step">Does something in each of them, and is told how many seconds the last one took.</param>
    /// <param name="finish">Gets the number of frames.</param>
    protected IEnumerator Measure(Stopwatch watch, bool byWatch, Action<float>? step, Action<int> finish)
    {
        var (frames, time, clock) = (0, 0.0, Runtime.Current.Clock);
        watch.Start();
        while ((byWatch ? watch.Elapsed.TotalSeconds : time) < _benchmarkDuration)
        {
            frames++;
            time += clock.UnscaledDeltaTime;
            step?.Invoke(clock.UnscaledDeltaTime);
            yield return Wait.EndOfFrame;
            // The next one is to be drawn before it counts.
            yield return null;
        }

        watch.Stop();
        finish(frames);
    }
}
