using System.Numerics;

namespace Workshop;

/// <summary>Girths and armour plates, cast onto the finished body so that they fit every animal, and the seats for weapons.</summary>
internal sealed class Harness
{
    private static readonly Paint Steel = 0x5A5C64;
    private static readonly Paint Rim = 0x2B2A2C;
    private static readonly Paint Leather = 0x4A3324;
    private static readonly Paint Team = 0xFFFFFF;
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
            var girth = new Plate(Leather, 0, 0.15f, (0.012f * size) + 0.008f, IsFramed: false);
            foreach (var side in (ReadOnlySpan<float>)[-0.62f, 0.62f])
            {
                var middle = at + (half * side);
                Cast(girth, new Patch(middle - (0.06f * size * ribsPerMetre), middle + (0.06f * size * ribsPerMetre), 60, 300), 1, 18);
            }
        }

        AddCell(size);
        // Flank plates carry the team's colour where an enemy sees most of it.
        var flank = new Plate(Team, 1, 0.45f, 0.03f * size, IsFramed: true);
        var (from, to, wide) = saddle.OnHips ? (48f, 118f, 1.15f) : (54f, 112f, 0.95f);
        Cast(flank, new Patch(at - (half * wide), at + (half * wide), -to, -from), 3, 5);
        Cast(flank, new Patch(at - (half * wide), at + (half * wide), from, to), 3, 5);
        if (saddle.OnHips) return [OnSkin(at, 78, 0.06f), OnSkin(at, -78, 0.06f)];
        Cast(flank with { Lift = 0.055f * size }, new Patch(at - (half * 1.15f), at + (half * 1.15f), -60, 60), 3, 10);
        return [OnSkin(at, 0, 0.05f * size)];
    }

    /// <summary>The weapon's power cell glows behind the hips, where enemies have to come to from behind.</summary>
    private void AddCell(float size)
    {
        var rib = _anatomy.CellRib;
        var (at, along) = (_anatomy.OnBack(rib), _anatomy.OnBack(rib + 0.3f) - _anatomy.OnBack(rib - 0.3f));
        var share = _anatomy.SpineShare(rib);
        (_pen.Bones, _pen.Weights) = (share.Bones, share.Weights);
        _pen.Place = Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationX(-MathF.Atan2(along.Y, along.Z)) * Matrix4x4.CreateTranslation(at);
        _pen.With(Steel, 0.6f).Box(new Vector3(0, 0.03f, 0), new Vector3(0.36f, 0.14f, 0.46f), 0.03f, 0.2f);
        _pen.With(Glow, 0.2f, 1).Box(new Vector3(0, 0.12f, 0), new Vector3(0.2f, 0.12f, 0.34f), 0.03f);
        if (_detail < 2) _pen.With(Rim, 0.6f).Box(new Vector3(0, 0.12f, 0), new Vector3(0.24f, 0.14f, 0.06f));
        _pen.Place = Matrix4x4.Identity;
    }

    private Vector3 OnSkin(float rib, float degrees, float lift, bool isStrap = false)
    {
        var ring = _anatomy.Trunk.At(rib);
        var (sine, cosine) = MathF.SinCos(degrees * MathF.PI / 180);
        var outward = new Vector3(sine, cosine, 0);
        var solid = isStrap ? _anatomy.Trunk.Distance : _body;
        return solid.March(ring.At + (outward * MathF.Max(ring.Low, ring.Wide) * 2.2f), -outward) + (outward * lift);
    }

    /// <summary>A sheet over a patch of the body, with a dark frame when it has room for one, and rims that give it thickness.</summary>
    private void Cast(Plate plate, Patch patch, int along, int around)
    {
        if (_detail > 0) (along, around) = (Math.Max(1, along / 2), Math.Max(2, around / 2));
        var hasFrame = plate.IsFramed && _detail < 2;
        var ribs = Cuts(along, hasFrame ? 0.09f : 0).Select(share => Solids.Mix(patch.FromRib, patch.ToRib, share)).ToArray();
        var angles = Cuts(around, hasFrame ? 0.07f : 0).Select(share => Solids.Mix(patch.FromAngle, patch.ToAngle, share)).ToArray();
        var (rows, columns) = (ribs.Length, angles.Length);
        var points = new Vector3[rows, columns];
        var normals = new Vector3[rows, columns];
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
                points[row, column] = OnSkin(ribs[row], angles[column], plate.Lift, !plate.IsFramed);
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
                var isFrame = hasFrame && (row == 0 || column == 0 || row == rows - 2 || column == columns - 2);
                if (isFrame) _pen.With(Steel, 0.6f);
                else _pen.With(plate.Paint, plate.Gloss, 0, plate.Team);
                var (a, b, c, d) = (Corner(row, column), Corner(row + 1, column), Corner(row + 1, column + 1), Corner(row, column + 1));
                _pen.Triangle(a, b, c);
                _pen.Triangle(a, c, d);
            }
        }

        _pen.With(Rim, 0.6f);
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

        int Put(int row, Vector3 point, Vector3 normal)
        {
            var share = _anatomy.SpineShare(ribs[row]);
            (_pen.Bones, _pen.Weights) = (share.Bones, share.Weights);
            return _pen.Add(point, normal);
        }

        void Edge(int fromRow, int fromColumn, int toRow, int toColumn)
        {
            var (from, to) = (points[fromRow, fromColumn], points[toRow, toColumn]);
            var (fromDown, toDown) = (normals[fromRow, fromColumn] * plate.Lift * 1.8f, normals[toRow, toColumn] * plate.Lift * 1.8f);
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

    /// <summary>Even cuts from 0 to 1, with a narrow strip at both ends for the frame.</summary>
    private static float[] Cuts(int count, float frame)
    {
        var inner = Enumerable.Range(0, count + 1).Select(index => frame + ((1 - (2 * frame)) * index / count));
        return frame > 0 ? [0, .. inner, 1] : [.. inner];
    }

    private readonly record struct Plate(Paint Paint, float Team, float Gloss, float Lift, bool IsFramed);

    private readonly record struct Patch(float FromRib, float ToRib, float FromAngle, float ToAngle);
}
