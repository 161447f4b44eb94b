namespace Workshop;

/// <summary>Casts sheets onto a finished body, so that the same measures fit every animal.</summary>
internal sealed class SkinCast(Anatomy anatomy, MeshPen pen, int detail)
{
    private static readonly Paint Rim = 0x3A3B42;

    public Vector3 OnSkin(float rib, float degrees, float lift, bool isStrap = false)
    {
        var ring = anatomy.Trunk.At(rib);
        var (sine, cosine) = MathF.SinCos(degrees * MathF.PI / 180);
        var outward = new Vector3(sine, cosine, 0);
        Solid solid = isStrap ? anatomy.Trunk.Distance : anatomy.Body;
        return solid.March(ring.At + (outward * MathF.Max(ring.Low, ring.Wide) * 2.2f), -outward) + (outward * lift);
    }

    /// <summary>A sheet over a patch of the body, with rims that give it thickness.</summary>
    public void Draw(Plate plate, Patch patch, int along, int around)
    {
        if (detail > 0) around = Math.Max(2, around / 2);
        var ribs = Cuts(along, 0).Select(share => Solids.Mix(patch.FromRib, patch.ToRib, share)).ToArray();
        var shares = Cuts(around, plate.Hem is null ? 0 : 0.15f);
        // Columns run towards larger angles on both sides, so that the faces look outwards.
        if (patch.ToAngle < patch.FromAngle) Array.Reverse(shares);
        var (rows, columns) = (ribs.Length, shares.Length);
        var points = Cast(plate, patch, ribs, shares);
        var normals = FindNormals(points);
        for (var row = 0; row + 1 < rows; row++)
        {
            for (var column = 0; column + 1 < columns; column++)
            {
                if (plate.Hem is { } hem && MathF.Max(shares[column], shares[column + 1]) == 1) pen.With(hem, 0.5f);
                else pen.With(plate.Paint, plate.Gloss, 0, plate.Team);
                var (a, b, c, d) = (Corner(row, column), Corner(row + 1, column), Corner(row + 1, column + 1), Corner(row, column + 1));
                pen.Triangle(a, b, c);
                pen.Triangle(a, c, d);
            }
        }

        if (plate.IsStrap || detail > 1) return;
        pen.With(Rim, 0.5f);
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

        int Put(int row, Vector3 point, Vector3 normal) => pen.On(anatomy.SpineShare(ribs[row])).Add(point, normal);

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
            pen.Triangle(a, c, b);
            pen.Triangle(a, d, c);
        }
    }

    /// <summary>A row of points for each rib.</summary>
    private Vector3[,] Cast(Plate plate, Patch patch, float[] ribs, float[] shares)
    {
        var points = new Vector3[ribs.Length, shares.Length];
        for (var row = 0; row < ribs.Length; row++)
        {
            var point = patch.Point * (1 - MathF.Abs((2f * row / (ribs.Length - 1)) - 1));
            for (var column = 0; column < shares.Length; column++)
            {
                var angle = Solids.Mix(patch.FromAngle, patch.ToAngle + point, shares[column]);
                points[row, column] = OnSkin(ribs[row], angle, plate.Lift + (plate.Flare * shares[column]), plate.IsStrap);
            }
        }

        return points;
    }

    private static Vector3[,] FindNormals(Vector3[,] points)
    {
        var (rows, columns) = (points.GetLength(0), points.GetLength(1));
        var normals = new Vector3[rows, columns];
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var length = points[Math.Min(row + 1, rows - 1), column] - points[Math.Max(row - 1, 0), column];
                var width = points[row, Math.Min(column + 1, columns - 1)] - points[row, Math.Max(column - 1, 0)];
                normals[row, column] = Vector3.Normalize(Vector3.Cross(length, width));
            }
        }

        return normals;
    }

    /// <summary>Even cuts from 0 to 1, with a narrow strip at the end for a hem.</summary>
    private static float[] Cuts(int count, float hem)
    {
        var inner = Enumerable.Range(0, count + 1).Select(index => (1 - hem) * index / count);
        return hem > 0 ? [.. inner, 1] : [.. inner];
    }
}

/// <summary>What a sheet is made of, and how far it stands off the skin.</summary>
internal readonly record struct Plate(Paint Paint, float Team, float Gloss, float Lift)
{
    /// <summary>Passes between the legs.</summary>
    public bool IsStrap { get; init; }

    /// <summary>How much further its last edge stands off.</summary>
    public float Flare { get; init; }

    public Paint? Hem { get; init; }
}

/// <summary>
/// A part of the trunk's skin: from rib to rib, and from angle to angle around it, counted from the middle of the back. Its last edge may
/// come to a point, so many degrees further.
/// </summary>
internal readonly record struct Patch(float FromRib, float ToRib, float FromAngle, float ToAngle, float Point = 0);
