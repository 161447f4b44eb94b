using System.Collections;
using System.Diagnostics;
using System.Numerics;
using Engine;

namespace Client.Tools;

/// <summary>A whole scene, drawn again and again from anywhere above it.</summary>
public sealed class SceneBenchmark : BenchmarkCore
{
    [Authored]
    private SceneObject _camera = null!;

    [Authored]
    private int _renderIterations = BenchmarkDefaults.SceneRenderIterations;

    public SceneBenchmark() => _benchmarkDuration = BenchmarkDefaults.SceneBenchmarkDuration;

    protected override bool UsesDefaultScene => false;

    public override void SetDefaultSettings()
    {
        base.SetDefaultSettings();
        (_renderIterations, _benchmarkDuration) = (BenchmarkDefaults.SceneRenderIterations, BenchmarkDefaults.SceneBenchmarkDuration);
    }

    protected override void AddControls(DElement column)
    {
        base.AddControls(column);
        column.Slider("Iterations", _renderIterations, 1, 50, 5, value => _renderIterations = (int)value);
    }

    protected override IEnumerator RunSingle(string scene)
    {
        OpenScene(scene);
        yield return null;
        var camera = _camera.Instantiate(Stage.Transform).GetComponent<SceneBenchmarkCamera>()!;
        camera.RenderIterations = _renderIterations;
        yield return Wait.UnscaledSeconds(_benchmarkWarmUp);
        var watch = new Stopwatch();
        yield return Measure(watch, byWatch: true, _ => camera.RenderFrame(), _ => BenchmarkService.PushResult(new BenchmarkResult(
            Name, scene, camera.NumRenderedFrames / watch.Elapsed.TotalSeconds, camera.NumRenderedFrames)));
        camera.SceneObject.DestroyNow();
    }
}

/// <summary>Draws only when it is asked, from a new place above the scene each time.</summary>
public sealed class SceneBenchmarkCamera : Component
{
    private const float Distance = 200;

    [Authored]
    private Camera _camera = null!;

    /// <summary>How often it draws the same picture.</summary>
    public int RenderIterations { get; set; }

    public int NumRenderedFrames { get; private set; }

    public void RenderFrame()
    {
        var place = RandomPlaces.InBall(Runtime.Random) * Distance;
        Transform.Position = place with { Y = MathF.Abs(place.Y) };
        Transform.LookAt(Vector3.Zero);
        for (var count = 0; count < RenderIterations; count++, NumRenderedFrames++) _camera.Render();
    }

    protected override void OnCreated() => _camera.Enabled = false;
}
