using System.Text;
using Engine;
using VX.Common.Engine;
using VX.Common.Utils;

namespace Vx.Tests;

[Collection(nameof(CoroutineManager))]
public sealed class EngineUtilitiesTests : IDisposable
{
    private readonly Runtime _runtime = new();

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void ASingletonIsMadeOnceAndKeepsItsPlace()
    {
        var first = CoroutineManager.Instance;
        Assert.Equal("_Persistent.CoroutineManager", first.Name);
        Assert.Same(first, CoroutineManager.Instance);

        var second = new SceneObject("other").AddComponent<CoroutineManager>();
        _runtime.Step(0.1);
        Assert.True(second.IsDestroyed);
        Assert.Same(first, CoroutineManager.Instance);
        _runtime.Scenes.Open("next", [], SceneLoadMode.Single);
        Assert.False(first.IsDestroyed);
    }

    [Fact]
    public void AFailingActionHoldsBackTheRestUntilTheNextFrame()
    {
        using var log = EngineLog.Record();
        var manager = CoroutineManager.Instance;
        var done = new List<string>();
        var worker = new Thread(() =>
        {
            manager.Dispatch(() => manager.Dispatch(() => done.Add("late")));
            manager.Dispatch(() => throw new InvalidOperationException("broken"));
            manager.Dispatch(() => done.Add("after"));
        });
        worker.Start();
        worker.Join();

        _runtime.Step(0.1);
        Assert.Empty(done);
        Assert.Single(log.Errors);
        _runtime.Step(0.1);
        Assert.Equal(["after", "late"], done);
    }

    [Fact]
    public void MaterialsGetTheShadersThatTheProgramHas()
    {
        var asked = new List<string>();
        _runtime.Graphics.FindShader = name =>
        {
            asked.Add(name);
            return name == "Lit" ? "lit" : null;
        };
        Material[] materials = [new("Lit") { Queue = 7 }, new("Lit"), new("lost"), new("")];
        var tower = new SceneObject("tower");
        new SceneObject("roof", tower.Transform).AddComponent<MeshRenderer>().SharedMaterials = [.. materials, null];
        ShaderUtils.ClearCache();
        ShaderUtils.ReloadShaders(tower);
        ShaderUtils.ReloadShaders(materials[2]);
        Assert.Equal(["lit", "lit", "lost", ""], materials.Select(material => material.Shader));
        // Only what is found is remembered.
        Assert.Equal((7, "Lit lost lost"), (materials[0].Queue, string.Join(' ', asked)));
    }

    [Theory]
    [InlineData("game -a -b 1 2", "a=|b=1 2")]
    [InlineData("game stray -a \"x -y\" -b", "a=\"x -y\"|b=")]
    public void CommandLinesSplitIntoKeysAndValues(string line, string expected)
    {
        var values = CommandLineUtils.Parse(line.Split(' '));
        Assert.Equal(expected, string.Join('|', values.Select(pair => $"{pair.Key}={pair.Value}")));
        var errors = new StringBuilder();
        CommandLineUtils.TryGetArgsValue("missing", values, errors);
        Assert.StartsWith("Missed args: 'missing' key", errors.ToString());
    }

    [Fact]
    public void AResizedHistoryKeepsItsNewestEntriesAndGoesOn()
    {
        var buffer = new RingBuffer<int>(3);
        buffer.SetCapacity(4);
        for (var item = 1; item <= 6; item++) buffer.Add(item);
        Assert.Equal([6, 5, 4, 3], buffer.GetData(10, 0));
        buffer.SetCapacity(3);
        buffer.Add(7);
        Assert.Equal([7, 6, 5], buffer.GetData(10, 0));
        buffer.SetCapacity(5);
        buffer.Add(8);
        Assert.Equal([8, 7, 6, 5], buffer.GetData(10, 0));
        Assert.Throws<ArgumentOutOfRangeException>(() => buffer[4]);
    }
}
