using System.Numerics;
using Client.View;
using Engine;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle.Tests;

public sealed class SceneryTests : IDisposable
{
    private readonly Runtime _runtime = new();

    private readonly TextSource _files = new()
    {
        ["plain.mat"] = "{}",
        ["flare.prefab"] = """{ "components": [{ "type": "LavaFluidView" }] }""",
    };

    public void Dispose() => _runtime.Dispose();

    [Theory]
    [InlineData(0, false, 0)]
    [InlineData(1, false, 0.1f)]
    [InlineData(0, true, 7.2f)]
    public void ASafeZoneFlickersByChanceAndItsCurvesEndTogether(float chance, bool isEntered, float size)
    {
        var zone = Create($$"""
            { "id": "zone", "components": [
              { "type": "MeshRenderer", "SharedMaterials": ["plain.mat"] },
              { "type": "SafeZoneController", "_safeZoneRendererWall": "#zone", "_noizeChance": {{chance}},
                "_lineSizeNoizeAnimation": [[0, 0], [1, 1]], "_lineSizeTharnEnterAnimation": [[0, 7], [0.1, 7.1], [0.5, 7.2]] } ] }
            """);
        if (isEntered) zone.GetComponent<SafeZoneController>()!.OnEnterZone(null!);
        _runtime.Step(0.1);
        _runtime.Step(0.1);

        Assert.Equal(size, zone.GetComponent<MeshRenderer>()!.Material!.Properties.GetFloat(NameId.Of("_LineSize")), 0.08f);
    }

    [Fact]
    public void LavaHasAtMostFourFlaresAndGoesOutHalfAMinuteAfterItSank()
    {
        var lava = Create("""
            { "id": "lava", "components": [
              { "type": "MeshRenderer", "SharedMaterials": ["plain.mat"] },
              { "type": "LavaView", "_flarePrefab": "flare.prefab", "_LavaRenderer": "#lava", "_flareSpawns": ["#lava"],
                "_spawnDelayLimits": [0, 0], "_LavaAnimationAlpha": [[0, 1]], "_LavaAnimationsRadius": [[[0, 0], [2, 1]]] } ] }
            """);
        Pass(1);
        Assert.Equal(4, Flares());

        lava.Transform.Position = -Vector3.UnitY;
        Pass(29);
        Assert.Equal((0, true), (Flares(), lava.Active));
        Pass(1.5);
        Assert.False(lava.Active);

        int Flares() => lava.GetComponent<MeshRenderer>()!.Material!.Properties.GetInt(NameId.Of("_flareAmount"));
    }

    [Fact]
    public void ASpringBoilsAsFarAsItsZoneHasRisen()
    {
        var spring = Create("""
            { "components": [{ "type": "DamageZone", "Visual": "#level", "Duration": 1, "SecondStateHeight": -8 }],
              "children": [{ "id": "level" }, { "components": [{ "type": "SpringView" }] }] }
            """);
        _runtime.Step(0.1);

        Assert.Equal([1, 0.75f, 0], new[] { 0, -2, -8.01f }.Select(height =>
        {
            spring.GetComponent<DamageZone>()!.SetPosition(height);
            return spring.GetComponentInChildren<SpringView>()!.Heat;
        }));
    }

    private void Pass(double seconds)
    {
        for (; seconds > 0; seconds -= 0.1) _runtime.Step(0.1);
    }

    private SceneObject Create(string template)
    {
        _files["thing.prefab"] = template;
        var types = new TypeCatalog(typeof(LavaView).Assembly, typeof(WindowFactory).Assembly, typeof(DamageZone).Assembly);
        return new ContentLibrary(types, _files).Load<SceneObject>("thing.prefab").Instantiate(_runtime.Scenes.Active);
    }
}
