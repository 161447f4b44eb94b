/*
 * Calls a costly function once for each grid point, then answers At by blending the four samples
 * around a place.
 */
namespace Workshop;

/// <summary>A function of the ground plan, sampled once on a square grid: heights, distances to a river.</summary>
internal sealed class Relief
{
    private readonly float[] _values;
    private readonly float _half;
    private readonly int _side;

    public Relief(float half, float spacing, Func<float, float, float> function)
    {
        _half = half;
        // The step is worked out again from the count, so the last sample falls on +half: half 10
        // and spacing 3 give 7 samples, 3.33 apart.
        _side = (int)(2 * half / spacing) + 1;
        _values = new float[_side * _side];
        var step = 2 * half / (_side - 1);
        // Rows run in parallel, so the function must bear being called from several threads.
        Parallel.For(0, _side, row =>
        {
            for (var column = 0; column < _side; column++)
                _values[(row * _side) + column] = function((column * step) - half, (row * step) - half);
        });
    }

    public float At(float x, float z)
    {
        var (u, v) = (Place(x), Place(z));
        var (column, row) = ((int)u, (int)v);
        var at = (row * _side) + column;
        u -= column;
        return Solids.Mix(
            Solids.Mix(_values[at], _values[at + 1], u), Solids.Mix(_values[at + _side], _values[at + _side + 1], u), v - row);
    }

    /// <summary>
    /// Stopping just short of the last sample keeps column + 1 and row + 1 inside the array; places
    /// beyond the grid get the value at its edge.
    /// </summary>
    private float Place(float along) => Math.Clamp((along + _half) / (2 * _half) * (_side - 1), 0, _side - 1.001f);
}
