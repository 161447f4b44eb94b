using System.Numerics;

namespace Engine.Desktop.Tests;

public class SoundTests
{
    [Fact]
    public void SoundsPlayOrStaySilentButNeverFail()
    {
        using var runtime = new Runtime();
        var sound = new MixedSound(runtime);
        using var loudspeakers = Loudspeakers.Open(sound.Mixer);
        var clip = SoundClip.FromSamples([.. Enumerable.Range(0, 2000).Select(index => MathF.Sin(index * 0.2f))], 22050);
        sound.Add(new SoundEvent { Path = "event:/UI/Click", Layers = [new SoundLayer { Clips = [clip] }] });
        sound.Add(new SoundEvent
        {
            Path = "event:/Music/Theme", Loops = true,
            Layers = [new SoundLayer { Clips = [clip] }, new SoundLayer { Clips = [clip], States = [2] }],
        });

        var music = sound.Create("event:/Music/Theme");
        music.Start();
        music.SetParameter("State", 2);
        for (var frame = 0; frame < 120; frame++)
        {
            sound.PlayOnce("event:/UI/Click", new Vector3(frame, 0, 0));
            sound.PlayOnce("event:/UI/Unknown");
            if (frame == 20) music.Stop();
            runtime.Step(1 / 60.0);
            sound.Update();
        }

        music.Release();
        Assert.False(music.IsPlaying);
        sound.SetGroupVolume("vca:/Music", 3);
        Assert.Equal(1, sound.GetGroupVolume("vca:/Music"));
    }
}
