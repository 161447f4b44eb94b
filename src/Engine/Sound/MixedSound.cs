using System.Numerics;

namespace Engine;

/// <summary>
/// Decides which events get a voice of the <see cref="Mixer"/>, and places them around the camera. Whoever has loudspeakers reads the
/// mixer; events that nobody added stay silent.
/// </summary>
public sealed class MixedSound : ISoundDevice
{
    /// <summary>An ear tells no more apart.</summary>
    private const int MostInTheWorld = 28;

    private readonly Runtime _runtime;
    private readonly Dictionary<string, SoundEvent> _events = [];
    private readonly Dictionary<string, float> _volumes = [];

    // Not the runtime's: whether there are loudspeakers must not change what is seen.
    private readonly Random _random = new();
    private (Vector3 Position, Quaternion Turn) _ear = (default, Quaternion.Identity);
    private bool _isSuspended;

    public MixedSound(Runtime runtime) =>
        (_runtime, Instances) = (runtime, new Spares<SoundInstance>(SoundInstance.Stock, () => new SoundInstance(this)));

    public Mixer Mixer { get; } = new();

    internal Spares<SoundInstance> Instances { get; }

    /// <exception cref="ArgumentException">It has too many layers, or one without a clip.</exception>
    public void Add(SoundEvent sound)
    {
        if (sound.Layers.Count is 0 or > Voice.MostLayers || sound.Layers.Exists(static layer => layer.Clips.Count == 0))
            throw new ArgumentException($"\"{sound.Path}\" needs 1 to {Voice.MostLayers} layers, each with a clip.", nameof(sound));
        _events[sound.Path] = sound;
    }

    public void PlayOnce(string eventName, Vector3? position = null)
    {
        // Nobody could ever stop a loop that was played this way.
        if (!_isSuspended && _events.TryGetValue(eventName, out var sound) && !sound.Loops) Start(sound, position, null);
    }

    public ISoundInstance Create(string eventName) => Instances.Take().Lend(_events.GetValueOrDefault(eventName));

    public void SetGroupVolume(string group, float volume) => _volumes[group] = Math.Clamp(volume, 0, 1);

    public float GetGroupVolume(string group) => _volumes.GetValueOrDefault(group, 1);

    public void Suspend() => _isSuspended = true;

    public void Resume() => _isSuspended = false;

    /// <summary>Call once a frame, when the camera has moved.</summary>
    public void Update()
    {
        // The last camera that draws onto the screen hears for the player.
        Camera? listener = null;
        foreach (var camera in _runtime.Tracked<Camera>())
        {
            if (camera.Target is null && (listener is null || camera.Depth > listener.Depth)) listener = camera;
        }

        if (listener is not null) _ear = (EarOf(listener), Quaternion.Conjugate(listener.Transform.Rotation));
        foreach (var voice in Mixer.Voices)
        {
            if (!voice.IsPlaying) continue;
            if (voice is { IsHeld: true, Owner: { } owner }) (voice.Position, voice.State) = (owner.Place, owner.State);
            voice.Hearing = Hear(voice.Sound, voice.Position, voice.Owner);
        }
    }

    /// <summary>Null where it would not be heard.</summary>
    internal Voice? Start(SoundEvent sound, Vector3? position, SoundInstance? owner)
    {
        var hearing = Hear(sound, position, owner);
        // A loop may come nearer, and is never started again: it always gets a voice and keeps it.
        if (!sound.Loops && ((hearing.Gain == 0 && owner is null) || !MakeRoom(sound, hearing.Gain))) return null;
        if (Array.Find(Mixer.Voices, static voice => !voice.IsPlaying) is not { } free) return null;
        (free.Owner, free.Position, free.State, free.Hearing) = (owner, position, owner?.State ?? 0, hearing);
        free.Start(sound, _random);
        return free;
    }

    /// <summary>Where too many of its kind or in all are heard, ends the faintest; false if that is the new one.</summary>
    private bool MakeRoom(SoundEvent sound, float weight)
    {
        var (alike, all) = (default(Crowd), default(Crowd));
        foreach (var voice in Mixer.Voices)
        {
            if (!voice.IsHeld) continue;
            if (voice.Sound == sound) alike.Add(voice);
            if (voice.Bus == SoundBus.World) all.Add(voice);
        }

        var faintest = alike.Count >= sound.MostAtOnce ? alike.Faintest
            : all.Count >= MostInTheWorld && sound.Bus == SoundBus.World ? all.Faintest : null;
        if (faintest?.Weight >= weight) return false;
        faintest?.Stop(Voice.Cut * 4);
        return true;
    }

    /// <summary>Who aims from high above still hears his own gun, and who comes to his creature.</summary>
    private static Vector3 EarOf(Camera camera)
    {
        var (place, followed) = (camera.Transform.Position, camera.Followed.AsVector3());
        if (camera.Followed.W <= 0) return place;
        return Vector3.Lerp(followed, place, MathF.Min(1, Hearing.Near / Vector3.Distance(place, followed)));
    }

    private Hearing Hear(SoundEvent sound, Vector3? position, SoundInstance? owner)
    {
        var slider = _isSuspended ? 0 : GetGroupVolume(sound.Bus == SoundBus.Music ? "vca:/Music" : "vca:/Sound");
        // Squared, half the slider is about half as loud to the ear.
        var volume = slider * slider * sound.Volume * (owner?.Volume ?? 1);
        // When the world stands still, as at the end of a match, nothing in it would ever stop a beam's hum and sizzle.
        if (sound.Bus == SoundBus.World) volume *= MathF.Min(1, _runtime.Clock.TimeScale);
        if (sound.Reach <= 0 || position is not { } place) return Hearing.Everywhere(sound).Times(volume);
        var away = Vector3.Transform(place - _ear.Position, _ear.Turn);
        // One number that is none would stay in the echo for good.
        return float.IsFinite(away.LengthSquared()) ? Hearing.Of(sound, away).Times(volume) : default;
    }

    private struct Crowd
    {
        public int Count { get; private set; }

        public Voice? Faintest { get; private set; }

        public void Add(Voice voice)
        {
            Count++;
            if (!voice.Sound.Loops && (Faintest is null || voice.Weight < Faintest.Weight)) Faintest = voice;
        }
    }
}
