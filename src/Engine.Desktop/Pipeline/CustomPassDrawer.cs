using System.Runtime.CompilerServices;

namespace Engine.Desktop;

/// <summary>Draws authored passes. Their drawing settings are built when a pass first runs.</summary>
internal sealed class CustomPassDrawer
{
    private readonly ConditionalWeakTable<GGXCustomRenderPass, DrawingSettings> _settings = [];

    public void Execute(GGXCustomRenderPass pass, GGXRenderContext context)
    {
        // Before the first camera of the first frame there is nothing to draw yet.
        if (context.Camera is null) return;
        if (!_settings.TryGetValue(pass, out var settings))
        {
            int[] ids = pass.ShaderPassNames is { } names ? [.. names.Select(NameId.Of)] : [ShaderPassNames.Unlit];
            _settings.Add(pass, settings = new DrawingSettings { PassIds = ids });
        }

        context.PushSample(pass.Name);
        (settings.Sorting, settings.OverrideMaterial) = (pass.SortingCriteria, pass.OverrideMaterial);
        settings.OverridePassIndex = pass.OverridePassIndex;
        context.Filtering.SetRange(pass.QueueRange);
        context.Filtering.LayerMask = context.Camera.CullingMask & pass.LayerMask;
        context.DrawRenderers(settings);
        context.PopSample();
    }
}
