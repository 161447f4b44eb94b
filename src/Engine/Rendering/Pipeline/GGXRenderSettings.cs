using DebugRenderMode = Engine.GGXRenderPipelineAsset.DebugRenderMode;
using ProfilingOptions = Engine.GGXRenderPipelineAsset.ProfilingOptions;

namespace Engine;

/// <summary>The switches of the active render pipeline, for everybody who changes quality or looks for what costs time.</summary>
public static class GGXRenderSettings
{
    /// <exception cref="InvalidCastException">Another kind of pipeline is active.</exception>
    public static GGXRenderPipelineAsset Asset => (GGXRenderPipelineAsset)(Runtime.Current.Graphics.Pipeline
        ?? throw new InvalidOperationException("No render pipeline is active."));

    public static RenderPipeline Renderer =>
        Asset.Renderer ?? throw new InvalidOperationException("The render pipeline was not created yet.");

    /// <summary>Writing it also switches the engine's own shadows, which stay off for pipelines created later.</summary>
    public static bool NoShadows
    {
        get => Renderer.NoShadows;
        set => Renderer.NoShadows = value;
    }

    public static float ShadowDistance
    {
        get => Settings.ShadowDistance;
        set => Settings.ShadowDistance = value;
    }

    public static bool DepthPrePass
    {
        get => Settings.EnablePrePass;
        set => Settings.EnablePrePass = value;
    }

    public static bool SrpBatching
    {
        get => Settings.EnableSrpBatching;
        set => Settings.EnableSrpBatching = value;
    }

    public static bool DynamicBatching
    {
        get => Settings.EnableDynamicBatching;
        set => Settings.EnableDynamicBatching = value;
    }

    public static bool EnableDrs
    {
        get => Settings.EnableDrs;
        set => Settings.EnableDrs = value;
    }

    /// <summary>What is drawn at now. Writing it also says how far dynamic scaling may go.</summary>
    public static float ResolutionScale
    {
        get => Settings.ResolutionScale;
        set => (Settings.ResolutionScale, Settings.HighestResolution) = (value, value);
    }

    /// <summary>The picture has not given way to the frame rate.</summary>
    public static bool IsAtHighestResolution => Settings.ResolutionScale >= Settings.HighestResolution;

    public static bool DisableDrawCalls
    {
        get => Has(ProfilingOptions.DisableDrawCalls);
        set => Switch(ProfilingOptions.DisableDrawCalls, value);
    }

    public static bool DisableTransparent
    {
        get => Has(ProfilingOptions.DisableTransparent);
        set => Switch(ProfilingOptions.DisableTransparent, value);
    }

    public static bool DisableUI
    {
        get => Has(ProfilingOptions.DisableUI);
        set => Switch(ProfilingOptions.DisableUI, value);
    }

    public static bool DebugUi
    {
        get => Has(ProfilingOptions.DebugUi);
        set => Switch(ProfilingOptions.DebugUi, value);
    }

    public static bool NullViewport
    {
        get => Has(ProfilingOptions.NullViewport);
        set => Switch(ProfilingOptions.NullViewport, value);
    }

    /// <summary>Shares its place with <see cref="DebugOverdraw"/>: switching either off ends both.</summary>
    public static bool SimpleShaders
    {
        get => Settings.DebugRenderMode == DebugRenderMode.SimpleShaders;
        set => Settings.DebugRenderMode = value ? DebugRenderMode.SimpleShaders : DebugRenderMode.None;
    }

    public static bool DebugOverdraw
    {
        get => Settings.DebugRenderMode == DebugRenderMode.Overdraw;
        set => Settings.DebugRenderMode = value ? DebugRenderMode.Overdraw : DebugRenderMode.None;
    }

    private static GGXRenderPipelineAsset.RenderPipelineSettings Settings => Asset.CurrentSettings;

    private static bool Has(ProfilingOptions option) => (Settings.ProfilingOptions & option) != 0;

    private static void Switch(ProfilingOptions option, bool isOn)
    {
        if (isOn) Settings.ProfilingOptions |= option;
        else Settings.ProfilingOptions &= ~option;
    }
}
