using System.Numerics;

namespace Engine.Desktop.Tests;

public class PipelineTests
{
    [Fact]
    public void AFrameRunsShadowsSolidsSkyAndGlassWithCustomPassesBetween()
    {
        var moments = Enum.GetValues<RenderPassEvent>();
        using var scene = new TestScene(settings => settings.CustomRenderPasses =
            [null, .. moments.Select(moment => Pass(moment.ToString(), moment)),
            Pass("off", RenderPassEvent.AfterRenderingOpaques, false)]);
        var air = new SceneObject("Air").AddComponent<Atmosphere>();
        air.Sky = new Texture();
        scene.Near.SceneObject.Layer = 3;
        scene.AddBox("glass", new Vector3(0, 0, 9), Material.TransparentQueue).CastsShadows = false;

        scene.Draw();
        var calls = scene.Draw().Where(
            call => call.StartsWith("draw", StringComparison.Ordinal) || call.StartsWith("cover", StringComparison.Ordinal)).ToList();

        string[] expected =
        [
            "draw near SRPDefaultUnlit BeforeRendering", "draw near SRPDefaultUnlit BeforeRenderingShadows", "draw near ShadowCaster own",
            "draw far ShadowCaster own", "draw near SRPDefaultUnlit AfterRenderingShadows",
            "draw near SRPDefaultUnlit BeforeRenderingOpaques",
            "draw near ForwardBase own", "draw far ForwardBase own", "draw near SRPDefaultUnlit AfterRenderingOpaques",
            "draw near SRPDefaultUnlit BeforeRenderingSkybox", "cover sky", "draw near SRPDefaultUnlit AfterRenderingSkybox",
            "draw near SRPDefaultUnlit BeforeRenderingTransparents", "draw glass ForwardBase own",
            "draw near SRPDefaultUnlit AfterRenderingTransparents", "draw near SRPDefaultUnlit AfterRendering",
        ];
        Assert.Equal(expected, calls);

        // Each custom pass draws only the near box, whose layer it chose, with a material of its own.
        GGXCustomRenderPass Pass(string name, RenderPassEvent moment, bool isOn = true) => new()
        {
            Name = name, RenderPassEvent = moment, Enabled = isOn, LayerMask = 1 << 3,
            OverrideMaterial = new Material("unlit") { Name = name },
        };
    }

    [Theory]
    [InlineData(0.5f, "DRS Target: 0 0 960 540", 0.5f)]
    [InlineData(0.0001f, "DRS Target: 0 0 2 2", 2 / 1920f)]
    public void BelowFullSizeThePictureIsDrawnIntoACornerAndStretched(float scale, string viewport, float expected)
    {
        using var scene = new TestScene(settings => settings.ResolutionScale = scale);
        scene.Settings.BlitCopyMaterial = new Material("blit");

        var calls = scene.Draw();

        Assert.Contains("take DRS Target 1920x1080 Rgb565", calls);
        Assert.Contains(viewport, calls);
        Assert.Equal("return DRS Target", calls[calls.IndexOf("copy DRS Target with blit") + 1]);
        Assert.Equal("Screen: 0 0 1920 1080", calls[calls.IndexOf("copy DRS Target with blit") - 1]);
        Assert.Equal(expected, scene.Settings.BlitCopyMaterial.Properties.GetVector(NameId.Of("_ViewportScale")).X, 4);
        Assert.Empty(scene.Device.Taken);
    }

    [Fact]
    public void ACameraWithATextureOfItsOwnIsNeverScaled()
    {
        using var scene = new TestScene(settings =>
            (settings.ResolutionScale, settings.ProfilingOptions) = (0.5f, GGXRenderPipelineAsset.ProfilingOptions.NullViewport));
        scene.Camera.Target = new RenderTexture(256, 128) { Name = "Photo" };

        var calls = scene.Draw();

        Assert.Contains("Photo: 0 0 256 128", calls);
        Assert.DoesNotContain(calls, call => call.Contains("DRS", StringComparison.Ordinal));
        scene.Camera.Target = null;
        Assert.Contains("DRS Target: 0 0 2 2", scene.Draw());
    }

    [Fact]
    public void APictureLargerThanTheWindowIsFilledWhole()
    {
        using var scene = new TestScene();
        scene.Runtime.Screen.Resize(960, 540);
        scene.AddCamera(3).Viewport = new Vector4(0.5f, 0.25f, 0.5f, 0.5f);

        var calls = scene.Draw();

        Assert.Contains("Screen: 0 0 1920 1080", calls);
        Assert.Contains("Screen: 960 270 960 540", calls);
    }

    [Fact]
    public void CamerasDrawByDepthAndDifferencesBelowOneKeepTheirOrder()
    {
        using var scene = new TestScene();
        Camera[] cameras = [scene.AddCamera(0.7f), scene.AddCamera(0.2f), scene.AddCamera(3), scene.AddCamera(1.5f), scene.AddCamera(-4)];

        GGXRenderPipeline.SortByDepth(cameras);

        Assert.Equal([-4, 0.7f, 0.2f, 1.5f, 3], cameras.Select(camera => camera.Depth));
    }

    [Fact]
    public void SlowFramesShrinkThePictureOnlyWhileScalingIsOn()
    {
        using var scene = new TestScene();
        for (var frame = 0; frame < 10; frame++) scene.Draw(0.05);
        Assert.Equal(1, scene.Settings.ResolutionScale);

        scene.Settings.EnableDrs = true;
        scene.Draw(0.05);
        Assert.InRange(scene.Settings.ResolutionScale, 0.85f, 0.95f);

        for (var frame = 0; frame < 200; frame++) scene.Draw(0.05);
        Assert.Equal(0.3f, scene.Settings.ResolutionScale, 3);

        for (var frame = 0; frame < 600; frame++) scene.Draw(1 / 60.0);
        Assert.Equal(1, scene.Settings.ResolutionScale, 3);

        // A preset says how far it may go.
        scene.Settings.HighestResolution = 0.75f;
        for (var frame = 0; frame < 60; frame++) scene.Draw(1 / 60.0);
        Assert.Equal(0.75f, scene.Settings.ResolutionScale, 3);
    }

    [Theory]
    [InlineData(false, "near DepthPrePass")]
    [InlineData(true, "near ForwardBase")]
    public void TheDepthPrePassComesFirstInTheOpaqueStageWhateverItsEventSays(bool isOff, string first)
    {
        var pass = new GGXCustomRenderPass
        {
            Name = "DepthPrePass", RenderPassEvent = RenderPassEvent.AfterRendering, LayerMask = -1, ShaderPassNames = ["DepthPrePass"],
        };
        using var scene = new TestScene(settings => (settings.EnablePrePass, settings.CustomRenderPasses) = (!isOff, [pass]));
        scene.Near.SharedMaterial!.SetPassEnabled(NameId.Of("DepthPrePass"), true);

        var calls = scene.Draw();

        Assert.False(pass.Enabled);
        Assert.StartsWith("draw " + first, calls[calls.FindIndex(call => call.StartsWith("clear #", StringComparison.Ordinal)) + 1]);
        Assert.Equal(isOff ? 0 : 1, calls.Count(call => call.Contains("DepthPrePass", StringComparison.Ordinal)));
    }

    [Fact]
    public void DebugModesReplaceMaterialsAndLeaveOutTheSky()
    {
        using var scene = new TestScene();
        new SceneObject("Air").AddComponent<Atmosphere>().Sky = new Texture();
        (scene.Settings.OverdrawOpaqueMaterial, scene.Settings.SimpleOpaqueMaterial) = (
            new Material("overdraw") { Name = "layers" }, new Material("simple") { Name = "shapes" });

        GGXRenderSettings.DebugOverdraw = true;
        var overdraw = scene.Draw().ToList();
        GGXRenderSettings.SimpleShaders = true;
        var simple = scene.Draw().ToList();
        GGXRenderSettings.DebugOverdraw = false;
        var normal = scene.Draw().ToList();

        Assert.Contains("draw near ForwardBase layers", overdraw);
        Assert.Contains("clear #000000 depth", overdraw);
        Assert.Contains("draw near ForwardBase shapes", simple);
        Assert.Contains("clear #0000FF depth", simple);
        Assert.DoesNotContain("cover sky", overdraw.Concat(simple));
        Assert.Contains("cover sky", normal);
    }

    [Fact]
    public void HidingTheInterfaceBringsBackOnlyWhatItHid()
    {
        using var scene = new TestScene();
        var (seen, unseen) = (new SceneObject("seen").AddComponent<CanvasGroup>(), new SceneObject("unseen").AddComponent<CanvasGroup>());
        (seen.Alpha, unseen.Alpha) = (0.6f, 0);

        GGXRenderSettings.DisableUI = true;
        scene.Draw();
        Assert.Equal(0, seen.Alpha);
        GGXRenderSettings.DisableUI = false;
        scene.Draw();

        Assert.Equal((1, 0), (seen.Alpha, unseen.Alpha));
    }

    [Fact]
    public void ACameraSeesOnlyItsLayersAndWhatStandsBeforeIt()
    {
        using var scene = new TestScene();
        scene.AddBox("behind", new Vector3(0, 0, -9));
        scene.AddBox("hidden", new Vector3(0, 0, 9)).SceneObject.Layer = 4;
        scene.Camera.CullingMask = ~(1 << 4);

        var drawn = scene.Draw().Where(call => call.Contains("ForwardBase", StringComparison.Ordinal));

        Assert.Equal(["draw near ForwardBase own", "draw far ForwardBase own"], drawn);
    }
}
