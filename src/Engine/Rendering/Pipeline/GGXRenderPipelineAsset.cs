namespace Engine;

/// <summary>The configuration of the game's render pipeline: a settings record that every pass reads, and its custom passes.</summary>
public sealed class GGXRenderPipelineAsset : RenderPipelineAsset
{
    [Authored]
    private RenderPipelineSettings _pipelineSettings = new();

    private RenderPipeline? _currentPipeline;

    /// <summary>Side in texels of one shadow cascade.</summary>
    public enum ShadowSize
    {
        _1024 = 1024,
        _1536 = 1536,
        _2048 = 2048,
    }

    [Flags]
    public enum ProfilingOptions
    {
        None = 0,
        DisableDrawCalls = 1,

        /// <summary>Has no effect; use <see cref="GGXRenderSettings.NoShadows"/>.</summary>
        DisableShadows = 2,
        DisableTransparent = 4,
        DisableUI = 8,
        NullViewport = 16,

        /// <summary>Each part of the interface is a see-through area: where they heap up, much is drawn.</summary>
        DebugUi = 32,
    }

    public enum DebugRenderMode
    {
        None = 0,
        Overdraw = 1,
        SimpleShaders = 2,
    }

    public RenderPipelineSettings CurrentSettings => _pipelineSettings;

    public override RenderPipeline? Renderer => _currentPipeline;

    public override Material? DefaultMaterial => _pipelineSettings.DefaultMaterial;

    public override Material? DefaultParticleMaterial => _pipelineSettings.DefaultParticleMaterial;

    public override Material? DefaultUiMaterial => _pipelineSettings.DefaultUiMaterial;

    public override Material? Default2DMaterial => _pipelineSettings.Default2DMaterial;

    public override string? DefaultShader => _pipelineSettings.DefaultShader;

    public override RenderPipeline CreatePipeline()
    {
        var builder = Runtime.Current.Graphics.PipelineBuilder
            ?? throw new InvalidOperationException("This process has no window, so nothing can draw.");
        _currentPipeline = builder(this);
        GfxSettings.PipelineCreated();
        return _currentPipeline;
    }

    /// <summary>Shared with the pipeline: what is written here holds from the next frame on.</summary>
    public sealed class RenderPipelineSettings
    {
        public ShadowSize ShadowMapSize = ShadowSize._1536;

        /// <summary>In world units.</summary>
        public float ShadowDistance = 150;

        /// <summary>Dynamic resolution scaling drives <see cref="ResolutionScale"/>.</summary>
        public bool EnableDrs;

        /// <summary>Draws what is marked with <see cref="GGXDepthPrePass"/> first; the game's own content marks nothing.</summary>
        public bool EnablePrePass;

        /// <summary>For renderers that batch; this one has no use for it, nor for the next.</summary>
        public bool EnableSrpBatching;

        public bool EnableDynamicBatching;

        /// <summary>Fraction of the screen's resolution to draw at.</summary>
        public float ResolutionScale = 1;

        /// <summary>As far as dynamic resolution scaling raises <see cref="ResolutionScale"/>.</summary>
        public float HighestResolution = 1;

        public SortingCriteria OpaqueSorting = SortingCriteria.CommonOpaque;

        public SortingCriteria TransparentSorting = SortingCriteria.CommonTransparent;

        /// <summary>Seconds between two measurements.</summary>
        public float DrsInterval = 0.2f;

        /// <summary>Frames per second below which the resolution falls.</summary>
        public float DrsMin = 24;

        /// <summary>Frames per second above which the resolution rises.</summary>
        public float DrsMax = 29;

        public float DrsStep = 0.05f;

        public float DrsLimit = 0.3f;

        public string? DefaultShader;

        public Material? DefaultUiMaterial;

        public Material? DefaultMaterial;

        public Material? DefaultParticleMaterial;

        public Material? Default2DMaterial;

        /// <summary>Stretches the scaled picture over the camera's target.</summary>
        public Material? BlitCopyMaterial;

        public ProfilingOptions ProfilingOptions;

        public DebugRenderMode DebugRenderMode;

        public Material? OverdrawOpaqueMaterial;

        public Material? OverdrawTransparentMaterial;

        public Material? SimpleOpaqueMaterial;

        public Material? SimpleTransparentMaterial;

        /// <summary>Keeps further shaders and materials loaded.</summary>
        public ShaderRefs? ShaderRefs;

        public GGXCustomRenderPass?[]? CustomRenderPasses;
    }
}

/// <summary>What draws are sorted by; earlier bits weigh more.</summary>
[Flags]
public enum SortingCriteria
{
    None = 0,
    SortingLayer = 1,
    RenderQueue = 2,
    BackToFront = 4,
    QuantizedFrontToBack = 8,
    OptimizeStateChanges = 16,
    CanvasOrder = 32,
    RendererPriority = 64,
    CommonOpaque = SortingLayer | RenderQueue | QuantizedFrontToBack | OptimizeStateChanges | CanvasOrder,
    CommonTransparent = SortingLayer | RenderQueue | BackToFront | OptimizeStateChanges,
}
