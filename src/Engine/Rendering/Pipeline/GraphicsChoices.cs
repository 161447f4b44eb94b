using System.Numerics;

namespace Engine;

/// <summary>
/// How the process draws, whatever is drawn: the pipeline in use and the quality switches. Headless processes keep them without
/// effect.
/// </summary>
public sealed class GraphicsChoices
{
    /// <summary>Raised around each drawn frame, and around each camera in it.</summary>
    public event Action? FrameRenderingBegan;

    public event Action<Camera>? CameraRenderingBegan;

    public event Action<Camera>? CameraRenderingEnded;

    public event Action? FrameRenderingEnded;

    /// <summary>Decides how cameras are drawn. The window creates the pipeline when it first draws.</summary>
    public RenderPipelineAsset? Pipeline { get; set; }

    /// <summary>Only one frame in so many is drawn, and those that are saved: for runs that nobody watches.</summary>
    public int DrawInterval { get; set; } = 1;

    /// <summary>
    /// Frames follow one another evenly, as in a fight, where nothing is loaded: then a picture may be shown a little later, so that there
    /// are more of them.
    /// </summary>
    public bool IsSteady { get; set; }

    /// <summary>The drawn part still gets ready what new renderers need: whoever shows a loading picture leaves it there.</summary>
    public bool IsPreparing { get; set; }

    /// <summary>Shaders are still built, if only for later: how long such a frame takes says nothing of those to come.</summary>
    public bool IsBuilding { get; set; }

    /// <summary>Made since the last drawn frame, shown or not: the drawn part gets them ready, and empties the list.</summary>
    public List<Renderer> NewRenderers { get; } = [];

    /// <inheritdoc cref="NewRenderers"/>
    public List<Graphic> NewGraphics { get; } = [];

    public bool HasShadows { get; set; } = true;

    /// <summary>How many of the largest versions of each texture are left out.</summary>
    public int TextureMipmapLimit { get; set; }

    /// <summary>How many bones may pull at one vertex.</summary>
    public int SkinWeights { get; set; } = 4;

    /// <summary>Shaders that ask for more detail use their simpler form.</summary>
    public int MaximumShaderDetail { get; set; } = 300;

    /// <summary>
    /// Whether pictures keep their detail where they are seen from the side. Without a graphics card nobody can afford that.
    /// </summary>
    public AnisotropicFiltering AnisotropicFiltering { get; set; }

    /// <summary>
    /// Between which the process may change while it runs: their shaders are built beside those in use, so that a change is no standstill.
    /// </summary>
    public List<ShaderQuality> Qualities { get; } = [];

    /// <summary>What draws, as its driver calls it; empty without a window.</summary>
    public string DeviceName { get; set; } = "";

    /// <summary>Who made the driver; empty without a window.</summary>
    public string DeviceVendor { get; set; } = "";

    /// <summary>Between which textures the driver copies by itself.</summary>
    public CopyTextureSupport CopyTextureSupport { get; set; }

    /// <summary>Textures that all shaders may read, by name id, such as "_Grain".</summary>
    public Dictionary<int, Texture?> GlobalTextures { get; } = [];

    /// <summary>Numbers that all shaders may read. Like textures and keywords they outlive the scene that set them.</summary>
    public Dictionary<int, Vector4> GlobalValues { get; } = [];

    /// <summary>Versions of all shaders, switched on or off.</summary>
    public Dictionary<int, bool> GlobalKeywords { get; } = new() { [NameId.Of(CloudShadowsController.ShaderFeatureKeyword)] = true };

    /// <summary>Set by the window: draws one camera at once.</summary>
    public Action<Camera>? DrawNow { get; set; }

    /// <summary>The exact name of a shader, or null for one that the drawn part doesn't have. Without a window there are none.</summary>
    public Func<string, string?> FindShader { get; set; } = static _ => null;

    /// <summary>Set by the window: fetches a drawn picture.</summary>
    public Func<RenderTexture, byte[]>? ReadPixels { get; set; }

    /// <summary>The drawn part says here how to build a pipeline; null in headless processes.</summary>
    public Func<GGXRenderPipelineAsset, RenderPipeline>? PipelineBuilder { get; set; }

    /// <summary>For pipelines: tells the listeners. Without a camera it is about the whole frame.</summary>
    public void Announce(bool begins, Camera? camera = null)
    {
        if (camera is null) (begins ? FrameRenderingBegan : FrameRenderingEnded)?.Invoke();
        else (begins ? CameraRenderingBegan : CameraRenderingEnded)?.Invoke(camera);
    }
}

/// <summary>What decides which version of its shaders a process draws with.</summary>
public readonly record struct ShaderQuality(int SkinWeights, int MaximumShaderDetail, bool HasShadows);

public enum AnisotropicFiltering
{
    Disable = 0,

    /// <summary>For textures that ask for it.</summary>
    Enable = 1,
    ForceEnable = 2,
}

[Flags]
public enum CopyTextureSupport
{
    None = 0,
    Basic = 1,

    /// <summary>Also slices of volumes.</summary>
    Copy3D = 2,

    /// <summary>Also from a plain texture to a part of another kind, such as a cube's side.</summary>
    DifferentTypes = 4,
    TextureToRT = 8,
    RTToTexture = 16,
}

/// <summary>An asset that knows how its cameras are drawn and what objects look like that bring no material.</summary>
public abstract class RenderPipelineAsset : Asset
{
    public abstract Material? DefaultMaterial { get; }

    public abstract Material? DefaultParticleMaterial { get; }

    public abstract Material? DefaultUiMaterial { get; }

    public abstract Material? Default2DMaterial { get; }

    public abstract string? DefaultShader { get; }

    /// <summary>The pipeline created last.</summary>
    public abstract RenderPipeline? Renderer { get; }

    public abstract RenderPipeline CreatePipeline();
}

/// <summary>Draws the frame's cameras.</summary>
public abstract class RenderPipeline
{
    /// <summary>Keeps the pipeline from drawing shadow maps.</summary>
    public abstract bool NoShadows { get; set; }

    /// <summary>Sorts the cameras in place and draws them.</summary>
    public abstract void Render(Span<Camera> cameras);
}
