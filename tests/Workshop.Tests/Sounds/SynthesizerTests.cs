using System.Numerics;
using Workshop;

namespace Workshop.Tests.Sounds;

public sealed class SynthesizerTests
{
    [Fact]
    public void EveryDescribedSoundIsHeardAndStaysInBounds()
    {
        var folder = Path.Combine(ContentBuilder.FindAbove().ContentFolder, "sounds");
        foreach (var file in Directory.EnumerateFiles(folder, "*.json"))
        {
            foreach (var (name, plan) in Description.Read<Dictionary<string, SoundPlan>>(file))
            {
                var samples = Synthesizer.Play(plan, plan.Takes - 1);
                Assert.True(samples.All(float.IsFinite), name);
                Assert.Equal(plan.Loudness, samples.Max(MathF.Abs), 0.05f);
            }
        }
    }

    [Fact]
    public void ALoopEndsWhereItBegins()
    {
        var hum = new Tone { Pitch = new Vector2(110, 110), Seconds = 1, Decay = 0, Attack = 0.001f };
        var loop = Synthesizer.Play(new SoundPlan { Loops = true, Tones = [hum] });
        var largestStep = loop.Zip(loop.Skip(1), (a, b) => MathF.Abs(a - b)).Max();

        Assert.InRange(MathF.Abs(loop[0] - loop[^1]), 0, largestStep * 1.5f);
    }

    [Fact]
    public void LayersOfAPieceStayTogetherAndRingOverItsEnd()
    {
        var plan = new MusicPlan
        {
            Tempo = 120, Chords = [[0, 4], [7]], Instruments = { ["bell"] = new Tone { Pitch = Vector2.One, Seconds = 0.5f } },
        };
        var last = Synthesizer.Play(plan, [new MusicPart { Instrument = "bell", Steps = new string('.', 31) + "0" }]);
        var all = Synthesizer.Play(plan, [new MusicPart { Instrument = "bell", Steps = "x..." }]);

        Assert.Equal((4 * Synthesizer.Rate, 4 * Synthesizer.Rate), (last.Length, all.Length));
        Assert.Contains(last[..1000], sample => sample != 0);
        Assert.Throws<DescriptionException>(() => Synthesizer.Play(plan, [new MusicPart { Instrument = "gong", Steps = "0" }]));
    }
}
