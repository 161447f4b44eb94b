using Engine;

namespace Workshop;

/// <summary>Turns the plan of a sound into samples from -1 to 1.</summary>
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
        var seconds = plan.Loop > 0 ? plan.Loop : plan.Tones.Max(tone => tone.Delay + tone.Seconds) + plan.Echo.X;
        var samples = new float[(int)(seconds * Rate) + (plan.Loop > 0 ? 0 : 1)];
        foreach (var tone in plan.Tones)
        {
            var played = plan.Loop > 0 ? PlayLoop(tone, plan.Loop, random) : Oscillator.Play(tone, bend, random);
            Add(samples, played, (int)(tone.Delay * Rate), 1);
        }

        if (plan.Drive > 0)
        {
            Scale(samples, plan.Drive);
            for (var index = 0; index < samples.Length; index++) samples[index] = MathF.Tanh(samples[index]);
        }

        if (plan.Echo.Y > 0) AddEcho(samples, plan.Echo);
        Scale(samples, plan.Loudness);
        return samples;
    }

    /// <summary>What reaches over the end is heard at the start.</summary>
    internal static void Add(float[] samples, float[] part, int start, float gain)
    {
        for (var index = 0; index < part.Length; index++) samples[(start + index) % samples.Length] += part[index] * gain;
    }

    /// <summary>What would come after the end fades out over the beginning.</summary>
    private static float[] PlayLoop(Tone tone, float seconds, SeededRandom random)
    {
        var samples = Oscillator.Play(tone with { Seconds = seconds + LoopFade, Decay = 0 }, 1, random);
        var loop = samples[..(int)(seconds * Rate)];
        var fade = Math.Min(samples.Length - loop.Length, loop.Length);
        // Two stretches of noise add up by their power, two of the same wave by their height.
        var power = tone.Wave is Wave.Noise or Wave.Crackle || tone.Rough > 0 ? 0.5f : 1;
        for (var index = 0; index < fade; index++)
        {
            var share = index / (float)fade;
            loop[index] = (loop[index] * MathF.Pow(share, power)) + (samples[loop.Length + index] * MathF.Pow(1 - share, power));
        }

        return loop;
    }

    /// <summary>Rock gives back only the dull part.</summary>
    private static void AddEcho(float[] samples, Vector2 echo)
    {
        var (dry, away, dull) = ((float[])samples.Clone(), (int)(echo.X * Rate), 0f);
        for (var index = away; index < samples.Length; index++) samples[index] += (dull += (dry[index - away] - dull) * 0.25f) * echo.Y;
    }

    private static void Scale(float[] samples, float peak)
    {
        var factor = peak / MathF.Max(samples.Max(MathF.Abs), 1e-9f);
        for (var index = 0; index < samples.Length; index++) samples[index] *= factor;
    }
}
