namespace Engine.Desktop;

/// <summary>Draws solid things, nearest first.</summary>
public sealed class GGXOpaqueRenderPass(GGXRenderPipelineAsset.RenderPipelineSettings settings)
{
    private readonly DrawingSettings _drawingSettings = new() { PassIds = ShaderPassNames.Scene, Sorting = settings.OpaqueSorting };

    public void Execute(GGXRenderContext context)
    {
        context.PushSample(nameof(GGXOpaqueRenderPass));
        if (!context.Device.RemovesHiddenSurfaces) _drawingSettings.Sorting |= SortingCriteria.QuantizedFrontToBack;
        _drawingSettings.OverrideMaterial = context.Settings.DebugRenderMode switch
        {
            GGXRenderPipelineAsset.DebugRenderMode.SimpleShaders => context.Settings.SimpleOpaqueMaterial,
            GGXRenderPipelineAsset.DebugRenderMode.Overdraw => context.Settings.OverdrawOpaqueMaterial,
            _ => null,
        };
        context.Filtering.SetRange(QueueRange.Opaque);
        context.Filtering.LayerMask = context.Camera.CullingMask;
        context.DrawRenderers(_drawingSettings);
        context.PopSample();
    }
}

/// <summary>Draws what can be seen through, farthest first.</summary>
public sealed class GGXTransparentRenderPass(GGXRenderPipelineAsset.RenderPipelineSettings settings)
{
    private readonly DrawingSettings _drawingSettings = new() { PassIds = ShaderPassNames.Scene, Sorting = settings.TransparentSorting };

    public void Execute(GGXRenderContext context)
    {
        context.PushSample(nameof(GGXTransparentRenderPass));
        _drawingSettings.OverrideMaterial = context.Settings.DebugRenderMode switch
        {
            GGXRenderPipelineAsset.DebugRenderMode.Overdraw => context.Settings.OverdrawTransparentMaterial,
            GGXRenderPipelineAsset.DebugRenderMode.SimpleShaders => context.Settings.SimpleTransparentMaterial,
            _ => null,
        };
        context.Filtering.SetRange(QueueRange.Transparent);
        context.Filtering.LayerMask = context.Camera.CullingMask;
        context.DrawRenderers(_drawingSettings);
        context.PopSample();
    }
}

/// <summary>Fills what nothing covered with the sky, for cameras that want one.</summary>
public sealed class GGXSkyBoxRenderPass
{
    private readonly Material _sky = new("sky");

    public void Execute(GGXRenderContext context)
    {
        context.PushSample(nameof(GGXSkyBoxRenderPass));
        if (context.Camera.Clear == CameraClear.Sky && context.Runtime.Tracked<Atmosphere>() is [{ Sky: not null }, ..])
            context.Device.DrawScreen(_sky);
        context.PopSample();
    }
}

/// <summary>Shows decals while a level is authored. In the game they are part of the ground, so there is nothing to draw.</summary>
public sealed class GGXDecalsRenderPass
{
    public void Execute(GGXRenderContext context)
    {
    }
}

/// <summary>Would draw the ground's colours and normals ahead of everything else. <see cref="Setup"/> says whether it runs: never.</summary>
public sealed class GGXDeferredPrePass
{
    public bool Setup() => false;

    public void Execute(GGXRenderContext context, GGXCustomRenderPass? depthPrePass)
    {
    }

    public void FinishRendering()
    {
    }
}

internal static class ShaderPassNames
{
    public static readonly int Unlit = NameId.Of("SRPDefaultUnlit");
    public static readonly int[] Scene = [NameId.Of("ForwardBase"), Unlit];
}
