using System.Numerics;
using Client.Sound;
using Engine;
using Tharnfall.Play;

namespace Tharnfall.Tests;

/// <summary>The game's beams, flames and saws as they come out of the loudspeakers.</summary>
public sealed class BeamSoundTests
{
    [Fact]
    public void ABeamHumsAsDeepAfterSecondsAsAtItsStart()
    {
        using var runtime = new Runtime();
        using var content = PlayedContent.Open(runtime);
        var beams = runtime.Content!.Load<AudioDb>(AudioDb.FileName).Events
            .FindAll(static sound => sound.Loops && sound.Path.StartsWith("event:/Weapons/", StringComparison.Ordinal));

        Assert.All(beams, beam =>
        {
            var sound = new MixedSound(runtime);
            sound.Add(beam);
            sound.Create(beam.Path).Start();
            var atStart = HearDeepShare(seconds: 1);
            HearDeepShare(seconds: 3);
            Assert.InRange(HearDeepShare(seconds: 1) / atStart, 0.5, 1.5);

            double HearDeepShare(int seconds)
            {
                var heard = new Vector2[seconds * Mixer.Rate];
                sound.Mixer.Read(heard);
                return new MixSpectrum(Array.ConvertAll(heard, static frame => frame.X), Mixer.Rate).DeepShare;
            }
        });
    }
}
