/*
 * Spreads a row of ornaments along the trunk and, unless the row runs along the middle of the
 * back, mirrors it to the other side. Add picks a rib and size for each piece, skips places that
 * are taken, and asks FindSeat for a spot on the skin with its own axes. The form then decides the
 * builder: keels, shields and feathers are put together from Cap's flat faces, quills and crystals
 * come from Spikes. Bones are set once for each piece, before its sides are built.
 */
namespace Workshop;

/// <summary>What grows in rows along the trunk: keels, shields, feathers, quills and crystals.</summary>
internal sealed class Scutes(Anatomy anatomy, MeshPen pen, MeshPen glass, int detail)
{
    private readonly CreaturePlan _plan = anatomy.Plan;
    private readonly Solid _body = anatomy.Body;

    public void Add(ScutePlan row)
    {
        // Shields lie edge to edge, so none can be spared.
        var level = row.Form == ScuteForm.Shield ? 0 : detail;
        // Coarser levels drop pieces and enlarge the rest: a row of 10 becomes 6 at level 1, each
        // 1.22 times as large, and 3 at level 2. The division rounds down, so a row of 2 vanishes
        // at level 2.
        var (count, larger) = (row.Count * (3 - level) / 3, 1 + (level * 0.22f));
        var (root, tip) = (row.Root ?? _plan.Hide.Back, row.Tip ?? _plan.Hide.Horn);
        for (var index = 0; index < count; index++)
        {
            // A single piece sits in the middle of its range, which also avoids dividing by zero.
            var share = count == 1 ? 0.5f : index / (count - 1f);
            // A row may run past the nape.
            var rib = Math.Clamp(Solids.Mix(row.From, row.To, share), 0.1f, anatomy.Trunk.Spans - 0.1f);
            if (IsTaken(rib, row.Angle)) continue;
            // The value depends only on the index and the row's angle, so both sides get the same
            // variation.
            var chance = Noise.Hash(index, (int)row.Angle) - 0.5f;
            // Pieces swell from half size at the ends of the row to full size in its middle.
            var swell = (0.5f + (0.5f * MathF.Sin(share * MathF.PI))) * larger;
            var (size, height) = (row.Size * swell, row.Height * swell * (1 + (0.3f * chance)));
            pen.On(anatomy.SpineShare(rib)).With(root, 0.45f);
            glass.On(anatomy.SpineShare(rib));
            for (var side = 1; side >= (row.Angle == 0 ? 1 : -1); side -= 2)
            {
                var seat = FindSeat(rib, row.Angle * side);
                // The seat's side axis comes from a cross product and so does not mirror with the
                // body; multiplying by side makes the two leans mirror images.
                var lean = Vector3.Normalize(seat.Up + (seat.Back * row.Lean) + (seat.Side * chance * 0.4f * side));
                switch (row.Form)
                {
                    case ScuteForm.Keel:
                        AddKeel(seat, size, height, root, tip);
                        break;
                    case ScuteForm.Shield:
                        AddShield(seat, size, height, root, Paint.Mix(tip, root, 0.15f + (0.3f * chance)));
                        break;
                    case ScuteForm.Feather:
                        AddFeather(seat, lean, size, height, root, tip);
                        break;
                    case ScuteForm.Quill:
                        Paint[] bands = detail == 0 ? [tip, root, root, tip, tip] : [root, root, tip];
                        pen.Spike(seat.At, lean, height, size * 0.5f, 0.1f, 3, bands);
                        break;
                    default:
                        Spikes.Crystal(pen, glass, seat.At, lean, height, size * 0.5f, tip);
                        break;
                }
            }
        }
    }

    /// <summary>The saddle and the cell need room.</summary>
    private bool IsTaken(float rib, float angle) =>
        (MathF.Abs(rib - _plan.Saddle.At) < 0.5f && (_plan.Saddle.OnHips ? angle > 45 : angle < 115))
        || (MathF.Abs(rib - anatomy.CellRib) < 0.3f && angle < 12);

    /// <summary>
    /// Finds the skin at an angle in degrees from the middle of the back, positive to the left, by
    /// marching inwards from outside the trunk's ring.
    /// </summary>
    private Seat FindSeat(float rib, float angle)
    {
        var ring = anatomy.Trunk.At(rib);
        // Points towards lower ribs, which is tailwards. The samples 0.1 to either side are why
        // Add keeps ribs at least 0.1 away from both ends.
        var back = Vector3.Normalize(anatomy.Trunk.At(rib - 0.1f).At - anatomy.Trunk.At(rib + 0.1f).At);
        var (sine, cosine) = MathF.SinCos(angle * MathF.PI / 180);
        // At 0 degrees this is the trunk's own upward direction, square to its course, and at 90
        // degrees it is the left.
        var outward = (new Vector3(0, -back.Z, back.Y) * cosine) + (Vector3.UnitX * sine);
        var foot = _body.March(ring.At + (outward * ((MathF.Max(ring.High, ring.Wide) * 1.6f) + 0.1f)), -outward);
        var normal = _body.Outward(foot, 0.02f);
        var side = Vector3.Normalize(Vector3.Cross(normal, back));
        // The second cross product lays the back axis flat on the skin, so that up, back and side
        // stand square to each other.
        return new Seat(foot, normal, Vector3.Cross(side, normal), side);
    }

    /// <summary>Five corners, the crest towards the tail.</summary>
    private void AddKeel(Seat seat, float size, float height, Paint root, Paint tip)
    {
        // The foot is sunk by 12% of the size, so that the rim does not hover over curved skin.
        var foot = seat.At - (seat.Up * size * 0.12f);
        var (along, across) = (seat.Back * size * 0.72f, seat.Side * size * 0.42f);
        Cap([foot - along, foot + across, foot + along, foot - across], seat.At + (seat.Up * height) + (along * 0.65f), foot, root, tip);
    }

    /// <summary>A six-sided plate that hugs the body, with a dark steep rim and a boss in its middle.</summary>
    private void AddShield(Seat seat, float size, float height, Paint root, Paint tip)
    {
        var (rim, inner) = (new Vector3[6], new Vector3[6]);
        for (var corner = 0; corner < 6; corner++)
        {
            var (sine, cosine) = MathF.SinCos(corner * MathF.Tau / 6);
            var flat = seat.At + (((seat.Side * cosine) + (seat.Back * sine)) * size * 0.58f);
            // Each corner drops from the flat plate by its distance to the skin, at most 30% of
            // the size, and 0.01 more to bury the edge.
            rim[corner] = flat - (seat.Up * (MathF.Min(_body(flat), size * 0.3f) + 0.01f));
            inner[corner] = Vector3.Lerp(rim[corner], seat.At, 0.2f) + (seat.Up * height * 0.55f);
        }

        var middle = Paint.Mix(root, tip, 0.6f);
        // Only detail 0 raises an inner ring and closes the gap down to the rim with quads;
        // coarser plates run straight from rim to boss.
        Cap(detail == 0 ? inner : rim, seat.At + (seat.Up * height) + (seat.Back * size * 0.1f), seat.At - (seat.Up * size), middle, tip);
        if (detail > 0) return;
        pen.With(root, 0.3f);
        for (var corner = 0; corner < 6; corner++)
            pen.Quad(rim[corner], rim[(corner + 1) % 6], inner[(corner + 1) % 6], inner[corner], rim[corner] - seat.At + (seat.Up * size));
    }

    /// <summary>
    /// Two caps share one four-cornered waist at 55% of the length: one runs to a tip that is swept
    /// back, the other to a root below the skin.
    /// </summary>
    private void AddFeather(Seat seat, Vector3 way, float size, float length, Paint root, Paint tip)
    {
        var middle = seat.At + (way * length * 0.55f);
        var (wide, thick) = (Vector3.Cross(way, seat.Side) * size * 0.5f, seat.Side * size * 0.22f);
        Vector3[] widest = [middle + wide, middle + thick, middle - wide, middle - thick];
        var half = Paint.Mix(root, tip, 0.5f);
        Cap(widest, seat.At + (way * length) + (seat.Back * length * 0.15f), middle, half, tip);
        Cap(widest, seat.At - (way * length * 0.15f), middle, half, root);
    }

    /// <summary>Flat faces from a rim to one point.</summary>
    private void Cap(ReadOnlySpan<Vector3> rim, Vector3 point, Vector3 inside, Paint rimPaint, Paint pointPaint)
    {
        pen.With(rimPaint, 0.45f);
        for (var corner = 0; corner < rim.Length; corner++)
        {
            var (from, to) = (rim[corner], rim[(corner + 1) % rim.Length]);
            // A face whose normal points towards the inside point is turned over, so callers may
            // list the rim in either direction but must give a point that lies behind all the
            // faces.
            if (Vector3.Dot(Vector3.Cross(to - from, point - from), from - inside) < 0) (from, to) = (to, from);
            pen.Face(from, to, point);
            // The point is the last corner Face adds, so it alone is repainted and the colour
            // fades from rim to point.
            pen.Vertices[^1] = pen.Vertices[^1] with { Color = pointPaint.ToVertex() };
        }
    }

    private readonly record struct Seat(Vector3 At, Vector3 Up, Vector3 Back, Vector3 Side);
}
