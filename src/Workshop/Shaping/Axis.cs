using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Workshop;

/// <summary>A bent line of many pieces that is asked for its nearest place millions of times: it looks at eight pieces at once.</summary>
internal sealed class Axis
{
    private readonly Eight[] _pieces;

    public Axis(Vector3[] points)
    {
        _pieces = new Eight[(points.Length + 6) / 8];
        var numbers = MemoryMarshal.Cast<Eight, float>(_pieces.AsSpan());
        for (var piece = 0; piece < _pieces.Length * 8; piece++)
        {
            // The last one fills what is left over. It never wins against itself.
            var from = Math.Min(piece, points.Length - 2);
            var along = points[from + 1] - points[from];
            var at = points[from];
            ReadOnlySpan<float> values = [at.X, at.Y, at.Z, along.X, along.Y, along.Z, along.LengthSquared()];
            for (var value = 0; value < values.Length; value++) numbers[(((piece / 8 * 7) + value) * 8) + (piece % 8)] = values[value];
        }
    }

    /// <summary>The nearest piece, and how far along it the nearest place is, from 0 to 1.</summary>
    public (int Piece, float Share) Nearest(Vector3 point)
    {
        var (x, y, z) = (Vector256.Create(point.X), Vector256.Create(point.Y), Vector256.Create(point.Z));
        var (best, shares, groups) = (Vector256.Create(float.MaxValue), Vector256<float>.Zero, Vector256<int>.Zero);
        for (var group = 0; group < _pieces.Length; group++)
        {
            ref readonly var piece = ref _pieces[group];
            var (toX, toY, toZ) = (x - piece.X, y - piece.Y, z - piece.Z);
            var share = ((toX * piece.AlongX) + (toY * piece.AlongY) + (toZ * piece.AlongZ)) / piece.Square;
            share = Vector256.Min(Vector256.Max(share, Vector256<float>.Zero), Vector256<float>.One);
            (toX, toY, toZ) = (toX - (piece.AlongX * share), toY - (piece.AlongY * share), toZ - (piece.AlongZ * share));
            var distance = (toX * toX) + (toY * toY) + (toZ * toZ);
            var isNearer = Vector256.LessThan(distance, best);
            best = Vector256.ConditionalSelect(isNearer, distance, best);
            shares = Vector256.ConditionalSelect(isNearer, share, shares);
            groups = Vector256.ConditionalSelect(isNearer.AsInt32(), Vector256.Create(group), groups);
        }

        var least = Vector128.Min(best.GetLower(), best.GetUpper());
        least = Vector128.Min(least, Vector128.Shuffle(least, Vector128.Create(2, 3, 0, 1)));
        least = Vector128.Min(least, Vector128.Shuffle(least, Vector128.Create(1, 0, 3, 2)));
        var (at, part) = (int.MaxValue, 0f);
        for (var lanes = Vector256.Equals(best, Vector256.Create(least.ToScalar()))
            .ExtractMostSignificantBits(); lanes != 0; lanes &= lanes - 1)
        {
            var lane = BitOperations.TrailingZeroCount(lanes);
            var piece = (groups.GetElement(lane) * 8) + lane;
            // Of two that are equally near, the first.
            if (piece < at) (at, part) = (piece, shares.GetElement(lane));
        }

        return at < int.MaxValue ? (at, part) : default;
    }

    private struct Eight
    {
        public Vector256<float> X, Y, Z, AlongX, AlongY, AlongZ, Square;
    }
}
