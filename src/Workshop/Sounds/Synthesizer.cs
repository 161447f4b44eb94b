using System.Numerics;
using Engine;

namespace Workshop;

/// <summary>Turns plans of sounds and music into samples from -1 to 1.</summary>
public static class Synthesizer
{
    public const int Rate = 32000;

    private const float LoopFade = 0.2f;

    /// <param name="plan">What to play.</param>
    /// <param name="take">Each take of a sound differs a little.</param>
    public static float[] Play(SoundPlan plan, int take = 0)
    {
        var random = new SeededRandom(7 + (take * 31));
        var bend = take == 0 ? 1 : random.Range(0.94f, 1.06f);
        var seconds = plan.Tones.Max(tone => tone.Delay + tone.Seconds) + (plan.Echo.Y > 0 ? plan.Echo.X * 2 : 0);
        var samples = new float[(int)(seconds * Rate)];
        foreach (var tone in plan.Tones) Add(samples, tone, (int)(tone.Delay * Rate), bend, 1, random, false);
        if (plan.Echo.Y > 0) AddEcho(samples, plan.Echo);
        return Finish(plan.Loops ? CloseLoop(samples) : samples, plan.Loudness, !plan.Loops);
    }

    /// <summary>One layer of a piece. All layers are equally long, and what rings on at the end is heard at the start.</summary>
    public static float[] Play(MusicPlan plan, MusicPart[] parts)
    {
        var step = 60 / plan.Tempo / 4;
        var steps = plan.Chords.Length * 16;
        var samples = new float[(int)(steps * step * Rate)];
        var random = new SeededRandom(11);
        foreach (var part in parts)
        {
            if (!plan.Instruments.TryGetValue(part.Instrument, out var instrument)) throw new DescriptionException($"There is no instrument \"{part.Instrument}\".");
            for (var at = 0; at < steps; at++)
            {
                var sign = part.Steps[at % part.Steps.Length];
                if (sign == '.') continue;
                var chord = plan.Chords[at / 16];
                var (first, last) = sign == 'x' ? (0, chord.Length - 1) : (sign - '0', sign - '0');
                for (var note = first; note <= last; note++)
                {
                    var semitones = chord[note % chord.Length] + (12 * ((note / chord.Length) + part.Octave));
                    // Drums keep the pitch that they are described with.
                    var pitch = instrument.Pitch.X > 1 ? 1 : plan.Root * MathF.Pow(2, semitones / 12f);
                    Add(samples, instrument, (int)(at * step * Rate), pitch, part.Gain * random.Range(0.85f, 1), random, true);
                }
            }
        }

        // The same for all layers, so that they keep their balance.
        for (var index = 0; index < samples.Length; index++) samples[index] = MathF.Tanh(samples[index] * 0.5f);
        return samples;
    }

    private static void Add(float[] samples, Tone tone, int start, float bend, float gain, SeededRandom random, bool wraps)
    {
        var count = (int)(tone.Seconds * Rate);
        double phase = 0;
        float low = 0, lower = 0, under = 0;
        for (var index = 0; index < count; index++)
        {
            var target = start + index;
            if (target >= samples.Length)
            {
                if (!wraps) break;
                target %= samples.Length;
            }

            var (time, share) = (index / (float)Rate, index / (float)count);
            var pitch = tone.Pitch.X * MathF.Pow(tone.Pitch.Y / tone.Pitch.X, share) * bend;
            if (tone.Vibrato.Y > 0) pitch *= 1 + (tone.Vibrato.Y * MathF.Sin(time * tone.Vibrato.X * MathF.Tau));
            phase += pitch / Rate;
            phase -= Math.Floor(phase);
            var value = ValueOf(tone.Wave, (float)phase, random);
            // Two gentle filters after each other, then what lies too deep is taken away.
            var cutoff = 1 - MathF.Exp(-MathF.Tau * tone.Below.X * MathF.Pow(tone.Below.Y / tone.Below.X, share) / Rate);
            low += (value - low) * cutoff;
            lower += (low - lower) * cutoff;
            under += (lower - under) * (1 - MathF.Exp(-MathF.Tau * tone.Above / Rate));
            value = lower - under;
            if (tone.Drive > 0) value = MathF.Tanh(value * (1 + tone.Drive));
            if (tone.Swing.Y > 0) value *= 1 - (tone.Swing.Y * (0.5f + (0.5f * MathF.Sin(time * tone.Swing.X * MathF.Tau))));
            var loudness = MathF.Min(1, time / tone.Attack) * MathF.Exp(-tone.Decay * share);
            if (tone.Decay > 0) loudness *= MathF.Min(1, (1 - share) * 8);
            samples[target] += value * loudness * tone.Gain * gain;
        }
    }

    private static float ValueOf(Wave wave, float phase, SeededRandom random) => wave switch
    {
        Wave.Sine => MathF.Sin(phase * MathF.Tau),
        Wave.Triangle => (4 * MathF.Abs(phase - 0.5f)) - 1,
        Wave.Saw => (2 * phase) - 1,
        Wave.Square => phase < 0.5f ? 0.8f : -0.8f,
        _ => (random.Value() * 2) - 1,
    };

    private static void AddEcho(float[] samples, Vector2 echo)
    {
        var away = (int)(echo.X * Rate);
        for (var index = away; index < samples.Length; index++) samples[index] += samples[index - away] * echo.Y;
    }

    /// <summary>What would come after the end fades out over the beginning.</summary>
    private static float[] CloseLoop(float[] samples)
    {
        var fade = Math.Min((int)(LoopFade * Rate), samples.Length / 3);
        var loop = samples[..^fade];
        for (var index = 0; index < fade; index++)
        {
            var (sine, cosine) = MathF.SinCos(index / (float)fade * MathF.PI / 2);
            loop[index] = (loop[index] * sine) + (samples[loop.Length + index] * cosine);
        }

        return loop;
    }

    private static float[] Finish(float[] samples, float loudness, bool fades)
    {
        var peak = samples.Max(MathF.Abs);
        var factor = peak > 0 ? loudness / peak : 0;
        const int end = Rate / 200;
        for (var index = 0; index < samples.Length; index++)
        {
            samples[index] *= factor;
            if (fades) samples[index] *= MathF.Min(1, (samples.Length - index) / (float)end);
        }

        return samples;
    }
}
