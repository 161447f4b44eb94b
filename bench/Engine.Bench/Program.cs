using System.Numerics;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Running;

namespace Engine.Bench;

public static class Program
{
    public static void Main(string[] arguments) => BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(arguments);
}

/// <summary>
/// A frame of a full screen: 1000 moving components, a canvas of 1500 graphics, 100 endless tweens; and spawning an object.
/// </summary>
[MemoryDiagnoser]
[InProcess]
[WarmupCount(3)]
[IterationCount(5)]
public class FrameBench
{
    private Runtime _runtime = null!;
    private SceneObject _widget = null!;
    private Text _text = null!;

    private sealed class Mover : Component
    {
        protected override void OnUpdate() => Transform.LocalPosition += Vector3.UnitX * Clock.DeltaTime;
    }

    [GlobalSetup]
    public void SetUp()
    {
        _runtime = new Runtime();
        for (var index = 0; index < 1000; index++) new SceneObject("mover").AddComponent<Mover>();
        var canvas = new SceneObject("canvas").AddComponent<RectTransform>();
        canvas.AddComponent<Canvas>();
        _widget = SceneObject.CreateTemplate("widget");
        _widget.AddComponent<RectTransform>();
        _widget.AddComponent<Image>();
        _widget.AddComponent<RowLayout>();
        for (var index = 0; index < 4; index++)
        {
            var label = SceneObject.CreateTemplate("label");
            label.AddComponent<RectTransform>();
            label.AddComponent<Text>().Value = "some words";
            label.Transform.SetParent(_widget.Transform, false);
        }

        for (var index = 0; index < 300; index++)
        {
            var copy = _widget.Instantiate(canvas);
            if (index < 100) Sequence.New().RotateBy(copy.Transform, new Vector3(0, 0, 360), 2).Loop(-1, true);
            _text = copy.GetComponentInChildren<Text>()!;
        }

        for (var frame = 0; frame < 10; frame++) _runtime.Step(0.03);
    }

    [Benchmark]
    public void Frame() => _runtime.Step(0.03);

    [Benchmark]
    public void FrameWithAChangedText()
    {
        _text.FontSize = _text.FontSize == 20 ? 21 : 20;
        _runtime.Step(0.03);
    }

    [Benchmark]
    public void SpawnAndEndAWidget() => _widget.Instantiate().DestroyNow();
}
