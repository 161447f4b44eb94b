using System.Numerics;
using Engine;

namespace Tharnfall.Gallery;

/// <summary>Heights of an arena's land, found once on a grid by dropping its triangles onto it.</summary>
internal sealed class GroundProbe
{
    private const float Spacing = 0.5f;

    private readonly float _half;
    private readonly int _side;
    private readonly float[] _heights;

    public GroundProbe(Model arena)
    {
        _half = arena.Numbers["_Half"].X;
        _side = (int)(2 * _half / Spacing) + 1;
        _heights = new float[_side * _side];
        Array.Fill(_heights, float.MinValue);
        foreach (var (name, mesh) in arena.Meshes)
        {
            if (name.Split('.')[0] is not ("Land" or "Plain")) continue;
            for (var corner = 0; corner < mesh.Triangles.Length; corner += 3)
            {
                Drop(mesh.Positions[mesh.Triangles[corner]], mesh.Positions[mesh.Triangles[corner + 1]],
                    mesh.Positions[mesh.Triangles[corner + 2]]);
            }
        }
    }

    public float Height(float x, float z)
    {
        var (u, v) = (Math.Clamp((x + _half) / Spacing, 0, _side - 1.001f), Math.Clamp((z + _half) / Spacing, 0, _side - 1.001f));
        var (column, row) = ((int)u, (int)v);
        var at = (row * _side) + column;
        (u, v) = (u - column, v - row);
        return float.Lerp(float.Lerp(_heights[at], _heights[at + 1], u), float.Lerp(_heights[at + _side], _heights[at + _side + 1], u), v);
    }

    private void Drop(Vector3 a, Vector3 b, Vector3 c)
    {
        var area = ((b.X - a.X) * (c.Z - a.Z)) - ((b.Z - a.Z) * (c.X - a.X));
        if (MathF.Abs(area) < 1e-6f) return;
        var (min, max) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        for (var row = Math.Max(0, (int)MathF.Ceiling((min.Z + _half) / Spacing)); row < _side && (row * Spacing) - _half <= max.Z; row++)
        {
            var firstColumn = Math.Max(0, (int)MathF.Ceiling((min.X + _half) / Spacing));
            for (var column = firstColumn; column < _side && (column * Spacing) - _half <= max.X; column++)
            {
                var (x, z) = ((column * Spacing) - _half, (row * Spacing) - _half);
                var shareB = (((x - a.X) * (c.Z - a.Z)) - ((z - a.Z) * (c.X - a.X))) / area;
                var shareC = (((b.X - a.X) * (z - a.Z)) - ((b.Z - a.Z) * (x - a.X))) / area;
                if (shareB < -0.001f || shareC < -0.001f || shareB + shareC > 1.001f) continue;
                ref var height = ref _heights[(row * _side) + column];
                height = MathF.Max(height, a.Y + ((b.Y - a.Y) * shareB) + ((c.Y - a.Y) * shareC));
            }
        }
    }
}
