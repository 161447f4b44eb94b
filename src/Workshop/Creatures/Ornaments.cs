/*
 * Lays horns, claws, eyes, teeth and mouth linings onto the body, then hands the rows to Scutes
 * and the webs to Membranes. Geometry goes through two shared pens whose bones stay set until
 * something changes them, so each method here picks its bones before it adds corners. Places given
 * in the head's space pass through Skull first, and teeth and linings find the skin by marching a
 * ray at the body. A higher detail number means a coarser mesh.
 */
namespace Workshop;

/// <summary>Everything hard or thin that is laid onto the finished skin: horns, claws, eyes, teeth, scutes and membranes.</summary>
internal sealed class Ornaments(Anatomy anatomy, MeshPen pen, MeshPen glass, int detail)
{
    private readonly CreaturePlan _plan = anatomy.Plan;
    private readonly Skull _skull = anatomy.Skull;
    private readonly Solid _body = anatomy.Body;

    public void Add()
    {
        foreach (var horn in _plan.Horns) AddHorn(horn);
        // Claws, teeth and mouth linings exist only at detail 0 and 1, while horns and eyes stay
        // at every level with fewer corners.
        if (detail < 2)
        {
            foreach (var claw in anatomy.Claws) AddClaw(claw);
        }

        AddEye(1);
        AddEye(-1);
        if (detail < 2)
        {
            AddTeeth();
            LineMouth(anatomy.JawBone, 1);
            LineMouth(anatomy.HeadBone, -1);
        }

        foreach (var row in _plan.Scutes) new Scutes(anatomy, pen, glass, detail).Add(row);
        new Membranes(anatomy, pen, detail).Add();
    }

    /// <summary>
    /// Returns rings + 1 paints, because Spike builds one ring of corners for each paint. With 3
    /// rings the mixing shares are 0, 0.53, 1.07 and 1.6, so the full tip share is passed well
    /// before the last ring.
    /// </summary>
    private static Paint[] Shades(Paint root, Paint tip, int rings) =>
        [.. Enumerable.Range(0, rings + 1).Select(ring => Paint.Mix(root, tip, ring * 1.6f / rings))];

    private void AddHorn(HornPlan horn)
    {
        var at = horn.OnHead ? _skull.ToBody(horn.At) : horn.At;
        var toward = horn.OnHead ? _skull.DirectionToBody(horn.Toward) : horn.Toward;
        var sides = detail == 0 ? 6 : detail == 1 ? 4 : 3;
        var paints = Shades(Paint.Mix(_plan.Hide.Horn, _plan.Hide.Back, 0.7f), _plan.Hide.Horn, detail == 0 && horn.Length > 0.6f ? 6 : 3);
        (pen.Bones, pen.Weights) = horn.OnHead ? ((uint)anatomy.HeadBone, MeshPen.FullWeight) : anatomy.Influence(at);
        (glass.Bones, glass.Weights) = (pen.Bones, pen.Weights);
        // A horn on the midline (x = 0) runs only for side 1; with any other x the loop goes on to
        // side -1 and adds the mirror image.
        for (var side = 1; side >= (horn.At.X == 0 ? 1 : -1); side -= 2)
        {
            var mirror = new Vector3(side, 1, 1);
            // The mirrored place lies over other bones, so a body horn looks up its influence for
            // each side, while head horns keep the head bone set above.
            if (!horn.OnHead) (pen.Bones, pen.Weights) = anatomy.Influence(at * mirror);
            if (horn.Glass) Spikes.Crystal(pen, glass, at * mirror, toward * mirror, horn.Length, horn.Girth, _plan.Hide.Horn);
            else pen.Spike(at * mirror, toward * mirror, horn.Length, horn.Girth, horn.Bend, sides, paints);
        }
    }

    private void AddClaw(Claw claw)
    {
        var paints = Shades(0x2C2620, _plan.Hide.Horn, detail == 0 ? (claw.Length > 0.5f ? 5 : 2) : 1);
        for (var side = 1; side >= -1; side -= 2)
        {
            pen.On(side > 0 ? claw.LeftBone : claw.RightBone);
            var along = new Vector3(claw.Along.X * side, claw.Along.Y + 0.1f, claw.Along.Z);
            pen.Spike(claw.At * new Vector3(side, 1, 1), along, claw.Length, claw.Girth, 0.75f, detail == 0 ? 4 : 3, paints);
        }
    }

    /// <summary>A dark slit in a bright iris that glows a little, so that it carries over distance.</summary>
    private void AddEye(int side)
    {
        pen.On(anatomy.HeadBone);
        var at = _skull.ToBody(anatomy.Eye * new Vector3(side, 1, 1));
        var look = Vector3.Normalize(new Vector3(side, 0.12f, 0.35f));
        // Removing the part of the y axis that lies along the look leaves a vector square to it.
        // The frame is built from each eye's own look instead of being mirrored, so one triangle
        // order faces outwards on both sides.
        var tall = Vector3.Normalize(Vector3.UnitY - (look * look.Y));
        var wide = Vector3.Cross(tall, look);
        var (radius, around) = (_plan.Head.EyeSize, detail == 0 ? 10 : 6);
        pen.With(0x050505, 1);
        var first = pen.Add(at + (look * radius), look);
        (float, Paint, float, float)[] zones = [(0.30f, 0x0A0805, 0, 0.32f), (0.55f, _plan.Hide.Eye, 0.35f, 1), (1.35f, 0x2A1A10, 0, 1)];
        // Each zone adds one ring of corners at its polar angle, in radians away from the look:
        // pupil edge, iris, then the dark surround.
        foreach (var (polar, paint, glow, slit) in zones)
        {
            pen.With(paint, 1, glow);
            for (var corner = 0; corner < around; corner++)
            {
                var (sine, cosine) = MathF.SinCos(corner * MathF.Tau / around);
                // A slit below 1 narrows the ring sideways but not in height: with 0.32 the corner
                // at sine 0 keeps 32% of its width, and the one at sine 1 its full height.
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
                // The centre is corner 0 and the rings follow it, so with 10 around, ring 1 and
                // corner 9 give a = first + 20 and b = first + 11, which closes the ring.
                var (a, b) = (first + 1 + (ring * around) + corner, first + 1 + (ring * around) + next);
                pen.Triangle(a, a + around, b + around);
                pen.Triangle(a, b + around, b);
            }
        }
    }

    /// <summary>A tongue on the jaw, or a palate under the skull: the cut between them has too few corners to paint.</summary>
    private void LineMouth(int bone, int up)
    {
        const int stations = 5;
        var (head, first) = (_plan.Head, pen.Vertices.Count);
        pen.On(bone).Surface = Surface.Of(0, 0.5f, 0, 0.2f);
        for (var station = 0; station < stations; station++)
        {
            var z = head.Length * Solids.Mix(head.MouthCorner, 0.98f, station / (stations - 1f));
            var y = _skull.MouthLine(z) + (up * head.Length * 0.012f);
            // The lining reaches 80% of the way from the middle to the skin at this height; a hit
            // beyond the middle counts as no width.
            var wide = MathF.Max(0, _body.March(_skull.ToBody(head.Width, y, z), -Vector3.UnitX).X) * 0.8f;
            for (var side = -1; side <= 1; side++)
            {
                pen.Color = new Paint(side == 0 && up > 0 ? 0x984448u : 0x4C161Cu).ToVertex();
                var at = _skull.ToBody(wide * side, y + (side == 0 ? up * wide * 0.25f : 0), z);
                pen.Add(at, _skull.DirectionToBody(new Vector3(side * 0.5f, up, 0)));
            }
        }

        for (var corner = first; corner < first + ((stations - 1) * 3); corner++)
        {
            // Stations hold three corners each, and the third has no neighbour at corner + 1 in
            // its own row, so it starts no quad.
            if ((corner - first) % 3 == 2) continue;
            // Swapping a and b turns the faces over: the tongue's look up, the palate's down.
            var (a, b) = up > 0 ? (corner, corner + 1) : (corner + 1, corner);
            pen.Triangle(a, a + 3, b + 3);
            pen.Triangle(a, b + 3, b);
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
                // The half step sets lower teeth between upper ones: with 10 teeth the shares run
                // 0.05 upper, 0.10 lower, 0.15 upper.
                var share = (tooth + (0.5f * lower) + 0.5f) / head.Teeth;
                var z = head.Length * (head.MouthCorner + 0.10f + ((0.885f - head.MouthCorner) * share));
                var (y, up) = (_skull.MouthLine(z), (lower * 2) - 1);
                var size = head.ToothLength * (0.55f + (0.45f * MathF.Sin((share * 7.3f) + (tooth * 2.1f)))) * (0.8f + (0.35f * share));
                // The ray starts outside the left cheek, slightly above the slit for upper teeth
                // and below it for lower ones, so that it meets the lip the tooth belongs to.
                var skin = _body.March(_skull.ToBody(head.Width, y - (up * 0.01f), z), -Vector3.UnitX);
                // A hit past the middle means there is no left lip at this height, so the tooth is
                // left out on both sides.
                if (skin.X < 0) continue;
                for (var side = 1; side >= -1; side -= 2)
                {
                    pen.On(lower == 1 ? anatomy.JawBone : anatomy.HeadBone);
                    // The foot is drawn in from the skin by 16% of the tooth's size above and 28%
                    // below, which puts the lower row behind the upper.
                    var foot = _skull.ToBody((skin.X - (size * (0.16f + (0.12f * lower)))) * side, y, z);
                    var along = _skull.DirectionToBody(new Vector3(0.12f * side, up, 0));
                    pen.Spike(foot, along, size, size * 0.24f, 0, 3, [0xE9E0C2, 0xFFFBEA]);
                }
            }
        }
    }
}
