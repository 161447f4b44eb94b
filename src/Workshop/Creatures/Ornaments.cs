using System.Numerics;

namespace Workshop;

/// <summary>Horns, claws, eyes, teeth, scutes and sail: everything hard or thin that is laid onto the finished skin.</summary>
internal sealed class Ornaments(Anatomy anatomy, MeshPen pen, int detail)
{
    private readonly CreaturePlan _plan = anatomy.Plan;
    private readonly Skull _skull = anatomy.Skull;
    private readonly Solid _body = anatomy.Body;

    public void Add()
    {
        foreach (var horn in _plan.Horns) AddHorn(horn);
        if (detail < 2)
        {
            foreach (var claw in anatomy.Claws) AddClaw(claw);
        }

        AddEye(1);
        AddEye(-1);
        if (detail < 2) AddTeeth();
        foreach (var row in _plan.Scutes) AddScutes(row);
        if (_plan.Sail is not { } sail) return;
        AddSail(sail, 1);
        AddSail(sail, -1);
    }

    private void AddHorn(HornPlan horn)
    {
        var at = horn.OnHead ? _skull.ToBody(horn.At) : horn.At;
        var toward = horn.OnHead ? _skull.DirectionToBody(horn.Toward) : horn.Toward;
        var (sides, rings) = (detail == 0 ? 6 : detail == 1 ? 4 : 3, detail == 0 ? 6 : 3);
        for (var side = 1; side >= -1; side -= 2)
        {
            if (horn.OnHead) pen.On(anatomy.HeadBone);
            else (pen.Bones, pen.Weights) = anatomy.Influence(at);
            var mirror = new Vector3(side, 1, 1);
            AddSpike(at * mirror, toward * mirror, horn.Length, horn.Girth, horn.Bend, sides, rings, Paint.Mix(_plan.Hide.Horn, _plan.Hide.Back, 0.55f), _plan.Hide.Horn);
            if (horn.At.X == 0) break;
        }
    }

    private void AddClaw(Claw claw)
    {
        for (var side = 1; side >= -1; side -= 2)
        {
            pen.On(side > 0 ? claw.LeftBone : claw.RightBone);
            var along = new Vector3(claw.Along.X * side, claw.Along.Y + 0.1f, claw.Along.Z);
            AddSpike(claw.At * new Vector3(side, 1, 1), along, claw.Length, claw.Girth, 0.75f, detail == 0 ? 4 : 3, detail == 0 ? 3 : 1, 0x2C2620, 0x6A5E4C);
        }
    }

    /// <summary>A cone that bends down, coloured from root to tip.</summary>
    private void AddSpike(Vector3 at, Vector3 along, float length, float girth, float bend, int sides, int rings, Paint root, Paint tip)
    {
        along = Vector3.Normalize(along);
        var up = MathF.Abs(along.Y) > 0.95f ? -Vector3.UnitZ : Vector3.Normalize(Vector3.UnitY - (along * along.Y));
        var point = at - (along * girth * 0.4f);
        Span<Vector3> path = stackalloc Vector3[rings + 1];
        Span<float> radius = stackalloc float[rings + 1];
        for (var ring = 0; ring <= rings; ring++)
        {
            var share = ring / (float)rings;
            path[ring] = point;
            radius[ring] = (girth * (1 - MathF.Pow(share, 1.35f))) + 0.002f;
            point += Vector3.Normalize(along - (up * bend * share * 1.6f)) * (length + (girth * 0.4f)) / rings;
        }

        var first = pen.Vertices.Count;
        pen.Surface = Surface.Of(0, 0.55f);
        pen.Tube(path, radius, sides);
        for (var index = first; index < pen.Vertices.Count; index++)
        {
            var share = (index - first) / sides / (float)rings;
            pen.Vertices[index] = pen.Vertices[index] with { Color = Paint.Mix(root, tip, share).ToVertex() };
        }
    }

    /// <summary>A dark slit in a bright iris that glows a little, so that it carries over distance.</summary>
    private void AddEye(int side)
    {
        pen.On(anatomy.HeadBone);
        var at = _skull.ToBody(anatomy.Eye * new Vector3(side, 1, 1));
        var look = Vector3.Normalize(new Vector3(side, 0.12f, 0.35f));
        var tall = Vector3.Normalize(Vector3.UnitY - (look * look.Y));
        var wide = Vector3.Cross(tall, look);
        var (radius, around) = (_plan.Head.EyeSize, detail == 0 ? 10 : 6);
        pen.With(0x050505, 1);
        var first = pen.Add(at + (look * radius), look);
        foreach (var (polar, paint, glow, slit) in new (float, Paint, float, float)[] { (0.30f, 0x0A0805, 0, 0.32f), (0.55f, _plan.Hide.Eye, 0.35f, 1), (1.35f, 0x2A1A10, 0, 1) })
        {
            pen.With(paint, 1, glow);
            for (var corner = 0; corner < around; corner++)
            {
                var (sine, cosine) = MathF.SinCos(corner * MathF.Tau / around);
                var outward = (wide * cosine * (slit + ((1 - slit) * MathF.Abs(sine)))) + (tall * sine);
                var direction = (look * MathF.Cos(polar)) + (outward * MathF.Sin(polar));
                pen.Add(at + (direction * radius), direction);
            }
        }

        for (var corner = 0; corner < around; corner++)
        {
            var next = (corner + 1) % around;
            pen.Triangle(first, first + 1 + corner, first + 1 + next);
            for (var ring = 0; ring < 2; ring++)
            {
                var (a, b) = (first + 1 + (ring * around) + corner, first + 1 + (ring * around) + next);
                pen.Triangle(a, a + around, b + around);
                pen.Triangle(a, b + around, b);
            }
        }
    }

    /// <summary>Teeth stand on the mouth line, upper ones out, lower ones in between.</summary>
    private void AddTeeth()
    {
        var head = _plan.Head;
        for (var tooth = 0; tooth < head.Teeth; tooth += detail + 1)
        {
            for (var lower = 0; lower < 2; lower++)
            {
                var share = (tooth + (0.5f * lower) + 0.5f) / head.Teeth;
                var z = head.Length * (head.MouthCorner + 0.10f + ((0.885f - head.MouthCorner) * share));
                var (y, up) = (_skull.MouthLine(z), (lower * 2) - 1);
                var size = head.ToothLength * (0.55f + (0.45f * MathF.Sin((share * 7.3f) + (tooth * 2.1f)))) * (0.8f + (0.35f * share));
                var skin = _body.March(_skull.ToBody(head.Width, y - (up * 0.01f), z), -Vector3.UnitX);
                if (skin.X < 0) continue;
                for (var side = 1; side >= -1; side -= 2)
                {
                    pen.On(lower == 1 ? anatomy.JawBone : anatomy.HeadBone);
                    var foot = _skull.ToBody((skin.X - (size * (0.16f + (0.12f * lower)))) * side, y, z);
                    AddSpike(foot, _skull.DirectionToBody(new Vector3(0.12f * side, up, 0)), size, size * 0.24f, 0, 3, 1, 0xE9E0C2, 0xFFFBEA);
                }
            }
        }
    }

    private void AddScutes(ScutePlan row)
    {
        var count = detail == 0 ? row.Count : detail == 1 ? row.Count * 2 / 3 : row.Count / 3;
        var larger = detail == 0 ? 1 : detail == 1 ? 1.2f : 1.5f;
        for (var index = 0; index < count; index++)
        {
            var share = count == 1 ? 0.5f : index / (count - 1f);
            var rib = Solids.Mix(row.From, row.To, share);
            var size = (0.45f + (0.55f * MathF.Sin(share * MathF.PI))) * larger;
            // Leave room for the saddle.
            if (MathF.Abs(rib - _plan.Saddle.At) < 0.55f && row.Angle < 40) continue;
            HangOnSpine(rib);
            for (var side = 1; side >= -1; side -= 2)
            {
                AddScute(rib, row.Angle * side, row.Size * size, row.Height * size);
                if (row.Angle == 0) break;
            }
        }
    }

    /// <summary>A keeled plate: five corners, the crest towards the tail.</summary>
    private void AddScute(float rib, float angle, float size, float height)
    {
        // A row may run past the nape.
        rib = Math.Clamp(rib, 0.1f, anatomy.Trunk.Spans - 0.1f);
        var ring = anatomy.Trunk.At(rib);
        var back = Vector3.Normalize(anatomy.Trunk.At(rib - 0.1f).At - anatomy.Trunk.At(rib + 0.1f).At);
        var up = Vector3.Normalize(Vector3.Cross(back, Vector3.UnitX));
        if (up.Y < 0) up = -up;
        var (sine, cosine) = MathF.SinCos(angle * MathF.PI / 180);
        var outward = (up * cosine) + (Vector3.UnitX * sine);
        var foot = _body.March(ring.At + (outward * ((MathF.Max(ring.High, ring.Wide) * 1.6f) + 0.1f)), -outward);
        var normal = _body.Outward(foot, 0.02f);
        var side = Vector3.Normalize(Vector3.Cross(normal, back));
        back = Vector3.Cross(side, normal);
        foot -= normal * size * 0.12f;
        var crest = foot + (normal * (height + (size * 0.12f))) + (back * size * 0.45f);
        var (front, tail) = (foot - (back * size * 0.75f), foot + (back * size * 0.7f));
        var (left, right) = (foot + (side * size * 0.5f) + (back * size * 0.1f), foot - (side * size * 0.5f) + (back * size * 0.1f));
        pen.With(Paint.Mix(_plan.Hide.Back, _plan.Hide.Horn, 0.38f), 0.45f);
        Slope(front, left);
        Slope(front, right);
        Slope(left, tail);
        Slope(right, tail);

        void Slope(Vector3 from, Vector3 to) => pen.Quad(from, to, crest, crest, ((from + to) / 2) - foot + (normal * 0.1f));
    }

    private void AddSail(SailPlan sail, int face)
    {
        var (columns, rows) = ((sail.Spines - 1) * (detail == 0 ? 2 : 1), detail == 2 ? 2 : 4);
        var first = pen.Vertices.Count;
        for (var column = 0; column <= columns; column++)
        {
            var along = column / (float)columns;
            var rib = Solids.Mix(sail.From, sail.To, along);
            var isSpine = detail > 0 || column % 2 == 0;
            var ring = anatomy.Trunk.At(rib);
            var foot = ring.At + (Vector3.UnitY * ring.High * 0.8f);
            var lean = Vector3.Normalize(new Vector3(0, 1, 0.55f * (along - 0.42f)));
            var tall = sail.Height * MathF.Pow(MathF.Sin(MathF.PI * Math.Clamp(0.06f + (along * 0.90f), 0, 1)), 0.75f) * (isSpine ? 1 : 0.91f);
            HangOnSpine(rib);
            for (var row = 0; row <= rows; row++)
            {
                var rise = row / (float)rows;
                var fold = isSpine ? (0.035f * (1 - rise)) + 0.008f : 0.004f;
                var skin = Paint.Mix(_plan.Hide.Back, sail.Skin, MathF.Min(1, rise * 2.2f));
                pen.Color = Paint.Mix(skin, sail.Edge, (isSpine ? 0.35f : 0) + (MathF.Pow(rise, 5) * 0.75f)).ToVertex();
                pen.Surface = Surface.Of(0.5f, 0.3f, 0, 0.45f + (0.55f * rise));
                pen.Add(foot + (lean * tall * rise) + (Vector3.UnitX * fold * face), new Vector3(face, 0, isSpine ? 0 : 0.25f));
            }
        }

        for (var column = 0; column < columns; column++)
        {
            for (var row = 0; row < rows; row++)
            {
                var a = first + (column * (rows + 1)) + row;
                var b = a + rows + 1;
                if (face < 0) (a, b) = (b, a);
                pen.Triangle(a, a + 1, b + 1);
                pen.Triangle(a, b + 1, b);
            }
        }
    }

    private void HangOnSpine(float rib)
    {
        var share = anatomy.SpineShare(rib);
        (pen.Bones, pen.Weights) = (share.Bones, share.Weights);
    }
}
