using System.Numerics;

namespace Engine.Tests.Sound;

/// <summary>What would come out of the loudspeakers, with hums for sounds.</summary>
public sealed class MixedSoundTests : IDisposable
{
    private const int Deep = 100;
    private const string Music = "event:/Music/Theme";

    private readonly Runtime _runtime = new();
    private readonly MixedSound _sound;

    public MixedSoundTests()
    {
        _sound = new MixedSound(_runtime);
        // The ear looks along x, so that z is to its left.
        new SceneObject("Ear").AddComponent<Camera>().Transform.LookAt(Vector3.UnitX);
        _sound.Update();
    }

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void ASoundComesFromItsSideAndFadesWithDistance()
    {
        var hum = Start(new SoundEvent { Path = "hum", Loops = true, Reach = 80 });
        var (near, left, far, gone) = (At(new(10, 0, 0)), At(new(0, 0, 10)), At(new(40, 0, 0)), At(new(80, 0, 0)));

        Assert.Equal(near.X, near.Y, 0.001f);
        Assert.InRange(left.X / left.Y, 4, 10);
        Assert.Equal(near.Length(), left.Length(), 0.01f);
        Assert.InRange(far.X / near.X, 0.2f, 0.35f);
        Assert.Equal(0, gone.X, 1e-4f);

        Vector2 At(Vector3 place)
        {
            hum.Position = place;
            Listen(0.1f);
            return Peak(Listen(0.1f));
        }
    }

    [Fact]
    public void WhoAimsFromHighAboveHearsHisCreatureAsUsual()
    {
        var gun = Start(new SoundEvent { Path = "gun", Loops = true, Reach = 80 });
        gun.Position = new Vector3(8, 0, 0);
        Listen(0.1f);
        var usual = Peak(Listen(0.1f));

        var camera = _runtime.Tracked<Camera>()[0];
        (camera.Transform.Position, camera.Followed) = (new Vector3(40, 50, 0), new Vector4(8, 0, 0, 2));
        Listen(0.1f);
        Assert.InRange(Peak(Listen(0.1f)).Length() / usual.Length(), 0.9f, 1);
    }

    [Fact]
    public void ALongRumbleSinksAndAThumpAfterACalmIsWhole()
    {
        var rumble = Start(new SoundEvent { Path = "rumble", Loops = true, Reach = 80 }, Deep);
        var whole = Peak(Listen(0.1f)).X;
        Listen(5);
        Assert.InRange(Peak(Listen(0.1f)).X / whole, 0.05f, 0.4f);

        rumble.Stop();
        Listen(8);
        rumble.Start();
        Assert.InRange(Peak(Listen(0.1f)).X / whole, 0.9f, 1.1f);
    }

    [Fact]
    public void NothingClicksAtTheStartTheSeamAJumpOrTheEnd()
    {
        var hum = Start(new SoundEvent { Path = "hum", Loops = true, Reach = 80 }, Deep);
        List<Vector2> heard = [default, .. Listen(1.3f)];
        hum.Position = new Vector3(0, 0, 60);
        heard.AddRange(Listen(0.1f));
        hum.Position = default;
        heard.AddRange(Listen(0.1f));
        hum.Stop(withFade: false);
        heard.AddRange(Listen(0.1f));

        // The hum's own steepest step is 0.005.
        Assert.InRange(heard.Zip(heard.Skip(1), (a, b) => MathF.Abs(a.X - b.X)).Max(), 0.004f, 0.01f);
        Assert.Equal(0, heard[^1].X, 1e-6f);
    }

    [Fact]
    public void ACrowdNeverClipsAndLeavesRoomForWhatIsNear()
    {
        for (var kind = 0; kind < 100; kind++)
        {
            Start(new SoundEvent { Path = $"far {kind}", Reach = 80, Space = 0.3f }).Stop(false);
            Listen(0.02f);
        }

        for (var kind = 0; kind < 100; kind++) _sound.PlayOnce($"far {kind}", new Vector3(20, 0, 0));
        Assert.True(Start(new SoundEvent { Path = "near", Reach = 80 }).IsPlaying);
        Assert.InRange(Peak(Listen(0.4f)).X, 0.85f, 0.9f);
        Listen(4);
        Assert.Equal(0, Peak(Listen(0.1f)).X, 1e-4f);
    }

    [Fact]
    public void OfOneKindOnlyTheNearestAreHeard()
    {
        _sound.Add(WithHum(new SoundEvent { Path = "shot", Reach = 80, MostAtOnce = 2 }));
        var shots = new float[] { 50, 30, 60, 10 }.Select(distance =>
        {
            var shot = _sound.Create("shot");
            shot.Position = Vector3.UnitX * distance;
            shot.Start();
            return shot;
        }).ToArray();

        Assert.Equal([false, true, false, true], shots.Select(shot => shot.IsPlaying));
    }

    [Fact]
    public void MusicFollowsItsStateAndItsSliderAndStepsBackForTheFight()
    {
        var theme = WithHum(new SoundEvent { Path = Music, Loops = true });
        (theme.Layers[0].States, theme.Layers[0].Side) = ([1], -1);
        var music = Start(theme);
        Assert.Equal(0, Left(), 1e-4f);
        music.SetParameter("State", 1);
        Assert.Equal(0.5f, Left(), 0.01f);

        var beam = WithHum(new SoundEvent { Path = "beam", Loops = true, Reach = 80 });
        beam.Layers[0].Side = 1;
        Start(beam);
        Assert.InRange(Left(), 0.25f, 0.36f);

        // A world that stands still is silent.
        _runtime.Clock.TimeScale = 0;
        _sound.SetGroupVolume("vca:/Music", 0.5f);
        Assert.Equal(0.125f, Left(), 0.01f);

        float Left()
        {
            Listen(3);
            return Peak(Listen(0.1f)).X;
        }
    }

    [Fact]
    public void PlayingAllocatesNothing()
    {
        var again = Start(new SoundEvent { Path = "shot", Reach = 80, Space = 0.2f });
        var frames = new Vector2[800];
        Play();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Play();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        void Play()
        {
            for (var frame = 0; frame < 20; frame++)
            {
                _sound.PlayOnce("shot", Vector3.UnitX * frame);
                again.Start();
                _sound.Update();
                _sound.Mixer.Read(frames);
            }
        }
    }

    /// <summary>Half a second, which begins at its highest. Usually so high that nobody takes it for a rumble.</summary>
    private static SoundEvent WithHum(SoundEvent sound, int hertz = 2000)
    {
        var samples = Enumerable.Range(0, 16000).Select(index => 0.5f * MathF.Cos(index * MathF.Tau * hertz / 32000)).ToArray();
        if (sound.Layers.Count == 0) sound.Layers.Add(new SoundLayer { Clips = [SoundClip.FromSamples(samples, 32000)] });
        return sound;
    }

    private static Vector2 Peak(Vector2[] frames) => frames.Aggregate(Vector2.Zero, (peak, frame) => Vector2.Max(peak, Vector2.Abs(frame)));

    private ISoundInstance Start(SoundEvent sound, int hertz = 2000)
    {
        _sound.Add(WithHum(sound, hertz));
        var instance = _sound.Create(sound.Path);
        instance.Start();
        return instance;
    }

    private Vector2[] Listen(float seconds)
    {
        _sound.Update();
        var frames = new Vector2[(int)(seconds * Mixer.Rate)];
        _sound.Mixer.Read(frames);
        return frames;
    }
}
