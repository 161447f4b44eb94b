using Engine;

namespace Workshop;

/// <summary>Lets instruments play the parts of a piece of music.</summary>
public static class Sequencer
{
    private const int StepsInBar = 16;

    /// <summary>A tone whose pitch is below this counts in multiples of the note; drums keep theirs.</summary>
    private const float LowestDrum = 20;

    /// <summary>One layer of a piece. All layers are equally long, and what rings on at the end is heard at the start.</summary>
    /// <exception cref="DescriptionException">A part names an instrument, a sign or a bar that there isn't.</exception>
    public static float[] Play(MusicPlan plan, Dictionary<string, Tone[]> instruments, MusicPart[] parts)
    {
        var step = 60.0 / plan.Tempo / 4;
        var samples = new float[(int)(plan.Chords.Length * StepsInBar * step * Synthesizer.Rate)];
        var random = new SeededRandom(11);
        foreach (var part in parts)
        {
            var tones = instruments.GetValueOrDefault(part.Instrument)
                ?? throw new DescriptionException($"There is no instrument \"{part.Instrument}\".");
            foreach (var (at, held, semitones, force) in Notes(plan, part))
            {
                var hertz = plan.Root * MathF.Pow(2, part.Octave + (semitones / 12f));
                // No two strokes of a hand are alike.
                var gain = part.Gain * force * random.Range(0.85f, 1);
                foreach (var tone in tones)
                {
                    var note = tone.Pitch.X >= LowestDrum ? tone : tone with { Pitch = tone.Pitch * hertz, Below = tone.Below * hertz };
                    var played = Oscillator.Play(note with { Seconds = tone.Seconds + (float)(held * step) }, 1, random);
                    Synthesizer.Add(samples, played, (int)(((at * step) + tone.Delay) * Synthesizer.Rate), gain);
                }
            }
        }

        // The same for all layers, so that they keep their balance.
        for (var index = 0; index < samples.Length; index++) samples[index] = MathF.Tanh(samples[index] * 0.4f);
        return samples;
    }

    private static IEnumerable<(int At, int Held, int Semitones, float Force)> Notes(MusicPlan plan, MusicPart part)
    {
        var signs = part.Steps.Replace(" ", "", StringComparison.Ordinal);
        var (first, last) = part.Bars is [var from, var to] ? (from - 1, to) : (0, plan.Chords.Length);
        if (first < 0 || last > plan.Chords.Length || signs.Length == 0 || signs.Length % StepsInBar != 0)
            throw new DescriptionException($"The part of \"{part.Instrument}\" must be whole bars within the piece.");
        for (var at = first * StepsInBar; at < last * StepsInBar; at++)
        {
            var index = (at - (first * StepsInBar)) % signs.Length;
            var (sign, chord) = (signs[index], plan.Chords[at / StepsInBar]);
            var held = signs.Skip(index + 1).TakeWhile(static next => next == '-').Count();
            int[] notes = sign switch
            {
                '.' or '-' => [],
                'x' => chord,
                'o' => [0],
                >= '0' and <= '9' => [Climb(chord, sign - '0')],
                >= 'a' and <= 'n' => [Climb(plan.Scale, sign - 'a')],
                _ => throw new DescriptionException($"\"{sign}\" is no step that \"{part.Instrument}\" could play."),
            };
            foreach (var note in notes) yield return (at, held, note, sign == 'o' ? 0.45f : 1);
        }
    }

    private static int Climb(int[] notes, int number) => notes[number % notes.Length] + (12 * (number / notes.Length));
}
