using System.Numerics;

namespace Tharnfall.Play;

/// <summary>
/// Where a recording has its energy, and how dense its deep end is. A wall of noise is deep energy without a pause: single thumps leave
/// most moments nearly free, and then everything above is heard.
/// </summary>
public sealed class MixSpectrum
{
    /// <summary>Hertz below which the deep end lies.</summary>
    public const int Deep = 300;

    /// <summary>Samples of a moment; at 48 kHz 85 ms.</summary>
    private const int Window = 4096;

    /// <summary>A moment counts as full when its deep end is louder than this.</summary>
    private const double FullLevel = -30;

    private static readonly int[] Edges = [30, 80, 150, Deep, 600, 1200, 2400, 4800, 9600, 20000];

    private readonly double[] _bands = new double[Edges.Length - 1];
    private readonly List<(double Deep, double Above)> _moments = [];

    public MixSpectrum(ReadOnlySpan<float> samples, int rate)
    {
        var wave = new Complex[Window];
        for (var start = 0; start + Window <= samples.Length; start += Window / 2)
        {
            for (var index = 0; index < Window; index++)
                wave[index] = samples[start + index] * (0.5 - (0.5 * Math.Cos(Math.Tau * index / Window)));
            Transform(wave);
            var (deep, above) = (0.0, 0.0);
            for (var bin = 1; bin < Window / 2; bin++)
            {
                // Both halves of the spectrum, and what the window's slopes have taken: the sum is the moment's mean square.
                var (pitch, power) = ((double)bin * rate / Window, 2 * Square(wave[bin]) / (0.375 * Window * Window));
                if (pitch < Deep) deep += power;
                else above += power;
                var band = Array.FindLastIndex(Edges, edge => edge <= pitch);
                if (band >= 0 && band < _bands.Length) _bands[band] += power;
            }

            _moments.Add((deep, above));
        }
    }

    /// <summary>Of all energy.</summary>
    public double DeepShare => _moments.Sum(moment => moment.Deep) / Math.Max(_moments.Sum(moment => moment.Deep + moment.Above), 1e-12);

    /// <summary>The share of moments in which the deep end is loud and outweighs everything above.</summary>
    public double FullMoments =>
        _moments.Count == 0
            ? 0
            : (double)_moments.Count(moment => moment.Deep > moment.Above && Decibels(moment.Deep) > FullLevel) / _moments.Count;

    public override string ToString()
    {
        var (all, deep) = (_bands.Sum(), _moments.Select(moment => Decibels(moment.Deep)).Order().ToArray());
        var bands = string.Join(", ", _bands.Select((power, band) => $"{Edges[band]} Hz {power / all:P0}"));
        var (low, middle, high) = (deep[deep.Length / 10], deep[deep.Length / 2], deep[deep.Length * 9 / 10]);
        return $"""
            below {Deep} Hz: {DeepShare:P0} of the energy; a wall in {FullMoments:P0} of the moments
              level there  {low:0} dB in the quietest tenth, middle {middle:0}, {high:0} in the loudest tenth
              from         {bands}
            """;
    }

    private static double Decibels(double power) => 10 * Math.Log10(power + 1e-12);

    private static double Square(Complex value) => (value.Real * value.Real) + (value.Imaginary * value.Imaginary);

    /// <summary>The usual fast one, in place; the length must be a power of two.</summary>
    private static void Transform(Complex[] wave)
    {
        for (int index = 1, other = 0; index < wave.Length; index++)
        {
            var bit = wave.Length >> 1;
            for (; (other & bit) != 0; bit >>= 1) other ^= bit;
            other ^= bit;
            if (index < other) (wave[index], wave[other]) = (wave[other], wave[index]);
        }

        for (var size = 2; size <= wave.Length; size *= 2)
        {
            var turn = Complex.FromPolarCoordinates(1, -Math.Tau / size);
            for (var start = 0; start < wave.Length; start += size)
            {
                var factor = Complex.One;
                for (var index = start; index < start + (size / 2); index++, factor *= turn)
                {
                    var (even, odd) = (wave[index], wave[index + (size / 2)] * factor);
                    (wave[index], wave[index + (size / 2)]) = (even + odd, even - odd);
                }
            }
        }
    }
}
