namespace Engine.Desktop;

/// <summary>
/// Brings what a new renderer or graphic will need onto the card before anybody sees it, so that nothing is uploaded or compiled in the
/// middle of a fight: its meshes and textures at once, the versions of its shaders one in each frame, and after them those of the
/// qualities that the process may change to.
/// </summary>
internal sealed class GlPreparation(GlStore store, GlShaders shaders)
{
    private readonly HashSet<(ShaderPass Pass, int Steady, int Changing)> _known = [];
    private readonly Queue<(ShaderPass Pass, int Version)> _waiting = [];
    private readonly Queue<(ShaderPass Pass, int Version)> _waitingForChange = [];
    private List<ShaderQuality> _qualities = [];

    /// <summary>After a frame was drawn: it has set the keywords that hold for the whole scene.</summary>
    public void Update(GraphicsChoices choices)
    {
        var (created, graphics) = (choices.NewRenderers, choices.NewGraphics);
        _qualities = choices.Qualities;
        foreach (var renderer in created)
        {
            if (!renderer.IsDestroyed) Prepare(renderer);
        }

        foreach (var graphic in graphics)
        {
            if (!graphic.IsDestroyed) Prepare(graphic);
        }

        created.Clear();
        graphics.Clear();
        while ((_waiting.TryDequeue(out var next) || _waitingForChange.TryDequeue(out next)) && !shaders.TryBuild(next.Pass, next.Version))
        {
        }
    }

    private void Prepare(Renderer renderer)
    {
        var (mesh, shape) = renderer switch
        {
            SkinnedMeshRenderer skinned => (skinned.Mesh, GlShaders.Shape.Skinned),
            MeshRenderer stiff => (stiff.Mesh, GlShaders.Shape.Stiff),
            ScatterRenderer scattered => (scattered.Mesh, GlShaders.Shape.Copies),
            _ => (null, GlShaders.Shape.Stiff),
        };
        if (mesh is not null) store.Get(mesh);
        foreach (var far in (renderer as MeshRenderer)?.FarMeshes ?? []) store.Get(far);
        foreach (var material in renderer.SharedMaterials)
        {
            if (material is not null) Prepare(material, shape);
        }

        if (renderer.LaterMaterial is { } later) Prepare(later, shape);
    }

    private void Prepare(Graphic graphic)
    {
        if (graphic is Image { Sprite.Texture: { } picture and not RenderTexture } && !InterfaceAtlas.Takes(picture)) store.Get(picture);
        var material = graphic is IMaterialModifier modifier ? modifier.GetMaterial(graphic.Material) : graphic.Material;
        if (material is not null) Prepare(material, GlShaders.Shape.Stiff);
    }

    private void Prepare(Material material, GlShaders.Shape shape)
    {
        foreach (ref readonly var value in material.Properties.Values)
        {
            if (value.Data is Texture texture and not RenderTexture) store.Get(texture);
        }

        foreach (var pass in ShaderCatalog.Find(material.Shader).Passes)
        {
            if (pass.IsOffByDefault) continue;
            var (steady, changing) = shaders.VersionsOf(pass, material, shape);
            Await(_waiting, pass, steady, changing);
            foreach (var quality in _qualities)
            {
                var (steadyThen, changingThen) = GlShaders.Translate(pass, steady, changing, quality);
                Await(_waitingForChange, pass, steadyThen, changingThen);
            }
        }
    }

    /// <summary>Every choice among the changing bits.</summary>
    private void Await(Queue<(ShaderPass Pass, int Version)> queue, ShaderPass pass, int steady, int changing)
    {
        if (!_known.Add((pass, steady, changing))) return;
        queue.Enqueue((pass, steady));
        for (var chosen = changing; chosen > 0; chosen = (chosen - 1) & changing) queue.Enqueue((pass, steady | chosen));
    }
}
