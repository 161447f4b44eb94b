namespace Workshop;

/// <summary>What the simulation knows of an animal: a few capsules in the shape of its flesh, and the places that count.</summary>
internal sealed class CreatureBody
{
    /// <summary>Horns above this length are no ornaments: who shoots at them means to hit.</summary>
    private const float LongHorn = 1.2f;

    private readonly Anatomy _anatomy;
    private readonly List<Capsule> _parts = [];

    public CreatureBody(CreaturePlan plan)
    {
        _anatomy = new Anatomy(plan);
        var trunk = _anatomy.Trunk;
        var walking = plan.Limbs.Where(limb => limb.Walks).ToArray();
        AddTrunk(plan.Hip, plan.Chest, plan.Trunk.Length - 1f);
        foreach (var limb in walking) AddLeg(limb, isOneOfTwo: walking.Length == 1);
        foreach (var limb in plan.Limbs.Where(limb => !limb.Walks)) AddArm(limb);
        foreach (var horn in plan.Horns.Where(horn => horn.Length > LongHorn)) AddHorn(horn);
        if (plan.Club > 0) AddClub(trunk.At(0).At, plan.Club);

        Sheets = [.. Thin(plan)];
        var saddle = trunk.At(plan.Saddle.At);
        var widest = Math.Max(plan.Trunk.Max(rib => rib.Wide), walking.Max(limb => limb.Knots.Max(knot => knot.X + knot.Across)));
        Radius = (widest * 0.75f) + (plan.Length * 0.05f);
        BackHeight = MathF.Max(saddle.At.Y + saddle.High, Radius * 2);
        Height = _parts.Max(part => MathF.Max(part.From.Y, part.To.Y) + part.Radius);
        Center = trunk.At(((float)plan.Hip + plan.Chest) / 2).At;
        Seats = new Harness(_anatomy, new MeshPen(), 2).Add();
        WeaponScale = plan.Saddle.Scale;
        Cell = _anatomy.OnBack(_anatomy.CellRib);
        CellSize = Math.Clamp(trunk.At(_anatomy.CellRib).Wide, 0.25f, 0.7f);
        AddCell(plan.Saddle.Scale);
    }

    private static Vector3 Mirror => new(-1, 1, 1);

    public IReadOnlyList<Capsule> Parts => _parts;

    /// <summary>What is too flat for a capsule: sail and neck shield.</summary>
    public IReadOnlyList<Sheet> Sheets { get; }

    /// <summary>Of the upright capsule that walks.</summary>
    public float Radius { get; }

    public float BackHeight { get; }

    public float Height { get; }

    public Vector3 Center { get; }

    /// <summary>Where weapons sit: one place, or two.</summary>
    public Vector3[] Seats { get; }

    public float WeaponScale { get; }

    /// <summary>The middle between a pair of weapons.</summary>
    public Vector3 PairSeat => Seats.Aggregate(Vector3.Add) / Seats.Length;

    /// <summary>From there to either of them.</summary>
    public float PairReach => Seats.Length > 1 ? MathF.Abs(Seats[0].X) : Radius * 0.5f;

    /// <summary>The cell that feeds the weapon, at the root of the tail: the weak spot.</summary>
    public Vector3 Cell { get; }

    public float CellSize { get; }

    /// <summary>From the root of the tail to the nose.</summary>
    private void AddTrunk(float hip, float chest, float nape)
    {
        var (trunk, skull) = (_anatomy.Trunk, _anatomy.Skull.Form);
        _parts.Add(Piece(trunk, hip * 0.15f, hip * 0.55f, true));
        _parts.Add(Piece(trunk, hip * 0.55f, hip - 0.2f, true));
        _parts.AddRange(Barrel(trunk, hip - 0.2f, chest + 0.3f));
        _parts.AddRange(Barrel(skull, 0.4f, skull.Spans));
        // Where the neck ends is a joint of its own: long necks need two rods.
        var isLong = Vector3.Distance(trunk.At(chest).At, trunk.At(nape).At) > trunk.At(chest).Wide * 4;
        if (isLong) _parts.Add(Piece(trunk, chest + 0.3f, (chest + nape) / 2, true));
        _parts.Add(Piece(trunk, isLong ? (chest + nape) / 2 : chest + 0.3f, nape, true));
    }

    /// <summary>Pillars are one piece, bent legs two; whoever stands on only two has them bent twice.</summary>
    private void AddLeg(LimbPlan limb, bool isOneOfTwo)
    {
        var isBent = Off(limb.Knots[2].At, limb.Knots[0].At, limb.Knots[5].At) > 0.3f;
        AddLimb(limb, isOneOfTwo ? [0, 2.1f, 4, 5] : isBent ? [0, 2.2f, 5] : [0.6f, 5]);
    }

    /// <summary>Only arms as heavy as legs count, and wings.</summary>
    private void AddArm(LimbPlan limb)
    {
        if (limb.Knots[3].Fore > 0.14f) AddLimb(limb, [0.4f, 1.8f, 3.2f, 5]);
    }

    private void AddLimb(LimbPlan limb, ReadOnlySpan<float> joints)
    {
        var loft = new Loft(
            [.. limb.Knots.Select(knot => new Loft.Ring(knot.At, Vector3.UnitX, Vector3.UnitZ, knot.Across, knot.Fore, knot.Fore))], 4);
        for (var joint = 1; joint < joints.Length; joint++) AddPair(Piece(loft, joints[joint - 1], joints[joint], false));
    }

    private void AddHorn(HornPlan horn)
    {
        var (root, way) = horn.OnHead
            ? (_anatomy.Skull.ToBody(horn.At), _anatomy.Skull.DirectionToBody(horn.Toward))
            : (horn.At, horn.Toward);
        var rod = new Capsule(root, root + (Vector3.Normalize(way) * horn.Length * 0.8f), horn.Girth * 0.6f);
        if (horn.At.X == 0) _parts.Add(rod);
        else AddPair(rod);
    }

    private void AddClub(Vector3 tip, float size)
    {
        var along = new Vector3(0, 0, size);
        _parts.Add(new Capsule(tip - along, tip + (along * 0.4f), size * 0.75f));
    }

    /// <summary>It stands out of the back: from the side, what glows has nothing but air behind it.</summary>
    private void AddCell(float size)
    {
        var (middle, along) = (Cell + new Vector3(0, 0.055f * size, 0), new Vector3(0, 0, 0.13f * size));
        _parts.Add(new Capsule(middle - along, middle + along, 0.13f * size));
    }

    private void AddPair(Capsule left) => _parts.AddRange([left, Mirrored(left)]);

    private static Capsule Mirrored(Capsule left) => new(left.From * Mirror, left.To * Mirror, left.Radius);

    private IEnumerable<Sheet> Thin(CreaturePlan plan)
    {
        if (plan.Sail is { } sail)
        {
            var (from, to) = (_anatomy.OnBack(sail.From + 0.6f), _anatomy.OnBack(sail.To - 0.6f));
            var tall = sail.Height * 0.84f;
            var size = new Vector3(0.14f, tall, Vector3.Distance(from, to));
            yield return new Sheet(((from + to) / 2) + new Vector3(0, tall / 2, 0), size, Pitch(to - from));
        }

        if (_anatomy.Skull.Frill is { } frill)
        {
            var (root, rim) = (frill.At(0.6f).At, frill.At(frill.Spans).At);
            // Upright, it leans back.
            var size = new Vector3(plan.Head.Frill * 1.75f, Vector3.Distance(root, rim), plan.Head.Frill * 0.13f);
            yield return new Sheet((root + rim) / 2, size, Pitch(rim - root) + 90);
        }
    }

    /// <summary>Degrees that tip a thing's front end down from the level to lie along a direction.</summary>
    private static float Pitch(Vector3 along) => -MathF.Atan2(along.Y, along.Z) * 180 / MathF.PI;

    private static float Off(Vector3 point, Vector3 from, Vector3 to)
    {
        var along = to - from;
        return (point - from - (along * Vector3.Dot(point - from, along) / along.LengthSquared())).Length() / along.Length() * 2;
    }

    /// <summary>Something thick. Where it is flat, it takes two rods, side by side.</summary>
    private static IEnumerable<Capsule> Barrel(Loft loft, float from, float to)
    {
        var middle = loft.At((from + to) / 2);
        if (middle.Wide < (middle.High + middle.Low) * 0.75f) return [Piece(loft, from, to, true)];
        var left = Piece(loft, from, to, false, 0.42f);
        return [left, Mirrored(left)];
    }

    /// <summary>A cross-section turned square to the loft: necks may rise, and legs stand out to the side.</summary>
    private static Loft.Ring Across(Loft loft, float station)
    {
        var at = loft.At(station);
        var along = Vector3.Normalize(loft.At(station + 0.1f).At - loft.At(station - 0.1f).At);
        var up = at.Up - (along * Vector3.Dot(at.Up, along));
        var (steep, thin) = (1 - up.Length(), MathF.Min(at.Wide, MathF.Min(at.High, at.Low)));
        up = steep < 0.7f ? Vector3.Normalize(up) : Vector3.Normalize(Vector3.Cross(along, at.Side));
        return at with
        {
            Up = up,
            Side = Vector3.Normalize(Vector3.Cross(up, along)),
            High = Solids.Mix(at.High, thin, steep),
            Low = Solids.Mix(at.Low, thin, steep),
        };
    }

    /// <param name="loft">What to cover.</param>
    /// <param name="from">Where the piece begins, counted in rings.</param>
    /// <param name="to">Where it ends.</param>
    /// <param name="staysInMiddle">It lies between left and right.</param>
    /// <param name="aside">How much of its left side it leaves out of the middle.</param>
    private static Capsule Piece(Loft loft, float from, float to, bool staysInMiddle, float aside = 0)
    {
        const int rings = 9, around = 12;
        var skin = new List<Vector3>(rings * around);
        for (var ring = 0; ring < rings; ring++)
        {
            var at = Across(loft, Solids.Mix(from, to, ring / (rings - 1f)));
            for (var side = 0; side < around; side++)
            {
                var (sine, cosine) = MathF.SinCos(side * MathF.Tau / around);
                skin.Add(at.At + (at.Side * at.Wide * (aside + ((1 - aside) * sine))) + (at.Up * cosine * (cosine > 0 ? at.High : at.Low)));
            }
        }

        // Round ends, or the capsule would not know where to stop.
        var (start, end) = (loft.At(from), loft.At(to));
        var along = Vector3.Normalize(end.At - start.At);
        (start, end) = (start with { At = start.At + (start.Side * start.Wide * aside) },
            end with { At = end.At + (end.Side * end.Wide * aside) });
        skin.AddRange(Enumerable.Repeat(start.At - (along * MathF.Min(start.Wide, start.High) * 0.6f), around));
        skin.AddRange(Enumerable.Repeat(end.At + (along * MathF.Min(end.Wide, end.High) * 0.6f), around));
        return CapsuleFit.Fit(skin, new Capsule(start.At, end.At, (start.Reach + end.Reach) / 2), staysInMiddle);
    }
}

/// <summary>A thin plate: its middle, its size, and how it is pitched in degrees.</summary>
internal readonly record struct Sheet(Vector3 At, Vector3 Size, float Pitch);
