namespace Workshop;

/// <summary>The land of an arena as a distance function, and what scenery asks of it: heights, free places, how green it is.</summary>
internal sealed class Terrain
{
    private const float Bed = 2.7f;

    /// <summary>The deepest water: whoever wades through it is seen, down to the lowest creature.</summary>
    private const float Wading = 0.7f;

    /// <summary>Metres before the end of the land in which cliffs close the river's way out.</summary>
    private const float Closing = 15;

    /// <summary>Half the width in which the two halves of an even arena meet.</summary>
    private const float Seam = 8;

    private readonly ArenaPlan _plan;
    private readonly Relief _plain;
    private readonly Relief _river;
    private readonly Relief _heights;
    private readonly List<(Vector2 At, float Radius)> _obstacles = [];

    public Terrain(ArenaPlan plan)
    {
        _plan = plan;
        Ceiling = plan.Stacks.Select(stack => stack.Height + 3).Append(plan.Rim.Height * 1.6f).Max();
        SpotPlan[] starts = plan.Start is { } start ? [new(start.X, start.Z, 8), new(-start.X, -start.Z, 8)] : [];
        Plazas = [.. plan.Towers.Select(tower => new SpotPlan(tower.X, tower.Z, MathF.Min(tower.Radius - 2, 10.5f))), .. starts,
            .. plan.Plazas];
        if (plan.River is { } river)
        {
            var line = Smooth(river.Points);
            RiverLines = plan.Doubled ? [line, [.. line.Select(point => -point)]] : [line];
        }

        var wide = plan.Half + 8;
        _river = new Relief(wide, 1, FarFromRiver);
        _plain = new Relief(wide, 0.5f, LevelledPlain);
        _heights = new Relief(plan.Half, 0.5f, FindHeight);
        foreach (var tower in plan.Towers) _obstacles.Add((tower.At, 2.6f));
    }

    /// <summary>Nothing is higher.</summary>
    public float Ceiling { get; }

    public Vector2[][] RiverLines { get; } = [];

    /// <summary>What is paved: around towers and starts, and what the plan names.</summary>
    public SpotPlan[] Plazas { get; }

    public IReadOnlyList<(Vector2 At, float Radius)> Obstacles => _obstacles;

    public void Block(Vector2 at, float radius) => _obstacles.Add((at, radius));

    /// <summary>Where nothing may lie around that stops a walker: towers, starts, and what else the rules need.</summary>
    public bool IsKeptFree(Vector2 at, float margin)
    {
        foreach (var tower in _plan.Towers)
        {
            if (Vector2.Distance(tower.At, at) < MathF.Min(tower.Radius, 11) + margin) return true;
        }

        if (_plan.Start is { } start)
        {
            var nearest = MathF.Min(Vector2.Distance(start.At, at), Vector2.Distance(-start.At, at));
            if (nearest < start.Radius + margin) return true;
        }

        return _plan.Plazas.Any(plaza => Vector2.Distance(plaza.At, at) < plaza.Radius + margin)
            || _plan.Springs.Any(spring => Vector2.Distance(spring.At, at) < spring.Radius + margin)
            || _plan.Bushes.Any(bush => Vector2.Distance(bush.At, at) < bush.Radius + margin)
            || _plan.Barriers.Any(barrier => Vector2.Distance(new Vector2(barrier.X, barrier.Z), at) < 4 + margin);
    }

    /// <summary>From a circle to the arena's own outline.</summary>
    public Vector2 Stretch(Vector2 at) => at * new Vector2(_plan.Rim.Stretch, 1);

    public float Height(float x, float z) => _heights.At(x, z);

    public Vector3 OnGround(Vector2 at, float lift = 0) => new(at.X, Height(at.X, at.Y) + lift, at.Y);

    public float Steepness(float x, float z, float reach) =>
        MathF.Abs(Height(x + reach, z) - Height(x - reach, z)) + MathF.Abs(Height(x, z + reach) - Height(x, z - reach));

    /// <summary>How green a place is: away from paths, towers and steep ground.</summary>
    public float Meadow(float x, float z) => Even(x, z, GreenAt);

    /// <summary>1 on trodden paths, 0 away from them.</summary>
    public float Worn(float x, float z) => Even(x, z, WornAt);

    /// <summary>Negative below the ground. Both halves are the same where the plan says so.</summary>
    public float Solid(Vector3 point)
    {
        if (!_plan.Doubled) return SolidAt(point);
        var share = Solids.Step(-Seam, Seam, point.X);
        var near = share > 0 ? SolidAt(point) : 0;
        return share >= 1 ? near : Solids.Mix(SolidAt(new Vector3(-point.X, point.Y, -point.Z)), near, share);
    }

    /// <summary>One half's accidents, turned over to the other half; across the middle they flow into each other.</summary>
    private float Even(float x, float z, Func<float, float, float> accident)
    {
        if (!_plan.Doubled) return accident(x, z);
        var share = Solids.Step(-Seam, Seam, x);
        var near = share > 0 ? accident(x, z) : 0;
        return share >= 1 ? near : Solids.Mix(accident(-x, -z), near, share);
    }

    private float GreenAt(float x, float z)
    {
        var green = _plan.Paints.Cover + (0.7f * Noise.Layers(new Vector3(x * 0.11f, 2.2f, z * 0.11f), 4)) - (Worn(x, z) * 0.8f);
        foreach (var plaza in Plazas)
            green -= Solids.Step(plaza.Radius + 0.5f, plaza.Radius - 4, Vector2.Distance(plaza.At, new Vector2(x, z)));
        green -= Solids.Step(0.7f, 0.1f, Height(x, z) - _plan.Water);
        foreach (var spring in _plan.Springs)
            green -= Solids.Step(spring.Radius + 4, spring.Radius + 1, Vector2.Distance(spring.At, new Vector2(x, z))) * 1.4f;
        return Math.Clamp(green, 0, 1) * Solids.Step(1.9f, 0.8f, Steepness(x, z, 0.6f));
    }

    private float WornAt(float x, float z)
    {
        var point = new Vector2(
            x + (2.5f * Noise.At(new Vector3(x * 0.1f, 6, z * 0.1f))), z + (2.5f * Noise.At(new Vector3(x * 0.1f, 7, z * 0.1f))));
        var nearest = 99f;
        foreach (var path in _plan.Paths)
            nearest = MathF.Min(nearest, ToSegment(point, new Vector2(path.FromX, path.FromZ), new Vector2(path.ToX, path.ToZ)));
        return Solids.Step(3.8f, 0.8f, nearest);
    }

    private float SolidAt(Vector3 point)
    {
        var ground = (point.Y - _plain.At(point.X, point.Z)) * 0.85f;
        var rough = (1.5f * Noise.At(point * 0.16f)) + (0.6f * Noise.At(point * 0.45f));
        var beds = Beds(point);
        var distance = Solids.Blend(ground, Wall(point, rough, beds) * 0.8f, 1.6f);
        foreach (var stack in _plan.Stacks)
        {
            var away = Vector2.Distance(new Vector2(stack.X, stack.Z), new Vector2(point.X, point.Z));
            var side = away - stack.Radius + (beds * 0.75f) + (rough * 0.8f) - 0.5f;
            distance = Solids.Blend(distance, MathF.Max(side, point.Y - stack.Height + (rough * 0.6f)) * 0.8f, 1.1f);
        }

        return distance;
    }

    /// <summary>
    /// Cliffs all around. They open where the river runs, so that light and distance come in, and meet again behind it: nobody sees the end
    /// of the land.
    /// </summary>
    private float Wall(Vector3 point, float rough, float beds)
    {
        var rim = _plan.Rim;
        var long_ = point.X / rim.Stretch;
        var away = MathF.Sqrt((long_ * long_) + (point.Z * point.Z));
        var (north, east) = away > 0 ? (point.Z / away, long_ / away) : (0, 1);
        var edge = rim.Radius + (rim.Ragged * Noise.At(new Vector3(east * 2.2f, 5, north * 2.2f)));
        // Clefts part the wall into buttresses, and its top breaks off bed by bed.
        edge += 3 * Solids.Step(0.3f, 0, MathF.Abs(Noise.At(new Vector3(east * 6.5f, 1, north * 6.5f))));
        var steps = (rim.Height + (rim.Ragged * 1.3f * Noise.At(new Vector3(point.X * 0.045f, 8, point.Z * 0.045f)))) / (Bed * 1.5f);
        var top = MathF.Max(6.5f, (MathF.Floor(steps) + Solids.Step(0.7f, 1, steps - MathF.Floor(steps))) * Bed * 1.5f);
        var wall = MathF.Max(edge + beds + rough - away, point.Y - top - (rough * 0.5f));
        var outside = MathF.Max(MathF.Abs(point.X), MathF.Abs(point.Z)) - _plan.Half + Closing;
        var gap = 11 - (28 * Solids.Step(0, Closing * 0.6f, outside));
        return MathF.Max(wall, gap + (beds * 0.8f) + rough - _river.At(point.X, point.Z));
    }

    /// <summary>Layered rock: each bed stands out or back a little, with a lip at its top.</summary>
    private static float Beds(Vector3 point)
    {
        var layer = (point.Y / Bed) + (0.35f * Noise.At(new Vector3(point.X * 0.045f, 2, point.Z * 0.045f)));
        var bed = (int)MathF.Floor(layer);
        var part = layer - bed;
        var depth = Solids.Mix(Noise.Hash(bed, 3), Noise.Hash(bed + 1, 3), Solids.Step(0.80f, 1, part));
        return (depth * 1.9f) + (0.45f * Solids.Step(0.55f, 0.85f, part)) + (point.Y * 0.13f);
    }

    /// <summary>A pool can't lie on a slope.</summary>
    private float LevelledPlain(float x, float z)
    {
        var height = Even(x, z, Plain);
        foreach (var spring in _plan.Springs)
        {
            var share = Solids.Step(spring.Radius + 4, spring.Radius + 1.2f, Vector2.Distance(spring.At, new Vector2(x, z)));
            if (share > 0) height = Solids.Mix(height, MathF.Max(Even(spring.X, spring.Z, Plain), _plan.Water + 0.1f), share);
        }

        return height;
    }

    /// <summary>The walkable ground, before cliffs.</summary>
    private float Plain(float x, float z)
    {
        var height = (1.1f * Noise.At(new Vector3(x * 0.035f, 3.3f, z * 0.035f)))
            + (0.28f * Noise.At(new Vector3(x * 0.12f, 9.1f, z * 0.12f))) + 0.2f;
        foreach (var plateau in _plan.Plateaus)
        {
            var away = new Vector2(x, z) - plateau.At;
            var distance = away.Length() + (plateau.Ragged * Noise.At(new Vector3(x * 0.09f, 1.7f, z * 0.09f)));
            var ramp = plateau.RampLength > 0 && away != default
                ? Solids.Step(0.35f, 0.95f, Vector2.Dot(away / away.Length(), Vector2.Normalize(plateau.Ramp)))
                : 0;
            var outer = Solids.Mix(plateau.Outer, plateau.Outer + plateau.RampLength, ramp);
            height = Solids.Mix(
                height, plateau.Height, Solids.Step(outer, Solids.Mix(plateau.Inner, plateau.Inner * 0.8f, ramp), distance));
        }

        if (_plan.River is not { } river) return height;
        var toRiver = _river.At(x, z) + (1.2f * Noise.At(new Vector3(x * 0.15f, 4, z * 0.15f)));
        var bed = height - (river.Depth * Solids.Step(river.Width, river.Width / 3, toRiver));
        return MathF.Max(bed, MathF.Min(height, _plan.Water - Wading));
    }

    private float FindHeight(float x, float z)
    {
        var point = new Vector3(x, Ceiling, z);
        for (var step = 0; step < 80; step++)
        {
            var distance = Solid(point);
            if (distance < 0.02f) break;
            point.Y -= MathF.Max(distance * 0.8f, 0.02f);
        }

        return point.Y;
    }

    private float FarFromRiver(float x, float z)
    {
        var nearest = 1000f;
        foreach (var line in RiverLines)
        {
            for (var index = 0; index + 1 < line.Length; index++)
                nearest = MathF.Min(nearest, ToSegment(new Vector2(x, z), line[index], line[index + 1]));
        }

        return nearest;
    }

    private static float ToSegment(Vector2 point, Vector2 from, Vector2 to)
    {
        var along = to - from;
        return (point - from - (along * Math.Clamp(Vector2.Dot(point - from, along) / along.LengthSquared(), 0, 1))).Length();
    }

    private static Vector2[] Smooth(Vector2[] points)
    {
        const int parts = 6;
        var rings = points.Select(point => new Loft.Ring(new Vector3(point.X, 0, point.Y), Vector3.UnitX, Vector3.UnitY, 1, 1, 1))
            .ToArray();
        var loft = new Loft(rings, parts);
        return [.. Enumerable.Range(0, (loft.Spans * parts) + 1).Select(index => loft.At(index / (float)parts).At)
            .Select(at => new Vector2(at.X, at.Z))];
    }
}
