/*
 * Plays sounds and short pieces of music into arrays of samples and measures these: loudness,
 * pitch, length, silence and the jump between the ends. The described sounds come from the real
 * content folder, while the music tests use one small bell instrument built in Play.
 */
using System.Numerics;

namespace Workshop.Tests.Sounds;

public sealed class SynthesizerTests
{
    [Fact]
    public void EveryDescribedSoundIsHeardOnSmallLoudspeakersAndHasNoClickAtItsEnds()
    {
        var folder = Path.Combine(ContentBuilder.FindAbove().ContentFolder, "sounds");
        foreach (var file in Directory.EnumerateFiles(folder, "*.json"))
        {
            foreach (var (name, plan) in Description.Read<Dictionary<string, SoundPlan>>(file))
            {
                var samples = Synthesizer.Play(plan, plan.Takes - 1);
                var steps = samples.Zip(samples.Skip(1), (a, b) => MathF.Abs(a - b)).ToArray();
                Assert.True(samples.All(float.IsFinite), name);
                Assert.Equal(plan.Loudness, samples.Max(MathF.Abs), 0.01f);
                // The steps of a wave grow with its pitch: this is the mean pitch of its energy.
                var hertz = MathF.Sqrt(steps.Sum(step => step * step) / samples.Sum(sample =>
                    sample * sample)) * Synthesizer.Rate / MathF.Tau;
                Assert.True(hertz > 120, $"{name} lies around {hertz} Hz.");
                // A loop goes from its last sample straight to its first, so that jump may be as
                // large as any within it; other sounds have to end about where they began.
                Assert.True(MathF.Abs(samples[0] - samples[^1]) <= (plan.Loop > 0 ? steps.Max() : 0.01f), $"{name} clicks.");
            }
        }
    }

    [Fact]
    public void ALoopIsAsLoudAtItsSeamAsAnywhere()
    {
        var loop = Synthesizer.Play(new SoundPlan { Loop = 1, Tones = [new Tone { Pitch = new Vector2(200, 200) }] });

        // A fiftieth of a second holds four waves of 200 Hz, so each stretch contains full peaks.
        Assert.All(loop.Chunk(Synthesizer.Rate / 50), stretch => Assert.Equal(0.9f, stretch.Max(), 0.03f));
    }

    [Fact]
    public void LayersOfAPieceStayTogetherAndRingOverItsEnd()
    {
        // The note falls on the last of 32 steps, so its ring has to wrap round to the start of
        // the piece.
        var last = Play(new string('.', 31) + "0");
        var all = Play("x... x... x... x...");

        Assert.Equal((4 * Synthesizer.Rate, 4 * Synthesizer.Rate), (last.Length, all.Length));
        Assert.Contains(last[..1000], sample => sample != 0);
        Assert.Throws<DescriptionException>(() => Play("0..."));
        Assert.Throws<DescriptionException>(() => Play("0... .... .... ...z"));
    }

    [Theory]
    [InlineData("0", 110)]
    [InlineData("3", 277.2)]
    [InlineData("e", 164.8)]
    [InlineData("h", 220)]
    public void ASignPlaysItsNoteForAsLongAsItIsHeld(string sign, double hertz)
    {
        var samples = Play(sign + "--- ---- .... ....");
        var second = samples[..Synthesizer.Rate];

        // Each wave rises through zero once, so the crossings in one second are its hertz.
        Assert.Equal(hertz, second.Zip(second.Skip(1)).Count(pair => pair is ( < 0, >= 0)), 1.5);
        // Eight steps hold the note for one second and it rings for half a second more, so silence
        // is due from 1.5 seconds on.
        Assert.All(samples[(Synthesizer.Rate * 3 / 2)..(Synthesizer.Rate * 2)], sample => Assert.Equal(0, sample));
    }

    /// <summary>
    /// Two chords make 32 steps in four seconds, an eighth of a second each; shorter lines such as
    /// one of 16 steps repeat.
    /// </summary>
    private static float[] Play(string steps) => Sequencer.Play(
        new MusicPlan { Tempo = 120, Chords = [[0, 4], [7]] },
        new() { ["bell"] = [new Tone { Pitch = Vector2.One, Below = new Vector2(20), Seconds = 0.5f }] },
        [new MusicPart { Instrument = "bell", Steps = steps }]);
}
