using System.Numerics;

namespace Engine;

/// <summary>Runs through one clip at the mixer's rate.</summary>
internal struct Playhead(SoundClip clip, float pitch, bool loops)
{
    private readonly double _step = (double)clip.SamplesPerSecond * pitch / Mixer.Rate;
    private double _position;
    private float _smoothed;
    private float _deep;

    /// <summary>From 0 to 1, while its layer comes and goes.</summary>
    public float Level { get; set; }

    /// <summary>Those with which the last block ended.</summary>
    public Vector4 Gains { get; set; }

    /// <summary>How much of the clip has been played.</summary>
    public readonly float Share => (float)Math.Min(1, _position / clip.Samples.Length);

    /// <summary>False once the clip is over.</summary>
    /// <param name="bus">Gets one block.</param>
    /// <param name="gains">Reached at the block's end.</param>
    /// <param name="smoothing">1 leaves the clip as bright as it is.</param>
    /// <param name="thinning">0 leaves it as deep as it is.</param>
    public bool AddTo(Span<Vector4> bus, Vector4 gains, float smoothing, float thinning)
    {
        var samples = clip.Samples;
        if (gains != Vector4.Zero || Gains != Vector4.Zero)
        {
            var (gain, change) = (Gains, (gains - Gains) / bus.Length);
            for (var index = 0; index < bus.Length; index++)
            {
                _smoothed += (Read(samples, _position + (index * _step)) - _smoothed) * smoothing;
                _deep += (_smoothed - _deep) * thinning;
                bus[index] += (gain += change) * (_smoothed - _deep);
            }
        }

        Gains = gains;
        _position += bus.Length * _step;
        if (loops) _position %= samples.Length;
        return _position < samples.Length;
    }

    /// <summary>A curve through four samples; straight lines between two would hiss.</summary>
    private readonly float Read(ReadOnlySpan<short> samples, double position)
    {
        var at = (int)position;
        var share = (float)(position - at);
        float a = At(samples, at - 1), b = At(samples, at), c = At(samples, at + 1), d = At(samples, at + 2);
        var curve = c - a + (share * ((2 * a) - (5 * b) + (4 * c) - d + (share * ((3 * (b - c)) + d - a))));
        return (b + (0.5f * share * curve)) / short.MaxValue;
    }

    private readonly float At(ReadOnlySpan<short> samples, int index) =>
        (uint)index < samples.Length ? samples[index] : loops ? samples[(index + samples.Length) % samples.Length] : 0;
}
