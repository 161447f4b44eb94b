/*
 * Applies one of two presets to the process's graphics choices and to the active pipeline's
 * shadows. The Preset setter, the Set methods for presets and PipelineCreated all end in Apply,
 * which writes the general values at once but reaches the shadow switch only when the pipeline has
 * its renderer. A flag keeps whether that last step happened, so that PipelineCreated can repeat
 * the current preset.
 */
namespace Engine;

/// <summary>Two whole quality presets. High holds from the first pipeline on.</summary>
public static class GfxSettings
{
    private static QualityPreset _currentPreset = QualityPreset.High;
    private static bool _isApplied;

    public enum QualityPreset
    {
        Low = 0,
        High = 1,
    }

    public static event Action<QualityPreset>? OnQualityPresetChanged;

    public static QualityPreset Preset
    {
        get => _currentPreset;
        set
        {
            if (value == _currentPreset) return;
            _currentPreset = value;
            // The field is already set and the values are applied before the event, so listeners
            // find the new state.
            SetQualityPreset(value);
            OnQualityPresetChanged?.Invoke(value);
        }
    }

    public static int PresetIndex => (int)_currentPreset;

    public static void SetQualityPreset(QualityPreset preset)
    {
        if (preset == QualityPreset.High) SetHighQualityPreset();
        else if (preset == QualityPreset.Low) SetLowQualityPreset();
    }

    public static void SetLowQualityPreset() => Apply(1, 2, 100, true);

    public static void SetHighQualityPreset() => Apply(0, 4, 300, false);

    public static void SetDynamicShadows(bool enable) => GGXRenderSettings.NoShadows = !enable;

    /// <summary>A preset chosen before there was anything to draw with takes effect now.</summary>
    internal static void PipelineCreated()
    {
        if (!_isApplied && Runtime.Current.Graphics.Pipeline is GGXRenderPipelineAsset) SetQualityPreset(_currentPreset);
    }

    private static void Apply(int mipmapLimit, int skinWeights, int shaderDetail, bool noShadows)
    {
        var graphics = Runtime.Current.Graphics;
        graphics.TextureMipmapLimit = mipmapLimit;
        graphics.SkinWeights = skinWeights;
        graphics.MaximumShaderDetail = shaderDetail;
        // GGXRenderSettings throws without a pipeline or its renderer; this pattern is false for
        // both, and the shadows then wait for PipelineCreated.
        _isApplied = graphics.Pipeline is GGXRenderPipelineAsset { Renderer: not null };
        if (_isApplied) GGXRenderSettings.NoShadows = noShadows;
    }
}
