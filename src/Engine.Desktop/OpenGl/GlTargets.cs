namespace Engine.Desktop;

/// <summary>The targets of a device: the screen's picture, those behind cameras' textures, and a pool of those taken for a while.</summary>
internal sealed class GlTargets
{
    private readonly List<GlTarget> _idle = [];

    /// <summary>The window's own, while a picture is drawn that is larger.</summary>
    private (GlTarget Screen, GlTarget Window)? _laidAside;

    /// <summary>Each goes some time after the last reference to its texture: a lobby takes many photos.</summary>
    private readonly List<(WeakReference<RenderTexture> Texture, GlTarget Target)> _cameras = [];

    public GlTarget Screen { get; private set; } = new(1, 1);

    public GlTarget Window { get; private set; } = new(1, 1);

    /// <summary>Follows the window's size. Idle targets go only with the old size: making one anew would stall a fight.</summary>
    public void BeginFrame(int width, int height)
    {
        DeleteOrphans();
        if (Screen.Width == width && Screen.Height == height) return;
        Screen.Delete();
        Screen = new GlTarget(new TargetPlan("Screen", width, height, TargetFormat.Color, HasDepth: true));
        Window = new GlTarget(width, height);
        _idle.ForEach(static target => target.Delete());
        _idle.Clear();
    }

    /// <summary>Until <see cref="EndPicture"/> screen and window are those of a picture, and the real ones wait.</summary>
    public void BeginPicture(int width, int height)
    {
        _laidAside = (Screen, Window);
        Screen = new GlTarget(new TargetPlan("Screen", width, height, TargetFormat.Color, HasDepth: true));
        Window = new GlTarget(new TargetPlan("Picture", width, height, TargetFormat.Color));
    }

    public void EndPicture()
    {
        if (_laidAside is not { } own) return;
        if (Screen != own.Screen) Screen.Delete();
        if (Window != own.Window) Window.Delete();
        (Screen, Window) = own;
        _laidAside = null;
    }

    public GlTarget Of(RenderTexture texture)
    {
        var index = IndexOf(texture);
        if (index >= 0)
        {
            var known = _cameras[index].Target;
            if (known.Width == texture.Width && known.Height == texture.Height) return known;
            DeleteAt(index);
        }

        var target = new GlTarget(new TargetPlan(texture.Name, texture.Width, texture.Height, TargetFormat.Color, HasDepth: true));
        _cameras.Add((new WeakReference<RenderTexture>(texture), target));
        return target;
    }

    /// <summary>Null where no camera has drawn yet.</summary>
    public GlTarget? Find(RenderTexture texture) => IndexOf(texture) is >= 0 and var index ? _cameras[index].Target : null;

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

    private int IndexOf(RenderTexture texture)
    {
        for (var index = 0; index < _cameras.Count; index++)
        {
            if (_cameras[index].Texture.TryGetTarget(out var alive) && alive == texture) return index;
        }

        return -1;
    }

    private void DeleteOrphans()
    {
        for (var index = _cameras.Count - 1; index >= 0; index--)
        {
            if (!_cameras[index].Texture.TryGetTarget(out _)) DeleteAt(index);
        }
    }

    private void DeleteAt(int index)
    {
        _cameras[index].Target.Delete();
        _cameras.RemoveAt(index);
    }
}
