using System.Diagnostics;

namespace Engine.Desktop;

/// <summary>
/// Brings what a new renderer or graphic will need onto the card before anybody sees it, so that nothing is uploaded or compiled in the
/// middle of a fight: a renderer's meshes and textures at once, the pictures of screens a few in each frame, the versions of shaders one.
/// </summary>
internal sealed class GlPreparation(GlStore store, GlShaders shaders)
{
    /// <summary>Milliseconds of a frame. A screen brings dozens of pictures, most of them on pages that nobody has opened yet.</summary>
    private const double TimeForGraphics = 3;

    private readonly Queue<Graphic> _graphics = [];
    private readonly HashSet<(ShaderPass Pass, int Version)> _known = [];
    private readonly Queue<(ShaderPass Pass, int Version)> _waiting = [];

    /// <summary>After a frame was drawn: it has set the keywords that hold for the whole scene.</summary>
    public void Update(List<Renderer> created, List<Graphic> graphics)
    {
        foreach (var renderer in created)
        {
            if (!renderer.IsDestroyed) Prepare(renderer);
        }

        // What is to be seen now was drawn before, and is there.
        foreach (var graphic in graphics) _graphics.Enqueue(graphic);
        var started = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(started).TotalMilliseconds < TimeForGraphics && _graphics.TryDequeue(out var graphic))
        {
            if (!graphic.IsDestroyed) Prepare(graphic);
        }

        created.Clear();
        graphics.Clear();
        while (_waiting.TryDequeue(out var next) && !shaders.TryBuild(next.Pass, next.Version))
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
            // Every choice among the changing bits, from all of them down to none.
            for (var chosen = changing; _known.Add((pass, steady | chosen)); chosen = (chosen - 1) & changing)
                _waiting.Enqueue((pass, steady | chosen));
        }
    }
}
