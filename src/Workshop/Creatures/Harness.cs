/*
 * Dresses the finished body in harness: straps, flank plates, a yoke and a glowing power cell, and
 * reports where weapons rest. Add leads: it reads the saddle's place and scale from the plan,
 * turns metres into ribs through HalfSaddle, and hands patches of ribs and degrees to the cast,
 * which shares the pen with this class. Cell, studs and cables go through that pen directly, so
 * its placement and bones carry over from one step to the next. A higher detail number means a
 * plainer model.
 */
namespace Workshop;

/// <summary>Girths and armour plates, cast onto the finished body so that they fit every animal, and the seats for weapons.</summary>
internal sealed class Harness
{
    private static readonly Paint Steel = 0x666C76;
    private static readonly Paint Leather = 0x5E3E28;
    private static readonly Paint Ivory = 0xB4AE9C;
    private static readonly Paint Brass = 0xA87E38;
    private static readonly Paint Team = 0x404040;
    private static readonly Paint Glow = 0xFFC94A;

    private readonly Anatomy _anatomy;
    private readonly MeshPen _pen;
    private readonly int _detail;
    private readonly Solid _body;
    private readonly SkinCast _cast;

    public Harness(Anatomy anatomy, MeshPen pen, int detail)
    {
        _anatomy = anatomy;
        _pen = pen;
        _detail = detail;
        _body = anatomy.Body;
        _cast = new SkinCast(anatomy, pen, detail);
    }

    /// <summary>Half the length of an animal's saddle, in ribs.</summary>
    public static float HalfSaddle(Anatomy anatomy)
    {
        // Divides 0.42 m times the scale by the length of the one-rib span centred on the saddle,
        // so the saddle keeps its size in metres however closely the ribs stand. With 0.3 m
        // between ribs and scale 1 it gives 1.4 ribs.
        var (saddle, trunk) = (anatomy.Plan.Saddle, anatomy.Trunk);
        return 0.42f * saddle.Scale / (trunk.At(saddle.At + 0.5f).At - trunk.At(saddle.At - 0.5f).At).Length();
    }

    /// <summary>The places where weapons sit at rest.</summary>
    public Vector3[] Add()
    {
        var saddle = _anatomy.Plan.Saddle;
        var (at, size) = (saddle.At, saddle.Scale);
        var half = HalfSaddle(_anatomy);
        // The scale cancels out, leaving the reciprocal of the span measured in HalfSaddle: 1.4 /
        // 0.42 is about 3.3 ribs a metre.
        var ribsPerMetre = half / (0.42f * size);
        if (_detail < 2)
        {
            var girth = new Plate(Leather, 0, 0.15f, (0.012f * size) + 0.008f) { IsStrap = true };
            foreach (var side in (ReadOnlySpan<float>)[-0.62f, 0.62f])
            {
                // Each strap is 0.12 m wide times the scale, or 0.4 ribs in that example. Its
                // angles run from 60 to 300 and so pass under the belly at 180, leaving the back
                // free.
                var middle = at + (half * side);
                _cast.Draw(
                    girth, new Patch(middle - (0.06f * size * ribsPerMetre), middle + (0.06f * size * ribsPerMetre), 60, 300), 1, 18);
            }
        }

        // Ribs count up from the tail, so at - half is the saddle's rear edge, where the cables
        // from the cell end.
        AddCell(size, at - half);
        // Long enough to tell the side at sixty metres, whatever colour the hide has.
        var (from, to, wide) = saddle.OnHips ? (40f, 120f, 1.95f) : (34f, 112f, 1.7f);
        AddFlank(new Patch(at - (half * wide), at + (half * wide), from, to), size, 1);
        AddFlank(new Patch(at - (half * wide), at + (half * wide), from, to), size, -1);
        var yoke = new Plate(Team, 1, 0.45f, 0.055f * size);
        if (saddle.OnHips) _cast.Draw(yoke, new Patch(at - (half * 0.4f), at + (half * 0.4f), -44, 44), 1, 6);
        else _cast.Draw(yoke, new Patch(at - (half * 1.1f), at + (half * 1.1f), -38, 38), 2, 6);
        // Hip seats lie 78 degrees down on either side with a fixed lift, while the lift of the
        // single back seat grows with the scale. The order is left, then right.
        return saddle.OnHips ? [_cast.OnSkin(at, 78, 0.06f), _cast.OnSkin(at, -78, 0.06f)] : [_cast.OnSkin(at, 0, 0.05f * size)];
    }

    /// <summary>Three lames lie over each other like tiles, in the team's colour where an enemy sees most of it.</summary>
    private void AddFlank(Patch whole, float size, int side)
    {
        var (middle, half) = ((whole.FromRib + whole.ToRib) / 2, (whole.ToRib - whole.FromRib) / 2);
        var lames = _detail < 2 ? 3 : 1;
        for (var lame = 0; lame < lames; lame++)
        {
            // Each lower lame is 16 % of the full width narrower than the one above.
            var (wide, step) = (half * (1 - (0.16f * lame)), (whole.ToAngle - whole.FromAngle) / lames);
            // Three degrees of extra height tuck each lame's top under or over its neighbour's
            // bottom. For 40 to 120 in three lames, the first spans 37 to 66.7 and the second
            // starts at 63.7, so no gap opens.
            var (top, bottom) = (whole.FromAngle + (step * lame) - 3, whole.FromAngle + (step * (lame + 1)));
            var plate = new Plate(Team, 1, 0.45f, 0.028f * size) { Flare = 0.035f * size, Hem = _detail < 2 ? Ivory : null };
            // Multiplying by side mirrors the patch to negative angles, which also makes its
            // second angle the smaller one; the last value changes sign along with them.
            _cast.Draw(plate, new Patch(middle - wide, middle + wide, top * side, bottom * side, step * 0.35f * side), 2, 2);
            if (_detail > 0) continue;
            foreach (var rib in (ReadOnlySpan<float>)[middle - (wide * 0.7f), middle + (wide * 0.7f)])
            {
                // Sits a little below the lame's middle and is raised by the plate's own lift, so
                // that it rests on the plate instead of the hide.
                var stud = _cast.OnSkin(rib, (top + (step * 0.55f)) * side, plate.Lift);
                _pen.On(_anatomy.SpineShare(rib)).With(Brass, 0.85f);
                _pen.Turn(stud, _body.Outward(stud, 0.05f), 4, true, new Vector2(0, 0.06f * size), new Vector2(0.07f * size, 0));
            }
        }
    }

    /// <summary>The weapon's power cell glows behind the hips, where enemies have to come to from behind.</summary>
    private void AddCell(float size, float saddleRib)
    {
        var rib = _anatomy.CellRib;
        // The direction of the back comes from two points 0.6 ribs apart around the cell.
        var (at, along) = (_anatomy.OnBack(rib), _anatomy.OnBack(rib + 0.3f) - _anatomy.OnBack(rib - 0.3f));
        _pen.On(_anatomy.SpineShare(rib));
        // Scales first, then tilts, then moves. The tilt carries the cell's z axis onto the slope
        // of the back, so the parts below are given in the cell's own space.
        _pen.Place = Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationX(-MathF.Atan2(along.Y,
            along.Z)) * Matrix4x4.CreateTranslation(at);
        _pen.With(Team, 0.45f, 0, 1).Box(new Vector3(0, -0.01f, 0), new Vector3(0.36f, 0.14f, 0.5f), 0, 0.25f);
        var axis = new Vector3(0, 0.11f, 0);
        _pen.With(Glow, 0.2f, 1).Turn(axis, Vector3.UnitZ, 6, true, new(-0.26f, 0), new(-0.2f, 0.075f), new(0.2f, 0.075f));
        _pen.With(Steel, 0.8f);
        foreach (var z in _detail < 2 ? (ReadOnlySpan<float>)[-0.17f, 0.14f] : [])
            _pen.Turn(axis with { Z = z }, Vector3.UnitZ, 6, false, new(0, 0.07f), new(0.01f, 0.11f), new(0.07f, 0.11f), new(0.08f, 0));
        // The cables are laid out in the animal's space, so the cell's placement must be gone
        // before they are drawn, and before the early return too, since later parts use the same
        // pen.
        _pen.Place = Matrix4x4.Identity;
        if (_detail > 0) return;
        AddCable(rib + 0.1f, saddleRib, size, 1);
        AddCable(rib + 0.1f, saddleRib, size, -1);
    }

    /// <summary>What the cell gives runs to the saddle in the team's light.</summary>
    private void AddCable(float from, float to, float size, int side)
    {
        const int points = 6, sides = 4;
        // Six ribs evenly spaced from the cell to the saddle. The cable drifts from 7 to 19.5
        // degrees off the spine on its way.
        var ribs = Enumerable.Range(0, points).Select(point => Solids.Mix(from, to, point / (points - 1f))).ToArray();
        var first = _pen.Vertices.Count;
        _pen.With(Team, 0.3f, 0.6f, 1).Tube(
            [.. ribs.Select((rib, point) => _cast.OnSkin(rib, side * (7 + (point * 2.5f)), 0.02f * size))],
            [.. ribs.Select(_ => 0.022f * size)], sides);
        // Gives every ring of the tube the bones of its own rib, so the cable bends with the back.
        // This relies on the tube adding four vertices for each point, in order: the tenth vertex,
        // 9 / 4 = 2, takes the third rib. More than 24 vertices would run past the ribs.
        for (var index = first; index < _pen.Vertices.Count; index++)
        {
            var share = _anatomy.SpineShare(ribs[(index - first) / sides]);
            _pen.Vertices[index] = _pen.Vertices[index] with { Bones = share.Bones, Weights = share.Weights };
        }
    }
}
