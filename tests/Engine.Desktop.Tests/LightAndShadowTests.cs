using System.Numerics;

namespace Engine.Desktop.Tests;

public class LightAndShadowTests
{
    [Theory]
    [InlineData(new[] { 1f, 1.5f }, 1.5f)]
    [InlineData(new[] { 1.2f, 1.2f }, 1.2f)]
    [InlineData(new[] { 0f }, 0f)]
    public void TheFirstOfTheBrightestSunsIsTheMainLight(float[] intensities, float expected)
    {
        using var scene = new TestScene();
        scene.Sun.SceneObject.DestroyNow();
        var lights = intensities.Select(intensity => scene.AddLight(intensity)).ToArray();
        for (var index = 0; index < lights.Length; index++) lights[index].Color = new Color(1, index, 0);

        scene.Draw();

        Assert.Equal(
            new Vector4(expected, intensities.Length > 1 && intensities[1] > intensities[0] ? expected : 0, 0, 1),
            scene.Device.Values["_MainLightColor"]);
        Assert.Equal(expected > 0 ? 1 : -1, scene.Device.Values["_MainLightPosition"].Y, 3);
    }

    [Theory]
    [InlineData(true, 8, "draw near ForwardBase own giving way")]
    [InlineData(true, 0, null)]
    [InlineData(false, 8, null)]
    public void OnlyWhatReachesIntoTheClearingGivesWayAndNeverItsShadow(bool givesWay, float clearing, string? expected)
    {
        using var scene = new TestScene();
        (scene.Near.GivesWay, scene.Far.GivesWay, scene.Camera.Clearing) = (givesWay, givesWay, clearing);

        Assert.Equal(expected, scene.Draw().SingleOrDefault(call => call.EndsWith("giving way", StringComparison.Ordinal)));
    }

    [Theory]
    [InlineData(0.1f, "draw near ForwardBase own giving way")]
    [InlineData(0, null)]
    public void WhomTheCameraFollowsGivesWayWhereverItStandsWhileSomebodyAims(float freeSight, string? expected)
    {
        using var scene = new TestScene();
        (scene.Near.GivesWay, scene.Near.GivesWayWithin, scene.Camera.FreeSight) = (true, 0.01f, freeSight);

        Assert.Equal(expected, scene.Draw().SingleOrDefault(call => call.EndsWith("giving way", StringComparison.Ordinal)));
    }

    [Fact]
    public void WithoutASunThereIsNoneButWithoutAnyLightTheLastOneStays()
    {
        using var scene = new TestScene();
        scene.Draw();
        scene.Sun.Enabled = false;
        scene.Draw();
        Assert.Equal(1, scene.Device.Values["_MainLightColor"].X);

        scene.AddLight(3, LightKind.Point).Transform.Position = new Vector3(0, 0, 5);
        scene.AddLight(3).IsBaked = true;
        scene.Draw();
        Assert.Equal(new Vector4(0, 0, 0, 1), scene.Device.Values["_MainLightColor"]);
    }

    [Fact]
    public void ACamerasOwnReflectionsLightARoomUntilALitCameraWithoutThem()
    {
        using var scene = new TestScene();
        var own = scene.Camera.AddComponent<GGXCameraSettings>();
        (own.HackOverrideReflections, own.HackReflectionIntensity) = (new Texture(), 2);
        scene.Draw();
        Assert.Contains("GGX_LIGHT_ROOM", scene.Device.Keywords);
        Assert.Equal(new Vector4(2), scene.Device.Values["ggx_SpecCube_HDR"]);

        own.HackOverrideReflections = null;
        scene.Sun.Intensity = 0;
        scene.Draw();
        Assert.Contains("GGX_LIGHT_ROOM", scene.Device.Keywords);

        scene.Sun.Intensity = 1;
        scene.Draw();
        Assert.DoesNotContain("GGX_LIGHT_ROOM", scene.Device.Keywords);
        Assert.Equal(Vector4.One, scene.Device.Values["ggx_SpecCube_HDR"]);
    }

    [Fact]
    public void TheShadowAtlasHoldsTwoCascadesInsideABorder()
    {
        using var scene = new TestScene();

        var calls = scene.Draw();

        Assert.Contains("take Shadow Atlas 3072x1536 ShadowMap", calls);
        Assert.Contains("Shadow Atlas: 1 1 1534 1534", calls);
        Assert.Contains("Shadow Atlas: 1537 1 1534 1534", calls);
        Assert.Contains("return Shadow Atlas", calls);
        Assert.Equal(new Vector4(52.5f, 150, 1 / 150f, 150), scene.Device.Values["_CustomShadowDistance"]);
        Assert.Equal(["VEL_CASCADE_ATLAS", "_MAIN_LIGHT_SHADOWS"], scene.Device.Keywords.Order(StringComparer.Ordinal));
        // The place under the sun that the camera looks at lies in the near cascade's half, the far one's starts at the middle.
        var near = Vector3.Transform(new Vector3(0, 0, 20), scene.Device.Matrices["_CustomShadowMatrix0"]);
        var far = Vector3.Transform(new Vector3(0, 0, 120), scene.Device.Matrices["_CustomShadowMatrix1"]);
        Assert.InRange(near.X, 0, 0.5f);
        Assert.InRange(far.X, 0.5f, 1);
        var step = (near * Xyz(scene.Device.Values["_CascadeScale"])) + Xyz(scene.Device.Values["_CascadeOffset"]);
        Assert.True(Vector3.Distance(step,
            Vector3.Transform(new Vector3(0, 0, 20), scene.Device.Matrices["_CustomShadowMatrix1"])) < 0.001f);
    }

    [Theory]
    [InlineData(1920, 1080, 170.4f)]
    [InlineData(800, 800, 150)]
    [InlineData(600, 800, 150)]
    public void WidePicturesLookFartherForShadows(int width, int height, float expected)
    {
        using var scene = new TestScene(null, width, height);
        scene.Near.Transform.Position = new Vector3(0, 0, expected - 1);
        scene.Far.Transform.Position = new Vector3(0, 0, expected + 3);

        var calls = scene.Draw();

        Assert.Contains("draw near ShadowCaster own", calls);
        Assert.DoesNotContain("draw far ShadowCaster own", calls);
    }

    [Theory]
    [InlineData("no shadows")]
    [InlineData("light without shadows")]
    [InlineData("nothing casts")]
    public void WhereNothingCastsShadowsNoAtlasIsTakenAndTheSunStillShines(string reason)
    {
        using var scene = new TestScene();
        if (reason == "no shadows") GGXRenderSettings.NoShadows = true;
        if (reason == "light without shadows") scene.Sun.CastsShadows = false;
        if (reason == "nothing casts") scene.Near.CastsShadows = scene.Far.CastsShadows = false;

        var calls = scene.Draw();

        Assert.DoesNotContain(calls, call => call.Contains("Shadow", StringComparison.Ordinal));
        Assert.Equal(["VEL_NO_CUSTOM_SHADOWS"], scene.Device.Keywords);
        Assert.Equal(1, scene.Device.Values["_MainLightColor"].X);
    }

    [Fact]
    public void ShadowsSwitchedOffStayOffForANewPipeline()
    {
        using var scene = new TestScene();
        GGXRenderSettings.NoShadows = true;
        scene.Asset.CreatePipeline();

        Assert.False(GGXRenderSettings.NoShadows);
        Assert.DoesNotContain(scene.Draw(), call => call.StartsWith("take Shadow", StringComparison.Ordinal));

        GGXRenderSettings.NoShadows = false;
        Assert.Contains(scene.Draw(), call => call.StartsWith("take Shadow", StringComparison.Ordinal));
    }

    [Fact]
    public void WhatNeverMovesCastsItsShadowOnce()
    {
        using var scene = new TestScene();
        scene.Near.IsStatic = scene.Far.IsStatic = true;

        Assert.Equal(2, scene.Draw().Count(call => call.Contains("ShadowCaster", StringComparison.Ordinal)));
        Assert.Equal(0, scene.Draw().Count(call => call.Contains("ShadowCaster", StringComparison.Ordinal)));
        Assert.Contains("_STATIC_SHADOWS", scene.Device.Keywords);
        scene.Sun.Transform.Rotation = Rotations.FromEuler(60, 10, 0);
        Assert.Equal(2, scene.Draw().Count(call => call.Contains("ShadowCaster", StringComparison.Ordinal)));
    }

    [Fact]
    public void OnlyWhatAMovingThingCanShadeLooksForItsShadow()
    {
        using var scene = new TestScene();
        scene.Far.SceneObject.Active = false;
        // Four triangles in a row below the sun; the box hangs over the second.
        var land = scene.AddBox("land", new Vector3(0, -3, 0));
        Vector3[] corners = [.. Enumerable.Range(0, 4)
            .SelectMany(number => new Vector3[] { new(0, 0, 8 * number), new(1, 0, (8 * number) + 1), new(2, 0, 8 * number) })];
        land.Mesh = new Mesh { Name = "land", Positions = corners, Triangles = [.. Enumerable.Range(0, 12)] }.Touch();
        land.IsStatic = true;
        scene.Near.Transform.Position = new Vector3(1, 0, 8);
        var stones = new SceneObject("stones").AddComponent<ScatterRenderer>();
        (stones.Mesh, stones.SharedMaterial, stones.IsStatic) = (scene.Near.Mesh, new Material { Name = "stone" }, true);
        MeshCopy Stone(float z) => new(new Vector3(0, -3, z), 1, 0, 1, 1, 0);
        stones.Copies = [Stone(20), Stone(9), Stone(30)];

        scene.Draw();

        Assert.Equal([3, 4, 5], scene.Device.Shadowed.Single(draw => draw.Mesh == "land").Corners);
        Assert.Equal([Stone(9)], scene.Device.Shadowed.Single(draw => draw.Copies.Length > 0).Copies);
        Assert.Equal(2, scene.Device.Calls.Count(call => call.StartsWith("draw land Forward", StringComparison.Ordinal)));

        // Sorting out triangles in each frame would cost more than a card saves by it.
        scene.Device.IsSoftware = false;
        scene.Device.Shadowed.Clear();
        Assert.Single(scene.Draw(), call => call.StartsWith("draw land Forward", StringComparison.Ordinal));
        Assert.Empty(scene.Device.Shadowed.Single(draw => draw.Mesh == "land").Corners);
        Assert.Equal(3, scene.Device.Shadowed.Single(draw => draw.Copies.Length > 0).Copies.Length);
    }

    private static Vector3 Xyz(Vector4 value) => new(value.X, value.Y, value.Z);
}
