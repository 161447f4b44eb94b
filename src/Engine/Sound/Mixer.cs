using System.Numerics;

namespace Engine;

/// <summary>
/// Adds all voices up, block by block, on whatever thread feeds the loudspeakers: slow frames leave no holes. Music steps back for the
/// fight and the fight for cues, the surroundings answer, and nothing gets louder than can be played.
/// </summary>
public sealed class Mixer
{
    public const int Rate = 48000;

    internal const int BlockSize = 128;
    internal const float BlockSeconds = (float)BlockSize / Rate;

    /// <summary>The peak of the buses above at which a bus has stepped back as far as it does.</summary>
    private const float LoudPeak = 0.3f;
    private const float StepBackSeconds = 0.03f;
    private const float ReturnSeconds = 0.7f;

    /// <summary>By <see cref="SoundBus"/>: the gain that is left then.</summary>
    private static readonly float[] LeastGains = [1, 0.6f, 0.55f];

    private readonly float[] _gains = [1, 1, 1];
    private readonly Vector4[] _bus = new Vector4[BlockSize];

    /// <summary>Left, right and what goes to the surroundings.</summary>
    private readonly Vector4[] _sum = new Vector4[BlockSize];
    private readonly Vector2[] _block = new Vector2[BlockSize];
    private readonly Reverb _reverb = new();
    private readonly Limiter _limiter = new();
    private readonly DeepEnd _deepEnd = new();
    private int _read = BlockSize;

    /// <summary>More than may be held at once: the rest is for those that fade.</summary>
    internal Voice[] Voices { get; } = [.. Enumerable.Range(0, 64).Select(static _ => new Voice())];

    /// <summary>What comes next, left and right, within -1 and 1.</summary>
    public void Read(Span<Vector2> frames)
    {
        foreach (ref var frame in frames)
        {
            if (_read == BlockSize) MixBlock();
            frame = _block[_read++];
        }
    }

    private void MixBlock()
    {
        Array.Clear(_sum);
        var peak = 0f;
        for (var bus = SoundBus.Cues; bus <= SoundBus.Music; bus++) peak = MathF.Max(peak, AddBus(bus, peak));
        for (var index = 0; index < BlockSize; index++) _block[index] = _sum[index].AsVector2() + _reverb.Next(_sum[index].Z);
        _limiter.Limit(_block);
        _read = 0;
    }

    /// <summary>Gives the bus's own peak.</summary>
    private float AddBus(SoundBus bus, float peakAbove)
    {
        Array.Clear(_bus);
        foreach (var voice in Voices)
        {
            if (voice.IsPlaying && voice.Bus == bus) voice.AddTo(_bus);
        }

        if (bus == SoundBus.World) _deepEnd.Thin(_bus);
        ref var gain = ref _gains[(int)bus];
        var wanted = float.Lerp(1, LeastGains[(int)bus], MathF.Min(1, peakAbove / LoudPeak));
        var change = (wanted - gain) / (wanted < gain ? StepBackSeconds : ReturnSeconds) / Rate;
        var peak = Vector4.Zero;
        for (var index = 0; index < BlockSize; index++)
        {
            _sum[index] += _bus[index] * (gain += change);
            peak = Vector4.Max(peak, Vector4.Abs(_bus[index]));
        }

        return MathF.Max(peak.X, peak.Y);
    }
}
