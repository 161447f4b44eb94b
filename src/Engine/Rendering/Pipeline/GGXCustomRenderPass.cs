namespace Engine;

/// <summary>The moments of a frame at which custom passes run.</summary>
public enum RenderPassEvent
{
    BeforeRendering = 0,
    BeforeRenderingShadows = 50,
    AfterRenderingShadows = 100,
    BeforeRenderingOpaques = 250,
    AfterRenderingOpaques = 300,
    BeforeRenderingSkybox = 350,
    AfterRenderingSkybox = 400,
    BeforeRenderingTransparents = 450,
    AfterRenderingTransparents = 500,

    /// <summary>Never comes.</summary>
    BeforeRenderingPostProcessing = 550,

    /// <summary>Never comes.</summary>
    AfterRenderingPostProcessing = 600,
    AfterRendering = 1000,
}

public enum QueueRange
{
    Opaque = 0,
    Transparent = 1,
    All = 2,
}

/// <summary>A further draw of chosen layers at a fixed moment of the frame, authored with the content.</summary>
public sealed class GGXCustomRenderPass : Asset
{
    /// <summary>The pass of this name is the depth pre-pass: the pipeline runs it itself, in the opaque stage.</summary>
    public const string DepthPrePass = "DepthPrePass";

    public GGXCustomRenderPass() => Name = "CustomRenderPass";

    public bool Enabled = true;

    public RenderPassEvent RenderPassEvent = RenderPassEvent.AfterRenderingOpaques;

    public QueueRange QueueRange;

    public int LayerMask;

    public SortingCriteria SortingCriteria = SortingCriteria.CommonOpaque;

    /// <summary>Draws every object instead of its own materials.</summary>
    public Material? OverrideMaterial;

    public int OverridePassIndex;

    /// <summary>Missing: "SRPDefaultUnlit". Empty: nothing is drawn.</summary>
    public string[]? ShaderPassNames;
}
