namespace Workshop;

/// <summary>A boulder is a ball that lost a dozen arguments with a plane.</summary>
internal sealed class Boulders(Scenery scenery, Terrain terrain, ArenaPlan plan)
{
    private const int Kinds = 3;

    public void Add()
    {
        for (var kind = 0; kind < Kinds; kind++)
        {
            var name = $"Stone.Boulder{kind}";
            scenery.AddKind(name, Carve(kind), 150);
            for (var index = 0; scenery.CountOf(name) < plan.Boulders / Kinds && index < plan.Boulders * 6; index++)
                Scatter(name, kind, index);
        }
    }

    private void Scatter(string name, int kind, int index)
    {
        var round = new Vector2(Noise.Hash(index, kind, 11) - 0.5f, Noise.Hash(index, kind, 12) - 0.5f) * plan.Rim.Radius * 1.93f;
        var (at, size) = (terrain.Stretch(round), 0.35f + (2.1f * MathF.Pow(Noise.Hash(index, kind, 13), 3)));
        if (round.Length() > plan.Rim.Radius * 0.99f || terrain.IsKeptFree(at, size + 2)) return;
        // On a slope it would hang in the air.
        if (terrain.Steepness(at.X, at.Y, size) > size * 1.3f) return;
        // Large ones keep off the trodden ways.
        if (size > 0.8f && terrain.Worn(at.X, at.Y) > 0.2f) return;
        // Bots get caught in a gap that is nearly wide enough.
        if (size > 0.7f && terrain.Obstacles.Any(thing => Vector2.Distance(thing.At, at) < thing.Radius + size + 3.5f)) return;
        var shade = 0.85f + (0.3f * Noise.Hash(index, 5));
        scenery.Scatter(name, at, -size * 0.12f, size, index * 2.4f, shade, blocked: size > 0.7f ? size : 0);
    }

    private MeshPen Carve(int kind)
    {
        var cuts = Enumerable.Range(0, 11).Select(index => (
            Normal: Vector3.Normalize(new Vector3(
                Noise.Hash(index, kind, 1) - 0.5f, (Noise.Hash(index, kind, 2) - 0.42f) * 0.9f, Noise.Hash(index, kind, 3) - 0.5f)),
            Depth: 0.62f + (0.30f * Noise.Hash(index, kind, 4)))).ToArray();
        var tall = kind == 1 ? 0.62f : 1;
        return SceneryPen.Sculpt(Rock, new Vector3(-1.3f), new Vector3(1.3f), 0.07f, kind == 0 ? 150 : 110, Stone, 0.7f, 0.3f);

        float Rock(Vector3 point)
        {
            var round = point with { Y = point.Y / tall };
            var distance = round.Length() - 1.08f;
            foreach (var (normal, depth) in cuts) distance = Solids.Carve(distance, depth - Vector3.Dot(round, normal), 0.05f);
            return (distance + (0.03f * Noise.At(point * 5))) * 0.8f;
        }
    }

    /// <summary>Of the cliffs' colour, with what grows on top.</summary>
    private Paint Stone(Vector3 point, Vector3 normal) => Paint.Mix(
        Paint.Mix(plan.Paints.Cliff.Warm, plan.Paints.Cliff.Cool, 0.6f + (0.4f * Noise.At(point * 1.3f))),
        Paint.Mix(plan.Paints.Moss, plan.Paints.Dry, 0.6f), Solids.Step(0.6f, 0.9f, normal.Y) * plan.Paints.Cover);
}
