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

    /// <summary>The same for whoever stands in a cliff: he sees its ground go on, painted like the land around.</summary>
    private readonly Material _hollow = new("sky");

    public void Execute(GGXRenderContext context)
    {
        context.PushSample(nameof(GGXSkyBoxRenderPass));
        if (context.Camera.Clear == CameraClear.Sky && context.Runtime.Tracked<Atmosphere>() is [{ Sky: not null }, ..])
        {
            if (context.Camera.IsInLand && FindLand(context.CullingResults) is { } land)
            {
                _hollow.Properties.CopyFrom(land.Properties);
                context.Device.DrawScreen(_hollow);
                // Its textures may go with their scene.
                _hollow.Properties.Clear();
            }
            else
            {
                context.Device.DrawScreen(_sky);
            }
        }

        context.PopSample();
    }

    private static Material? FindLand(CullingResults results)
    {
        foreach (ref readonly var item in results.Items)
        {
            if (item.Renderer.IsLand) return item.Renderer.SharedMaterial;
        }

        return null;
    }
}

internal static class ShaderPassNames
{
    public static readonly int Unlit = NameId.Of("SRPDefaultUnlit");
    public static readonly int[] Scene = [NameId.Of("ForwardBase"), Unlit];
}
