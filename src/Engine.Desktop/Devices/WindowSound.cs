using System.Numerics;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>
/// Plays events through the machine's loudspeakers, placed around the camera. A machine without any stays silent; so do events that
/// nobody added.
/// </summary>
public sealed class WindowSound : ISoundDevice, IDisposable
{
    private const int MostVoices = 48;

    private readonly Runtime _runtime;
    private readonly bool _hasDevice;
    private readonly Dictionary<string, SoundEvent> _events = [];
    private readonly Dictionary<string, float> _volumes = [];
    private readonly Dictionary<(SoundClip Clip, bool Loops), Stack<Voice>> _idle = [];
    private readonly List<Instance> _playing = [];
    private int _voices;
    private bool _isSuspended;

    public WindowSound(Runtime runtime)
    {
        _runtime = runtime;
        if (!MayHaveLoudspeaker()) return;
        Raylib.InitAudioDevice();
        _hasDevice = Raylib.IsAudioDeviceReady();
    }

    public void Add(SoundEvent sound) => _events[sound.Path] = sound;

    public void PlayOnce(string eventName, Vector3? position = null)
    {
        if (!_hasDevice || _isSuspended || !_events.TryGetValue(eventName, out var sound)) return;
        // What nobody could hear, or would hear among all the others, needs no voice.
        if (_voices >= MostVoices || (position is { } at && Vector3.Distance(at, Listener().Position) > sound.Reach)) return;
        var instance = new Instance(this, sound);
        if (position is { } place) instance.Position = place;
        instance.Start();
    }

    public ISoundInstance Create(string eventName) => new Instance(this, _events.GetValueOrDefault(eventName));

    public void SetGroupVolume(string group, float volume) => _volumes[group] = Math.Clamp(volume, 0, 1);

    public float GetGroupVolume(string group) => _volumes.GetValueOrDefault(group, 1);

    public void Suspend()
    {
        _isSuspended = true;
        if (_hasDevice) Raylib.SetMasterVolume(0);
    }

    public void Resume()
    {
        _isSuspended = false;
        if (_hasDevice) Raylib.SetMasterVolume(1);
    }

    /// <summary>Call once a frame.</summary>
    public void Update()
    {
        if (_playing.Count == 0) return;
        var (place, side) = Listener();
        for (var index = _playing.Count - 1; index >= 0; index--)
        {
            if (_playing[index].Update(place, side, _runtime.Clock.UnscaledDeltaTime)) continue;
            _playing[index] = _playing[^1];
            _playing.RemoveAt(_playing.Count - 1);
        }
    }

    public void Dispose()
    {
        foreach (var instance in _playing) instance.GiveBack();
        _playing.Clear();
        foreach (var voices in _idle.Values)
        {
            foreach (var voice in voices) voice.Dispose();
        }

        _idle.Clear();
        if (_hasDevice) Raylib.CloseAudioDevice();
    }

    /// <summary>Asking a Linux machine without any sound card fills the console with its libraries' complaints.</summary>
    private static bool MayHaveLoudspeaker()
    {
        if (!OperatingSystem.IsLinux() || Directory.Exists("/dev/snd")) return true;
        var session = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run/user/0";
        return Environment.GetEnvironmentVariable("PULSE_SERVER") is not null || File.Exists(Path.Combine(session, "pulse", "native"));
    }

    /// <summary>The last camera that draws onto the screen hears for the player.</summary>
    private (Vector3 Position, Vector3 Right) Listener()
    {
        Camera? found = null;
        foreach (var camera in _runtime.Tracked<Camera>())
        {
            if (camera.Target is null && (found is null || camera.Depth > found.Depth)) found = camera;
        }

        return found is null ? (Vector3.Zero, Vector3.UnitX) : (found.Transform.Position, found.Transform.Right);
    }

    private Voice Take(SoundClip clip, bool loops)
    {
        _voices++;
        return _idle.TryGetValue((clip, loops), out var voices) && voices.TryPop(out var voice) ? voice : Voice.Create(clip, loops);
    }

    private void GiveBack(SoundClip clip, bool loops, Voice voice)
    {
        _voices--;
        voice.Stop();
        if (!_idle.TryGetValue((clip, loops), out var voices)) _idle[(clip, loops)] = voices = [];
        voices.Push(voice);
    }

    private sealed class Instance(WindowSound device, SoundEvent? sound) : ISoundInstance
    {
        private const float FadeSeconds = 0.8f;

        private readonly List<(SoundLayer Layer, SoundClip Clip, Voice Voice, float Volume)> _voices = [];
        private Vector3? _position;
        private float _fade = 1;
        private bool _isFading;
        private int _state;

        public bool IsPlaying => _voices.Count > 0 && !_isFading;

        public float Volume { get; set; } = 1;

        /// <summary>Until it is set, the sound is the same everywhere.</summary>
        public Vector3 Position
        {
            get => _position ?? default;
            set => _position = value;
        }

        public void Start()
        {
            if (sound is null || !device._hasDevice) return;
            GiveBack();
            (_fade, _isFading) = (1, false);
            var pitch = 1 + (((device._runtime.Random.NextSingle() * 2) - 1) * sound.PitchSpread);
            foreach (var layer in sound.Layers)
            {
                if (layer.Clips.Count == 0) continue;
                var clip = layer.Clips[device._runtime.Random.Next(layer.Clips.Count)];
                var voice = device.Take(clip, sound.Loops);
                _voices.Add((layer, clip, voice, Wanted(layer)));
                voice.Start(pitch);
            }

            if (_voices.Count == 0) return;
            if (!device._playing.Contains(this)) device._playing.Add(this);
            var (place, side) = device.Listener();
            Update(place, side, 0);
        }

        public void Stop(bool withFade = true)
        {
            _isFading = true;
            if (!withFade) _fade = 0;
        }

        /// <summary>Any parameter chooses the layers that sound; an event has one at most.</summary>
        public void SetParameter(string name, float value) => _state = (int)value;

        public void Release()
        {
            // What still fades ends by itself.
            if (!_isFading) Stop();
        }

        /// <summary>False when it has ended.</summary>
        public bool Update(Vector3 ear, Vector3 right, float seconds)
        {
            if (_isFading) _fade -= seconds / FadeSeconds;
            var isHeard = false;
            var (near, side) = (1f, 0f);
            if (_position is { } position)
            {
                var away = position - ear;
                var distance = away.Length();
                near = MathF.Max(0, 1 - (distance / sound!.Reach));
                near *= near;
                if (distance > 0.5f) side = Vector3.Dot(away / distance, right) * 0.8f;
            }

            var group = sound!.Group.Length > 0 ? sound.Group : sound.Path.StartsWith("event:/Music", StringComparison.Ordinal) ? "vca:/Music" : "vca:/Sound";
            var volume = MathF.Max(0, _fade) * near * Volume * sound.Volume * device.GetGroupVolume(group);
            for (var index = 0; index < _voices.Count; index++)
            {
                var (layer, clip, voice, level) = _voices[index];
                level += (Wanted(layer) - level) * MathF.Min(1, seconds * 2);
                _voices[index] = (layer, clip, voice, level);
                voice.Update(volume * level, side);
                isHeard |= voice.IsPlaying;
            }

            if (_fade > 0 && isHeard) return true;
            GiveBack();
            return false;
        }

        public void GiveBack()
        {
            foreach (var (_, clip, voice, _) in _voices) device.GiveBack(clip, sound!.Loops, voice);
            _voices.Clear();
        }

        private float Wanted(SoundLayer layer) => layer.States.Length == 0 || layer.States.Contains(_state) ? layer.Volume : 0;
    }
}
