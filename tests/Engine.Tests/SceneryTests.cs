using System.Numerics;

namespace Engine.Tests;

/// <summary>What the components of a scene tell the shaders.</summary>
public sealed class SceneryTests : IDisposable
{
    private readonly Runtime _runtime = new();

    public void Dispose() => _runtime.Dispose();

    [Theory]
    [InlineData("", 0.8536f, false)]
    [InlineData(""", "_direction": [-1, -1] """, 1.1464f, false)]
    [InlineData(""", "_direction": [0, 0] """, 0.5f, false)]
    [InlineData(""", "_speed": 0, "_minValue": 1 """, 0.5f, true)]
    public void CloudsWanderUntilTheyAreSwitchedOff(string settings, float offset, bool isOff)
    {
        var clouds = Create($$"""{ "components": [{ "type": "CloudShadowsController" {{settings}} }] }""");
        // They have come back to where they were, and go on after a week as on the first day.
        _runtime.Step(7200 * 60 * Math.Sqrt(2));
        for (var frame = 0; frame < 300; frame++) _runtime.Step(0.1);

        Assert.InRange(Vector4.Distance(new Vector4(0.005f, 0.005f, offset, offset), Value("_CloudOcclusionUV")), 0, 0.001f);
        Assert.Equal(isOff, IsOn("_CLOUDSHADOWS_OFF"));

        clouds.Active = false;
        Assert.Equal((true, new Vector4(1, 1, 0, 0)), (IsOn("_CLOUDSHADOWS_OFF"), Value("_CloudOcclusionSettings")));
    }

    [Fact]
    public void APlacedTemplateGetsItsPartOfTheLightmapsBack()
    {
        var rock = Create("""
            { "id": "rock", "components": [{ "type": "MeshRenderer" }, { "type": "PrefabLightmapBaking", "_rendererInfo":
              [{ "renderer": "#rock", "lightmapIndex": 2, "lightmapScaleOffset": [0.5, 0.5, 0, 0.25] }] }] }
            """);
        rock.GetComponent<PrefabLightmapBaking>()!.ApplyRendererInfo();
        Assert.Equal(new LightmapPlace(2, new Vector4(0.5f, 0.5f, 0, 0.25f)), rock.GetComponent<Renderer>()!.Lightmap);
    }

    [Fact]
    public void BakedLightGoesWithItsSceneButTheWaterLineStays()
    {
        var level = Create("""{ "position": [0, 2, 0], "components": [{ "type": "GGXBakedLightmaps" }, { "type": "WaterLine" }] }""");
        _runtime.Step(0.1);
        Assert.True(IsOn("GGX_BAKED_LIGHTMAPS"));

        level.Active = false;
        level.GetComponent<GGXBakedLightmaps>()!.Apply();
        Assert.Equal((false, new Vector4(0.1f, 2, 0, 0)), (IsOn("GGX_BAKED_LIGHTMAPS"), Value("_WaterLineSettings")));
    }

    [Theory]
    [InlineData(0.2f, 0.5f)]
    [InlineData(0.01f, 0)]
    [InlineData(0, 1)]
    public void FirelightGlidesToItsNextColourAndNeverBeyond(float seconds, float green)
    {
        var fire = Create($$"""
            { "id": "fire", "components": [
              { "type": "Light" },
              { "type": "FireLightAnimation", "light": "#fire", "timeScale": {{seconds}}, "randomGradient": [[0, "#FF0000"]] } ] }
            """);
        _runtime.Step(0.1);

        Assert.Equal(green, fire.GetComponent<Light>()!.Color.G, 3);
    }

    [Theory]
    [InlineData(new byte[] { 25, 153, 77, 0 }, new byte[] { 85, 170, 153, 0 })]
    [InlineData(new byte[] { 128, 128, 0, 0 }, new byte[] { 0, 0, 128, 0 })]
    public void BakedGroundNamesItsTwoStrongestLayers(byte[] weights, byte[] expected)
    {
        var ground = Create("""{ "components": [{ "type": "MeshRenderer" }, { "type": "TerrainSplattingTest" }] }""");
        var (splatting, material) = (ground.GetComponent<TerrainSplattingTest>()!, new Material());
        ground.GetComponent<MeshRenderer>()!.SharedMaterial = material;
        Assert.Throws<InvalidOperationException>(splatting.Bake);

        foreach (var name in (string[])["_Control", "_Splat0", "_Splat1", "_Splat2", "_Splat3"])
            material.Properties.SetTexture(NameId.Of(name), new Texture(1, 1, weights));
        splatting.Bake();
        Assert.Equal(expected, material.Properties.GetTexture(NameId.Of("_ArrayControl"))!.Pixels);
    }

    [Fact]
    public void AGradientReplacesOnlyThePlainMaterialAndTellsEachCornerItsPlace()
    {
        var gradient = Create("""
            { "rect": { "size": [200, 50], "pivot": [0, 0] }, "components": [
              { "type": "Image" }, { "type": "UIGradient", "_gradient": [[0, "#000000"], [1, "#FFFFFF"]] } ] }
            """).GetComponent<UIGradient>()!;
        var ring = new Material("arc");
        Assert.Same(ring, gradient.GetMaterial(ring));

        var properties = gradient.GetMaterial(null)!.Properties;
        Assert.InRange(properties.GetTexture(NameId.Of("_GradientTex"))!.Pixels[128 * 4], 127, 128);
        Assert.Equal(Vector2.Zero, gradient.GradientPivot);
        gradient.GradientPivot = new Vector2(0.25f, 1);
        Assert.Equal(new Vector4(1, 1, 0.25f, 1), gradient.GetMaterial(null)!.Properties.GetVector(NameId.Of("_GradientTex_ST")));

        List<UiVertex> corners = [new(new Vector3(200, 50, 0), default, default), new(new Vector3(100, -1, 0), default, default)];
        gradient.Modify(corners, []);
        Assert.Equal([100.9f, 50], corners.Select(corner => corner.Position.Z));
    }

    private SceneObject Create(string template) =>
        new ContentLibrary(new TypeCatalog(), new TextSource { ["thing.prefab"] = template })
            .Load<SceneObject>("thing.prefab").Instantiate(_runtime.Scenes.Active);

    private Vector4 Value(string name) => _runtime.Graphics.GlobalValues[NameId.Of(name)];

    private bool IsOn(string keyword) => _runtime.Graphics.GlobalKeywords[NameId.Of(keyword)];
}
