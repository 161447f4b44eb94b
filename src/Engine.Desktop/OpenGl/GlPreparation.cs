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
    private readonly HashSet<Rehearsal> _known = [];
    private readonly HashSet<Rehearsal> _knownAtOthers = [];

    /// <summary>What scenes behind a loading picture would have drawn with.</summary>
    private readonly HashSet<(ShaderPass Pass, int Version)> _needed = [];

    /// <summary>What a scene will surely draw with, on a mesh of its own.</summary>
    private readonly Queue<(Rehearsal Of, Material Material, Mesh? Mesh)> _likely = [];

    /// <summary>What is yet to be expected at the other qualities: they come with the player's catalog, after the first scenes.</summary>
    private readonly Queue<(Rehearsal Of, Material Material, Mesh? Mesh)> _notYetAtOthers = [];

    /// <summary>The same at the process's other qualities, so that a change is no standstill. Nobody waits for them.</summary>
    private readonly Queue<(Rehearsal Of, Material Material, Mesh? Mesh)> _atOtherQualities = [];

    /// <summary>What needs several things to come together, such as a lamp's light on something that dissolves.</summary>
    private readonly Queue<(ShaderPass Pass, int Version)> _rare = [];

    /// <param name="Pictures">Drivers finish a program anew for textures of another kind.</param>
    private readonly record struct Rehearsal(ShaderPass Pass, int Version, int Pictures = 0);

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
        while (choices.Qualities.Count > 0 && _notYetAtOthers.TryDequeue(out var usual))
            ExpectAtOthers(usual.Of, usual.Material, usual.Mesh);
        if (choices.IsSteady) BuildOne();
        else BuildMany(TimeForShaders * choices.DrawInterval);
        choices.IsPreparing = _likely.Count > 0;
        choices.IsBuilding = _likely.Count + _atOtherQualities.Count + _rare.Count > 0;
    }

    /// <summary>Whether a draw that nobody sees has to wait. What it lacks is built before what its scene is only likely to need.</summary>
    public bool Delays(ShaderPass pass, int version, Material material, Mesh mesh)
    {
        // The shadows of what never moves are drawn only once.
        if (GlShaders.IsDepthOnly(pass)) return false;
        if (_needed.Add((pass, version))) _likely.Enqueue((new Rehearsal(pass, version), material, mesh));
        return _likely.Count > 0;
    }

    private void BuildOne()
    {
        while (_likely.TryDequeue(out var next))
        {
            if (shaders.TryBuild(next.Of.Pass, next.Of.Version)) return;
        }

        while (_rare.TryDequeue(out var next) && !shaders.TryBuild(next.Pass, next.Version))
        {
        }
    }

    /// <param name="milliseconds">Where few frames are drawn, one has the time of those between.</param>
    private void BuildMany(double milliseconds)
    {
        var started = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(started).TotalMilliseconds < milliseconds)
        {
            if (_likely.TryDequeue(out var next) || _atOtherQualities.TryDequeue(out next))
            {
                var (pass, version, _) = next.Of;
                if (next.Mesh is null || GlShaders.IsDepthOnly(pass)) shaders.TryBuild(pass, version);
                else drawUnseen(pass, version, next.Material, next.Mesh);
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
        var pictures = 0;
        foreach (ref readonly var value in material.Properties.Values)
        {
            if (value.Data is not Texture texture || texture is RenderTexture) continue;
            store.Get(texture);
            pictures += HashCode.Combine(
                value.Id, texture.Repeats, texture.HasMipmaps, BitOperations.IsPow2(texture.Width), BitOperations.IsPow2(texture.Height));
        }

        foreach (var pass in ShaderCatalog.Find(material.Shader).Passes)
        {
            if (pass.IsOffByDefault) continue;
            var (steady, changing) = shaders.VersionsOf(pass, material, shape);
            // Every choice among the changing bits, from all of them down to none.
            for (var chosen = changing; _known.Add(new Rehearsal(pass, steady | chosen)); chosen = (chosen - 1) & changing)
            {
                if (shaders.IsUsual(pass, chosen)) Expect(new Rehearsal(pass, steady | chosen), material, mesh);
                else _rare.Enqueue((pass, steady | chosen));
            }

            var pictured = new Rehearsal(pass, steady, pictures);
            if (!GlShaders.IsDepthOnly(pass) && _known.Add(pictured)) Expect(pictured, material, mesh);
        }
    }

    private void Expect(Rehearsal usual, Material material, Mesh? mesh)
    {
        _likely.Enqueue((usual, material, mesh));
        _notYetAtOthers.Enqueue((usual, material, mesh));
    }

    private void ExpectAtOthers(Rehearsal usual, Material material, Mesh? mesh)
    {
        foreach (var version in shaders.AtEachQuality(usual.Pass, usual.Version))
        {
            var other = usual with { Version = version };
            if (_knownAtOthers.Add(other)) _atOtherQualities.Enqueue((other, material, mesh));
        }
    }
}
