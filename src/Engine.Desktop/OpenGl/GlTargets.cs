using System.Runtime.CompilerServices;

namespace Engine.Desktop;

/// <summary>The targets of a device: the screen's picture, those behind cameras' textures, and a pool of those taken for a while.</summary>
internal sealed class GlTargets
{
    private readonly List<GlTarget> _idle = [];
    private readonly ConditionalWeakTable<RenderTexture, GlTarget> _cameras = [];

    public GlTarget Screen { get; private set; } = new(1, 1);

    public GlTarget Window { get; private set; } = new(1, 1);

    /// <summary>Follows the window's size. Idle targets go only with the old size: making one anew would stall a fight.</summary>
    public void BeginFrame(int width, int height)
    {
        if (Screen.Width == width && Screen.Height == height) return;
        Screen.Delete();
        Screen = new GlTarget(new TargetPlan("Screen", width, height, TargetFormat.Color, HasDepth: true));
        Window = new GlTarget(width, height);
        _idle.ForEach(static target => target.Delete());
        _idle.Clear();
    }

    public GlTarget Of(RenderTexture texture)
    {
        if (_cameras.TryGetValue(texture, out var target) && target.Width == texture.Width && target.Height == texture.Height) return target;
        target?.Delete();
        target = new GlTarget(new TargetPlan(texture.Name, texture.Width, texture.Height, TargetFormat.Color, HasDepth: true));
        _cameras.AddOrUpdate(texture, target);
        return target;
    }

    /// <summary>Null where no camera has drawn yet.</summary>
    public GlTarget? Find(RenderTexture texture) => _cameras.TryGetValue(texture, out var target) ? target : null;

    public GlTarget Take(in TargetPlan plan)
    {
        for (var index = _idle.Count - 1; index >= 0; index--)
        {
            var idle = _idle[index];
            if (idle.Plan != plan) continue;
            _idle.RemoveAt(index);
            return idle;
        }

        return new GlTarget(plan);
    }

    public void Return(GlTarget target) => _idle.Add(target);
}
