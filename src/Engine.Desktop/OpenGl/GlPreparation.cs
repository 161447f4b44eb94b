using System.Diagnostics;
using System.Numerics;

namespace Engine.Desktop;

/// <summary>
/// Brings what a new renderer or graphic will need onto the card before anybody sees it, so that nothing is uploaded or compiled in the
/// middle of a fight: a renderer's meshes and textures at once, the pictures of screens a few in each frame. Versions of shaders take
/// longest: most are built while the game loads or the player chooses, and one in each frame of a fight.
/// </summary>
/// <param name="drawUnseen">Drivers finish a program when it first draws.</param>
internal sealed class GlPreparation(GlStore store, GlShaders shaders, Action<ShaderPass, int, Material, Mesh> drawUnseen)
{
    /// <summary>Milliseconds of a frame. A screen brings dozens of pictures, most of them on pages that nobody has opened yet.</summary>
    private const double TimeForGraphics = 3;

    /// <summary>Milliseconds of a frame in which nobody fights.</summary>
    private const double TimeForShaders = 60;

    private readonly Queue<Graphic> _graphics = [];
    private readonly HashSet<(ShaderPass Pass, int Version)> _known = [];

    /// <summary>What a scene will surely draw with, on a mesh of its own.</summary>
    private readonly Queue<(ShaderPass Pass, int Version, Material Material, Mesh? Mesh)> _likely = [];

    /// <summary>What needs several things to come together, such as a lamp's light on something that dissolves.</summary>
    private readonly Queue<(ShaderPass Pass, int Version)> _rare = [];

    /// <summary>After a frame was drawn: it has set the keywords that hold for the whole scene.</summary>
    public void Update(GraphicsChoices choices)
    {
        var (created, graphics) = (choices.NewRenderers, choices.NewGraphics);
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
        if (choices.IsSteady) BuildOne();
        else BuildMany();
        choices.IsPreparing = _likely.Count > 0;
    }

    private void BuildOne()
    {
        while (_likely.TryDequeue(out var next))
        {
            if (shaders.TryBuild(next.Pass, next.Version)) return;
        }

        while (_rare.TryDequeue(out var next) && !shaders.TryBuild(next.Pass, next.Version))
        {
        }
    }

    private void BuildMany()
    {
        var started = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(started).TotalMilliseconds < TimeForShaders)
        {
            if (_likely.TryDequeue(out var next))
            {
                if (next.Mesh is null || GlShaders.IsDepthOnly(next.Pass)) shaders.TryBuild(next.Pass, next.Version);
                else drawUnseen(next.Pass, next.Version, next.Material, next.Mesh);
            }
            else if (_rare.TryDequeue(out var rare))
            {
                shaders.TryBuild(rare.Pass, rare.Version);
            }
            else
            {
                return;
            }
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
            if (material is not null) Prepare(material, shape, mesh);
        }

        if (renderer.LaterMaterial is { } later) Prepare(later, shape, mesh);
    }

    private void Prepare(Graphic graphic)
    {
        if (graphic is Image { Sprite.Texture: { } picture and not RenderTexture } && !InterfaceAtlas.Takes(picture)) store.Get(picture);
        var material = graphic is IMaterialModifier modifier ? modifier.GetMaterial(graphic.Material) : graphic.Material;
        if (material is not null) Prepare(material, GlShaders.Shape.Stiff, null);
    }

    private void Prepare(Material material, GlShaders.Shape shape, Mesh? mesh)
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
            {
                if (BitOperations.PopCount((uint)chosen) < 2) _likely.Enqueue((pass, steady | chosen, material, mesh));
                else _rare.Enqueue((pass, steady | chosen));
            }
        }
    }
}
