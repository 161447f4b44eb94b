/*
 * Renders a tone into samples: one or three detuned voices are summed, dulled by a low-pass,
 * driven into saturation, thinned by a high-pass and shaped by loudness. Play runs this chain for
 * each sample, but works out pitch, filter edge and loudness only at every Stride-th one. Phases
 * and both filters carry their state from sample to sample, so samples must be made in order.
 */
using Engine;

namespace Workshop;

/// <summary>Makes the samples of one tone.</summary>
internal static class Oscillator
{
    private const int Rate = Synthesizer.Rate;

    /// <summary>What slides is worked out anew after so many samples.</summary>
    private const int Stride = 8;

    /// <param name="tone">What to play.</param>
    /// <param name="bend">A factor on its pitch.</param>
    /// <param name="random">For noise, and whatever else differs from take to take.</param>
    public static float[] Play(Tone tone, float bend, SeededRandom random)
    {
        var samples = new float[(int)(tone.Seconds * Rate)];
        Span<double> phases = tone.Chorus > 0 ? [0, random.Value(), random.Value()] : [0];
        var (below, above) = (new Filter(), new Filter());
        // This edge doesn't slide, so it is tuned once; at 0 the filter passes everything
        // unchanged.
        above.Tune(tone.Above, 0);
        float step = 0, loudness = 0, wander = 0, clang = 0;
        double clangPhase = 0;
        for (var index = 0; index < samples.Length; index++)
        {
            var (time, share) = (index / (float)Rate, index / (float)samples.Length);
            if (index % Stride == 0)
            {
                // Snap makes the slide hurry at first and still end at 1: with Snap 3 it has gone
                // 0.82 of the way at half time.
                var slid = tone.Snap > 0 ? (1 - MathF.Exp(-tone.Snap * share)) / (1 - MathF.Exp(-tone.Snap)) : share;
                if (tone.Rough > 0) wander += (random.Range(-8, 8) - wander) * 0.06f;
                // Cycles for each sample, not hertz, so adding it up gives the phase in turns.
                step = Slide(tone.Pitch, slid) * bend / Rate
                    * (1 + (tone.Vibrato.Y * MathF.Sin(time * tone.Vibrato.X * MathF.Tau)) + (tone.Rough * wander));
                below.Tune(Slide(tone.Below, slid), tone.Resonance);
                loudness = MathF.Exp(-tone.Decay * share);
                // Overtones die first.
                clang = tone.Clang.Y * loudness / MathF.Tau;
                // Comes after clang is set, so Swing moves the loudness but not the overtones. A
                // depth of 0.4 swings between 1 and 0.6.
                loudness *= 1 - (tone.Swing.Y * (0.5f + (0.5f * MathF.Sin(time * tone.Swing.X * MathF.Tau))));
            }

            clangPhase += step * tone.Clang.X;
            var shift = clang == 0 ? 0 : clang * Math.Sin(clangPhase * Math.Tau);
            var value = 0f;
            for (var player = 0; player < phases.Length; player++)
            {
                // The voices run at 1, 1 + Chorus and 1 - 0.86 * Chorus times the pitch. The shift
                // is added outside the stored phase, so it never piles up.
                var phase = (phases[player] += step * (1 + (tone.Chorus * player * (player == 1 ? 1 : -0.43)))) + shift;
                // Floor also brings a phase that the shift made negative back into 0 to 1.
                value += ValueOf(tone.Wave, (float)(phase - Math.Floor(phase)), step, random);
            }

            value = below.Pass(value / MathF.Sqrt(phases.Length)).Low;
            if (tone.Drive > 0) value = MathF.Tanh(value * (1 + tone.Drive));
            // A decaying tone also fades over its last eighth, since the exponential never reaches
            // zero and would end in a click: at share 0.95 the factor is 0.4.
            var edges = MathF.Min(1, time / tone.Attack) * (tone.Decay > 0 ? MathF.Min(1, (1 - share) * 8) : 1);
            samples[index] = above.Pass(value).High * loudness * edges * tone.Gain;
        }

        return samples;
    }

    /// <summary>
    /// Slides by equal ratios, as the ear hears pitch: from 110 to 440, halfway is 220. The first
    /// end is a divisor and must not be zero.
    /// </summary>
    private static float Slide(System.Numerics.Vector2 ends, float share) => ends.X * MathF.Pow(ends.Y / ends.X, share);

    /// <summary>
    /// Noise ignores the phase. The last case gives single clicks, which come more densely as the
    /// pitch rises.
    /// </summary>
    private static float ValueOf(Wave wave, float phase, float step, SeededRandom random) => wave switch
    {
        Wave.Sine => MathF.Sin(phase * MathF.Tau),
        Wave.Triangle => (4 * MathF.Abs(((phase + 0.75f) % 1) - 0.5f)) - 1,
        Wave.Saw => Saw(phase, step),
        Wave.Square => 0.8f * (Saw((phase + 0.5f) % 1, step) - Saw(phase, step)),
        Wave.Noise => random.Range(-1, 1),
        _ => random.Value() < step ? random.Range(-6, 6) : 0,
    };

    /// <summary>With its jump rounded over two samples: a sharp one folds back as tones that belong to no note.</summary>
    private static float Saw(float phase, float step)
    {
        // Each is above zero only within one step of the jump. Right at it, -1 + 1 and 1 - 1 both
        // give 0, so the two sides meet.
        var (after, before) = (MathF.Max(0, 1 - (phase / step)), MathF.Max(0, 1 - ((1 - phase) / step)));
        return (2 * phase) - 1 + (after * after) - (before * before);
    }

    /// <summary>Parts a wave at an edge, by 12 dB an octave; it stays calm while the edge moves.</summary>
    private struct Filter
    {
        private float _rate, _damping, _band, _low;

        /// <summary>
        /// The tangent runs off to infinity at half the rate, hence the cap at 0.47. The stored
        /// state is left alone, so retuning doesn't break the wave.
        /// </summary>
        public void Tune(float hertz, float resonance) =>
            (_rate, _damping) = (MathF.Tan(MathF.PI * MathF.Min(hertz / Rate, 0.47f)), 1 / (0.65f + resonance));

        public (float Low, float High) Pass(float value)
        {
            // All three outputs depend on each other within one sample, so high is solved first
            // from the stored state, and band and low follow from it in that order.
            var high = (value - ((_damping + _rate) * _band) - _low) / (1 + (_rate * (_damping + _rate)));
            var band = (_rate * high) + _band;
            var low = (_rate * band) + _low;
            (_band, _low) = (band + (_rate * high), low + (_rate * band));
            return (low, high);
        }
    }
}
