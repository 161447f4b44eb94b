using System.Numerics;

namespace Engine.Desktop;

/// <summary>What all passes share while one camera is drawn.</summary>
public sealed class GGXRenderContext
{
    private const int GuardSampleStackSize = 32;

    private readonly string[] _samples = new string[GuardSampleStackSize];
    private readonly SceneDrawer _drawer;
    private readonly ShadowReach _reach = new();
    private int _openSamples;

    internal GGXRenderContext(IGraphicsDevice device, Runtime runtime, GGXRenderPipelineAsset.RenderPipelineSettings settings)
    {
        (Device, Runtime, Settings) = (device, runtime, settings);
        _drawer = new SceneDrawer(device);
    }

    public IGraphicsDevice Device { get; }

    public Runtime Runtime { get; }

    /// <summary>The asset's own record, not a copy.</summary>
    public GGXRenderPipelineAsset.RenderPipelineSettings Settings { get; }

    public Camera Camera { get; internal set; } = null!;

    /// <summary>Null where the camera has none.</summary>
    public GGXCameraSettings? CameraSettings { get; internal set; }

    public CullingResults CullingResults { get; } = new();

    /// <summary>Among the visible lights; -1 without one.</summary>
    public int MainLightIndex { get; set; } = -1;

    public Light? MainLight => MainLightIndex >= 0 ? CullingResults.Lights[MainLightIndex] : null;

    public FilteringSettings Filtering { get; } = new();

    internal LampSetup Lamps { get; } = new();

    /// <summary>Null where a card draws: it has looked up a shadow before it is known what that can touch.</summary>
    internal ShadowReach? ShadowReach => Device.IsSoftware ? _reach : null;

    /// <summary>How far from the camera shadows are drawn; wide pictures need more than the setting says.</summary>
    public float ShadowCullingDistance { get; internal set; }

    /// <summary>Opens a marker for whoever measures.</summary>
    /// <exception cref="StackOverflowException">More than 32 are open.</exception>
    public void PushSample(string tag)
    {
        if (_openSamples == GuardSampleStackSize) throw new StackOverflowException("Profiling stack overflow");
        _samples[_openSamples++] = tag;
    }

    public void PopSample() => _openSamples--;

    /// <summary>Hands what was recorded to the device.</summary>
    public void RunCmd() => Device.Flush();

    /// <summary>Draws the culled renderers that the filter lets through.</summary>
    public void DrawRenderers(DrawingSettings settings) => _drawer.Draw(this, settings);

    internal void DrawShadowCasters(in Matrix4x4 map, in Matrix4x4? finer) => _drawer.DrawShadowCasters(this, map, finer);
}
