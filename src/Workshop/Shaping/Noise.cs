using System.Runtime.Intrinsics;

namespace Workshop;

/// <summary>Cheap repeatable noise for shapes and colours. The same arguments give the same answer on every machine.</summary>
public static class Noise
{
    private const uint StepX = 374761393, StepY = 668265263, StepZ = 2147483647;

    /// <summary>From one corner of a cell to all eight: first those on the near side in x, y alternates fastest.</summary>
    private static readonly Vector256<uint> Corners = Vector256.Create(
        0, StepY, StepZ, unchecked(StepY + StepZ), StepX, unchecked(StepX + StepY), unchecked(StepX + StepZ),
        unchecked(StepX + StepY + StepZ));

    /// <summary>From 0 to 1, without any pattern.</summary>
    public static float Hash(int x, int y, int z = 0)
    {
        var hash = ((uint)x * StepX) + ((uint)y * StepY) + ((uint)z * StepZ);
        hash = (hash ^ (hash >> 13)) * 1274126177u;
        return (hash ^ (hash >> 16)) / (float)uint.MaxValue;
    }

    /// <summary>Smooth noise from -1 to 1.</summary>
    public static float At(Vector3 point)
    {
        var (x, y, z) = ((int)MathF.Floor(point.X), (int)MathF.Floor(point.Y), (int)MathF.Floor(point.Z));
        var part = point - new Vector3(x, y, z);
        part = part * part * (new Vector3(3) - (2 * part));
        // The hashes of all eight corners at once.
        var hashes = Vector256.Create(((uint)x * StepX) + ((uint)y * StepY) + ((uint)z * StepZ)) + Corners;
        hashes = (hashes ^ (hashes >> 13)) * 1274126177u;
        var values = Vector256.ConvertToSingle(hashes ^ (hashes >> 16)) / uint.MaxValue;
        var edges = values.GetLower() + ((values.GetUpper() - values.GetLower()) * part.X);
        var (near, far) = (Mix(edges[0], edges[1], part.Y), Mix(edges[2], edges[3], part.Y));
        return (2 * Mix(near, far, part.Z)) - 1;
    }

    /// <summary>Noise over the unit square that repeats at its edges.</summary>
    public static float Tile(float u, float v, int cells, int seed)
    {
        u *= cells;
        v *= cells;
        var (x, y) = ((int)MathF.Floor(u), (int)MathF.Floor(v));
        var (f, g) = (u - x, v - y);
        f = f * f * (3 - (2 * f));
        g = g * g * (3 - (2 * g));
        return (2 * Mix(Mix(At(x, y), At(x + 1, y), f), Mix(At(x, y + 1), At(x + 1, y + 1), f), g)) - 1;

        float At(int i, int j) => Hash(Wrap(i, cells), Wrap(j, cells), seed);
    }

    /// <summary>Several sizes of noise on top of each other.</summary>
    public static float Layers(Vector3 point, int octaves)
    {
        var (sum, size) = (0f, 0.5f);
        for (var octave = 0; octave < octaves; octave++)
        {
            sum += At(point) * size;
            point = (point * 2.03f) + new Vector3(17.1f);
            size *= 0.5f;
        }

        return sum;
    }

    /// <summary>Distance to the nearest and second nearest of scattered points: scales, cracks, pebbles.</summary>
    public static (float First, float Second, float Id) Cells(float x, float y, int wrap)
    {
        var (cellX, cellY) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (first, second, id) = (9f, 9f, 0f);
        for (var j = cellY - 1; j <= cellY + 1; j++)
        {
            for (var i = cellX - 1; i <= cellX + 1; i++)
            {
                var (gridX, gridY) = (Wrap(i, wrap), Wrap(j, wrap));
                var awayX = i + 0.15f + (0.7f * Hash(gridX, gridY, 5)) - x;
                var awayY = j + 0.15f + (0.7f * Hash(gridX, gridY, 9)) - y;
                var distance = MathF.Sqrt((awayX * awayX) + (awayY * awayY));
                if (distance < first) (second, first, id) = (first, distance, Hash(gridX, gridY, 21));
                else if (distance < second) second = distance;
            }
        }

        return (first, second, id);
    }

    /// <summary>The same for points scattered through space.</summary>
    public static (float First, float Second) Cells(Vector3 point)
    {
        var (first, second) = (9f, 9f);
        for (var near = 0; near < 27; near++)
        {
            var x = (int)MathF.Floor(point.X) + (near % 3) - 1;
            var (y, z) = ((int)MathF.Floor(point.Y) + (near / 3 % 3) - 1, (int)MathF.Floor(point.Z) + (near / 9) - 1);
            var shift = new Vector3(Hash(x, y, z), Hash(x + 57, y, z), Hash(x, y + 31, z));
            var distance = Vector3.Distance(new Vector3(x, y, z) + new Vector3(0.15f) + (shift * 0.7f), point);
            if (distance < first) (second, first) = (first, distance);
            else if (distance < second) second = distance;
        }

        return (first, second);
    }

    private static int Wrap(int value, int cells) => ((value % cells) + cells) % cells;

    private static float Mix(float a, float b, float share) => a + ((b - a) * share);
}
