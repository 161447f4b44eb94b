using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Workshop;

/// <summary>
/// Tells at once how near each muscle may be to a point, eight at a time. A body is asked for its distance millions of times, and most of
/// its muscles are too far away to matter.
/// </summary>
internal sealed class Envelopes
{
    private readonly Eight[] _boxes;

    public Envelopes(IReadOnlyList<Muscle> muscles)
    {
        _boxes = new Eight[(muscles.Count + 7) / 8];
        var numbers = MemoryMarshal.Cast<Eight, float>(_boxes.AsSpan());
        for (var index = 0; index < muscles.Count; index++)
        {
            var (middle, half, thick) = muscles[index].Form.Envelope;
            ReadOnlySpan<float> values = [middle.X, middle.Y, middle.Z, half.X, half.Y, half.Z, thick + muscles[index].Blend];
            for (var value = 0; value < values.Length; value++) numbers[(((index / 8 * 7) + value) * 8) + (index % 8)] = values[value];
        }
    }

    /// <summary>How many answers <see cref="Measure"/> writes.</summary>
    public int Room => _boxes.Length * 8;

    /// <summary>A muscle changes no distance that is below its answer.</summary>
    public void Measure(Vector3 point, Span<float> least)
    {
        var (x, y, z) = (Vector256.Create(point.X), Vector256.Create(point.Y), Vector256.Create(point.Z));
        var answers = MemoryMarshal.Cast<float, Vector256<float>>(least);
        for (var index = 0; index < _boxes.Length; index++)
        {
            ref readonly var box = ref _boxes[index];
            var toX = Vector256.Max(Vector256.Abs(x - box.X) - box.HalfX, Vector256<float>.Zero);
            var toY = Vector256.Max(Vector256.Abs(y - box.Y) - box.HalfY, Vector256<float>.Zero);
            var toZ = Vector256.Max(Vector256.Abs(z - box.Z) - box.HalfZ, Vector256<float>.Zero);
            answers[index] = Vector256.Sqrt((toX * toX) + (toY * toY) + (toZ * toZ)) - box.Thick;
        }
    }

    private struct Eight
    {
        public Vector256<float> X, Y, Z, HalfX, HalfY, HalfZ, Thick;
    }
}
