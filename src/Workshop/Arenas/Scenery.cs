using Engine;

namespace Workshop;

/// <summary>Collects kinds of scenery and the places where their copies stand.</summary>
internal sealed class Scenery(Terrain terrain, Model model, bool isDoubled)
{
    private readonly Dictionary<string, List<MeshCopy>> _copies = [];

    /// <param name="name">Material and kind, such as "Stone.Wall".</param>
    /// <param name="range">How far away copies still show.</param>
    /// <param name="isFirm">It stops the camera as land does, where others dissolve before it.</param>
    public void AddKind(string name, MeshPen mesh, float range, bool isFirm = false)
    {
        model.Meshes.Add(name, mesh.ToMesh(name));
        model.Numbers.Add(name, new Vector4(range, isFirm ? 1 : 0, 0, 0));
        _copies.Add(name, []);
    }

    public void AddHull(string name, MeshPen mesh) => model.Meshes.Add(name, mesh.ToMesh(name));

    public int CountOf(string kind) => _copies[kind].Count;

    /// <summary>Turn is in radians.</summary>
    public void Place(string kind, Vector2 at, float sink, float size, float turn, float shade, float phase = 0)
    {
        var (sine, cosine) = MathF.SinCos(turn);
        _copies[kind].Add(new MeshCopy(terrain.OnGround(at, -sink), size, sine, cosine, shade, phase));
    }

    /// <summary>Places a thing where chance wants it, and its like on the other half of an even arena.</summary>
    public void Scatter(string kind, Vector2 at, float sink, float size, float turn, float shade, float phase = 0, float blocked = 0)
    {
        Place(kind, at, sink, size, turn, shade, phase);
        if (blocked > 0) terrain.Block(at, blocked);
        if (!isDoubled) return;
        Place(kind, -at, sink, size, turn + MathF.PI, shade, phase);
        if (blocked > 0) terrain.Block(-at, blocked);
    }

    public void Finish()
    {
        foreach (var (kind, copies) in _copies) model.Copies[kind] = [.. copies];
    }

    /// <summary>Grass takes its colour from the ground below: packed into one number, red first.</summary>
    public static void TintGrass(Model arena, Texture ground, ArenaPlan plan)
    {
        foreach (var (kind, copies) in arena.Copies.ToList())
        {
            if (!kind.StartsWith("Grass", StringComparison.Ordinal)) continue;
            arena.Copies[kind] = [.. copies.Select(copy => copy with { Shade = ColorBelow(copy.At) })];
        }

        float ColorBelow(Vector3 at)
        {
            var color = GroundPainter.ColorAt(ground, plan, at) * 255;
            return ((int)color.X * 65536) + ((int)color.Y * 256) + (int)color.Z;
        }
    }
}
