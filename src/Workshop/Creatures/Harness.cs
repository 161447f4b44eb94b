using System.Numerics;

namespace Workshop;

/// <summary>Girths and armour plates, cast onto the finished body so that they fit every animal, and the seats for weapons.</summary>
internal sealed class Harness
{
    private static readonly Paint Steel = 0x666C76;
    private static readonly Paint Rim = 0x3A3B42;
    private static readonly Paint Leather = 0x5E3E28;
    private static readonly Paint Ivory = 0xB4AE9C;
    private static readonly Paint Brass = 0xA87E38;
    private static readonly Paint Team = 0x404040;
    private static readonly Paint Glow = 0xFFC94A;

    private readonly Anatomy _anatomy;
    private readonly MeshPen _pen;
    private readonly int _detail;
    private readonly Solid _body;

    public Harness(Anatomy anatomy, MeshPen pen, int detail)
    {
        _anatomy = anatomy;
        _pen = pen;
        _detail = detail;
        _body = anatomy.Body;
    }

    /// <summary>The places where weapons sit at rest.</summary>
    public Vector3[] Add()
    {
        var saddle = _anatomy.Plan.Saddle;
        var (at, size) = (saddle.At, saddle.Scale);
        var ribsPerMetre = 1 / (_anatomy.Trunk.At(at + 0.5f).At - _anatomy.Trunk.At(at - 0.5f).At).Length();
        var half = 0.42f * size * ribsPerMetre;
        if (_detail < 2)
        {
            var girth = new Plate(Leather, 0, 0.15f, (0.012f * size) + 0.008f) { IsStrap = true };
            foreach (var side in (ReadOnlySpan<float>)[-0.62f, 0.62f])
            {
                var middle = at + (half * side);
                Cast(girth, new Patch(middle - (0.06f * size * ribsPerMetre), middle + (0.06f * size * ribsPerMetre), 60, 300), 1, 18);
            }
        }

        AddCell(size, at - half);
        // Long enough to tell the side at sixty metres, whatever colour the hide has.
        var (from, to, wide) = saddle.OnHips ? (40f, 120f, 1.95f) : (34f, 112f, 1.7f);
        AddFlank(new Patch(at - (half * wide), at + (half * wide), from, to), size, 1);
        AddFlank(new Patch(at - (half * wide), at + (half * wide), from, to), size, -1);
        var yoke = new Plate(Team, 1, 0.45f, 0.055f * size);
        if (saddle.OnHips) Cast(yoke, new Patch(at - (half * 0.4f), at + (half * 0.4f), -44, 44), 1, 6);
        else Cast(yoke, new Patch(at - (half * 1.1f), at + (half * 1.1f), -38, 38), 2, 6);
        return saddle.OnHips ? [OnSkin(at, 78, 0.06f), OnSkin(at, -78, 0.06f)] : [OnSkin(at, 0, 0.05f * size)];
    }

    /// <summary>Three lames lie over each other like tiles, in the team's colour where an enemy sees most of it.</summary>
    private void AddFlank(Patch whole, float size, int side)
    {
        var (middle, half) = ((whole.FromRib + whole.ToRib) / 2, (whole.ToRib - whole.FromRib) / 2);
        var lames = _detail < 2 ? 3 : 1;
        for (var lame = 0; lame < lames; lame++)
        {
            var (wide, step) = (half * (1 - (0.16f * lame)), (whole.ToAngle - whole.FromAngle) / lames);
            var (top, bottom) = (whole.FromAngle + (step * lame) - 3, whole.FromAngle + (step * (lame + 1)));
            var plate = new Plate(Team, 1, 0.45f, 0.028f * size) { Flare = 0.035f * size, Hem = _detail < 2 ? Ivory : null };
            Cast(plate, new Patch(middle - wide, middle + wide, top * side, bottom * side, step * 0.35f * side), 2, 2);
            if (_detail > 0) continue;
            foreach (var rib in (ReadOnlySpan<float>)[middle - (wide * 0.7f), middle + (wide * 0.7f)])
            {
                var stud = OnSkin(rib, (top + (step * 0.55f)) * side, plate.Lift);
                _pen.On(_anatomy.SpineShare(rib)).With(Brass, 0.85f);
                _pen.Turn(stud, _body.Outward(stud, 0.05f), 4, true, new Vector2(0, 0.06f * size), new Vector2(0.07f * size, 0));
            }
        }
    }

    /// <summary>The weapon's power cell glows behind the hips, where enemies have to come to from behind.</summary>
    private void AddCell(float size, float saddleRib)
    {
        var rib = _anatomy.CellRib;
        var (at, along) = (_anatomy.OnBack(rib), _anatomy.OnBack(rib + 0.3f) - _anatomy.OnBack(rib - 0.3f));
        _pen.On(_anatomy.SpineShare(rib));
        _pen.Place = Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationX(-MathF.Atan2(along.Y, along.Z)) * Matrix4x4.CreateTranslation(at);
        _pen.With(Team, 0.45f, 0, 1).Box(new Vector3(0, -0.01f, 0), new Vector3(0.36f, 0.14f, 0.5f), 0, 0.25f);
        var axis = new Vector3(0, 0.11f, 0);
        _pen.With(Glow, 0.2f, 1).Turn(axis, Vector3.UnitZ, 6, true, new(-0.26f, 0), new(-0.2f, 0.075f), new(0.2f, 0.075f));
        _pen.With(Steel, 0.8f);
        foreach (var z in _detail < 2 ? (ReadOnlySpan<float>)[-0.17f, 0.14f] : [])
            _pen.Turn(axis with { Z = z }, Vector3.UnitZ, 6, false, new(0, 0.07f), new(0.01f, 0.11f), new(0.07f, 0.11f), new(0.08f, 0));
        _pen.Place = Matrix4x4.Identity;
        if (_detail > 0) return;
        AddCable(rib + 0.1f, saddleRib, size, 1);
        AddCable(rib + 0.1f, saddleRib, size, -1);
    }

    /// <summary>What the cell gives runs to the saddle in the team's light.</summary>
    private void AddCable(float from, float to, float size, int side)
    {
        const int points = 6, sides = 4;
        var ribs = Enumerable.Range(0, points).Select(point => Solids.Mix(from, to, point / (points - 1f))).ToArray();
        var first = _pen.Vertices.Count;
        _pen.With(Team, 0.3f, 0.6f, 1).Tube(
            [.. ribs.Select((rib, point) => OnSkin(rib, side * (7 + (point * 2.5f)), 0.02f * size))],
            [.. ribs.Select(_ => 0.022f * size)], sides);
        for (var index = first; index < _pen.Vertices.Count; index++)
        {
            var share = _anatomy.SpineShare(ribs[(index - first) / sides]);
            _pen.Vertices[index] = _pen.Vertices[index] with { Bones = share.Bones, Weights = share.Weights };
        }
    }

    private Vector3 OnSkin(float rib, float degrees, float lift, bool isStrap = false)
    {
        var ring = _anatomy.Trunk.At(rib);
        var (sine, cosine) = MathF.SinCos(degrees * MathF.PI / 180);
        var outward = new Vector3(sine, cosine, 0);
        var solid = isStrap ? _anatomy.Trunk.Distance : _body;
        return solid.March(ring.At + (outward * MathF.Max(ring.Low, ring.Wide) * 2.2f), -outward) + (outward * lift);
    }

    /// <summary>A sheet over a patch of the body, with rims that give it thickness.</summary>
    private void Cast(Plate plate, Patch patch, int along, int around)
    {
        if (_detail > 0) around = Math.Max(2, around / 2);
        var ribs = Cuts(along, 0).Select(share => Solids.Mix(patch.FromRib, patch.ToRib, share)).ToArray();
        var shares = Cuts(around, plate.Hem is null ? 0 : 0.15f);
        // Columns run towards larger angles on both sides, so that the faces look outwards.
        if (patch.ToAngle < patch.FromAngle) Array.Reverse(shares);
        var (rows, columns) = (ribs.Length, shares.Length);
        var points = new Vector3[rows, columns];
        var normals = new Vector3[rows, columns];
        for (var row = 0; row < rows; row++)
        {
            var point = patch.Point * (1 - MathF.Abs((2f * row / along) - 1));
            for (var column = 0; column < columns; column++)
            {
                var angle = Solids.Mix(patch.FromAngle, patch.ToAngle + point, shares[column]);
                points[row, column] = OnSkin(ribs[row], angle, plate.Lift + (plate.Flare * shares[column]), plate.IsStrap);
            }
        }

        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var length = points[Math.Min(row + 1, rows - 1), column] - points[Math.Max(row - 1, 0), column];
                var width = points[row, Math.Min(column + 1, columns - 1)] - points[row, Math.Max(column - 1, 0)];
                normals[row, column] = Vector3.Normalize(Vector3.Cross(length, width));
            }
        }

        for (var row = 0; row + 1 < rows; row++)
        {
            for (var column = 0; column + 1 < columns; column++)
            {
                if (plate.Hem is { } hem && MathF.Max(shares[column], shares[column + 1]) == 1) _pen.With(hem, 0.5f);
                else _pen.With(plate.Paint, plate.Gloss, 0, plate.Team);
                var (a, b, c, d) = (Corner(row, column), Corner(row + 1, column), Corner(row + 1, column + 1), Corner(row, column + 1));
                _pen.Triangle(a, b, c);
                _pen.Triangle(a, c, d);
            }
        }

        if (plate.IsStrap || _detail > 1) return;
        _pen.With(Rim, 0.5f);
        var middle = points[rows / 2, columns / 2];
        for (var column = 0; column + 1 < columns; column++)
        {
            Edge(0, column, 0, column + 1);
            Edge(rows - 1, column, rows - 1, column + 1);
        }

        for (var row = 0; row + 1 < rows; row++)
        {
            Edge(row, 0, row + 1, 0);
            Edge(row, columns - 1, row + 1, columns - 1);
        }

        int Corner(int row, int column) => Put(row, points[row, column], normals[row, column]);

        int Put(int row, Vector3 point, Vector3 normal) => _pen.On(_anatomy.SpineShare(ribs[row])).Add(point, normal);

        void Edge(int fromRow, int fromColumn, int toRow, int toColumn)
        {
            var (from, to) = (points[fromRow, fromColumn], points[toRow, toColumn]);
            var depth = (plate.Lift + plate.Flare) * 1.4f;
            var (fromDown, toDown) = (normals[fromRow, fromColumn] * depth, normals[toRow, toColumn] * depth);
            var facing = Vector3.Cross(to - from, fromDown);
            var isOutward = Vector3.Dot(facing, ((from + to) / 2) - middle) > 0;
            if (!isOutward) facing = -facing;
            var (a, b) = (Put(fromRow, from, facing), Put(toRow, to, facing));
            var (c, d) = (Put(toRow, to - toDown, facing), Put(fromRow, from - fromDown, facing));
            if (!isOutward) (b, d) = (d, b);
            _pen.Triangle(a, c, b);
            _pen.Triangle(a, d, c);
        }
    }

    /// <summary>Even cuts from 0 to 1, with a narrow strip at the end for a hem.</summary>
    private static float[] Cuts(int count, float hem)
    {
        var inner = Enumerable.Range(0, count + 1).Select(index => (1 - hem) * index / count);
        return hem > 0 ? [.. inner, 1] : [.. inner];
    }

    private readonly record struct Plate(Paint Paint, float Team, float Gloss, float Lift)
    {
        /// <summary>Passes between the legs.</summary>
        public bool IsStrap { get; init; }

        /// <summary>How much further its last edge stands off.</summary>
        public float Flare { get; init; }

        public Paint? Hem { get; init; }
    }

    /// <summary>Its last edge may come to a point, so many degrees further.</summary>
    private readonly record struct Patch(float FromRib, float ToRib, float FromAngle, float ToAngle, float Point = 0);
}
