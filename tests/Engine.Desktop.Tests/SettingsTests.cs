using ProfilingOptions = Engine.GGXRenderPipelineAsset.ProfilingOptions;

namespace Engine.Desktop.Tests;

public class SettingsTests
{
    [Fact]
    public void SwitchesChangeTheirOwnBit()
    {
        using var scene = new TestScene();
        GGXRenderSettings.DisableUI = true;
        GGXRenderSettings.DisableTransparent = true;
        Assert.Equal(ProfilingOptions.DisableUI | ProfilingOptions.DisableTransparent, scene.Settings.ProfilingOptions);
        GGXRenderSettings.DisableUI = false;
        Assert.Equal(ProfilingOptions.DisableTransparent, scene.Settings.ProfilingOptions);
    }

    [Fact]
    public void APresetAppliesOnceAndTellsEverybody()
    {
        using var scene = new TestScene();
        var heard = new List<GfxSettings.QualityPreset>();
        void Hear(GfxSettings.QualityPreset preset) => heard.Add(preset);
        GfxSettings.OnQualityPresetChanged += Hear;
        try
        {
            GfxSettings.Preset = GfxSettings.QualityPreset.Low;
            GfxSettings.Preset = GfxSettings.QualityPreset.Low;
            Assert.True(GGXRenderSettings.NoShadows);
            Assert.Equal((1, 2, 100), (
                scene.Runtime.Graphics.TextureMipmapLimit, scene.Runtime.Graphics.SkinWeights, scene.Runtime.Graphics.MaximumShaderDetail));
        }
        finally
        {
            GfxSettings.Preset = GfxSettings.QualityPreset.High;
            GfxSettings.OnQualityPresetChanged -= Hear;
        }

        Assert.Equal([GfxSettings.QualityPreset.Low, GfxSettings.QualityPreset.High], heard);
        Assert.False(GGXRenderSettings.NoShadows);
    }

    [Fact]
    public void TooManyNestedMarkersAreAnError()
    {
        using var scene = new TestScene();
        var context = new GGXRenderContext(scene.Device, scene.Runtime, scene.Settings);
        for (var marker = 0; marker < 32; marker++) context.PushSample("marker");

        Assert.Equal("Profiling stack overflow", Assert.Throws<StackOverflowException>(() => context.PushSample("one more")).Message);
    }
}
