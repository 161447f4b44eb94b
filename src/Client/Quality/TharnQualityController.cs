using Client.Effects;
using Client.Sound;
using Engine;

namespace Client.Quality;

/// <summary>Brings about what a preset says.</summary>
public interface ITharnQualityController
{
    /// <summary>The picture has given up none of its resolution for the frame rate.</summary>
    bool HasRoom { get; }

    void ApplyQualitySettings(TharnCommonSettings settings);
}

/// <inheritdoc cref="ITharnQualityController"/>
public sealed class TharnQualityController(Action<FxQualityLevel> thinOutEffects) : ITharnQualityController
{
    /// <summary>MB up to which a device gets smaller textures.</summary>
    private const int LittleMemory = 2048;

    public bool HasRoom => Runtime.Current.Graphics.Pipeline is not GGXRenderPipelineAsset || GGXRenderSettings.IsAtHighestResolution;

    public void ApplyQualitySettings(TharnCommonSettings settings)
    {
        var graphics = Runtime.Current.Graphics;
        if (graphics.Pipeline is not GGXRenderPipelineAsset) return;
        GGXRenderSettings.NoShadows = !settings.Shadows;
        GGXRenderSettings.ResolutionScale = settings.RenderScale;
        graphics.MaximumShaderDetail = settings.ShaderLod;
        AudioWrapper.GameplayAudioEnabled = settings.GameplayAudioEnabled;
        thinOutEffects(settings.FxQuality);
        if (Device.SystemMemorySize <= LittleMemory) graphics.TextureMipmapLimit = 1;
    }
}
