using System.Numerics;

namespace Engine;

/// <summary>What rocks and cliffs throw back: eight delays that feed each other, duller with every round, different for each ear.</summary>
internal sealed class Reverb
{
    /// <summary>Until it has fallen by 60 dB.</summary>
    private const float Seconds = 1.5f;

    /// <summary>Shares by which the two filters follow their input; the deep end is taken away because it would only boom.</summary>
    private const float Brightness = 0.45f;
    private const float Depth = 0.025f;

    /// <summary>Keeps the dying tail from numbers so small that processors slow down on them.</summary>
    private const float Floor = 1e-12f;

    // Lengths without a common divisor, so that no pitch rings. The first ones smear the attack before it goes round.
    private readonly Delay[] _smears = [new(241), new(587), new(947)];
    private readonly Delay[] _walls = [new(1559), new(1907), new(2311), new(2729), new(3203), new(3727), new(4271), new(4933)];
    private readonly float[] _returns = new float[8];
    private float _deep;

    public Vector2 Next(float input)
    {
        _deep += (input + Floor - _deep) * Depth;
        input += Floor - _deep;
        foreach (var smear in _smears)
        {
            var (earlier, fed) = (smear.Oldest, input + Floor + (smear.Oldest * 0.6f));
            smear.Push(fed);
            input = earlier - (fed * 0.6f);
        }

        var sum = 0f;
        for (var index = 0; index < _walls.Length; index++)
            sum += _returns[index] += ((_walls[index].Oldest * _walls[index].Kept) - _returns[index]) * Brightness;
        // Each delay gets its neighbour's return, mirrored at the mean of all: that mixes them and neither adds nor loses energy.
        for (var index = 0; index < _walls.Length; index++)
            _walls[index].Push(_returns[(index + 1) % _walls.Length] - (sum * 2 / _walls.Length) + (index % 3 == 0 ? -input : input));
        return 0.4f * new Vector2(
            _returns[0] - _returns[2] + _returns[5] - _returns[7], _returns[1] - _returns[3] + _returns[4] - _returns[6]);
    }

    private sealed class Delay(int length)
    {
        private readonly float[] _samples = new float[length];
        private int _at;

        /// <summary>The share that survives one round.</summary>
        public float Kept { get; } = MathF.Pow(0.001f, length / (Seconds * Mixer.Rate));

        public float Oldest => _samples[_at];

        public void Push(float sample)
        {
            _samples[_at] = sample;
            if (++_at == _samples.Length) _at = 0;
        }
    }
}
