using System.Numerics;

namespace Engine;

/// <summary>
/// Plays sounds by event name ("event:/UI/ClickUnlock"). Names without a sound are silent. Headless processes keep the silent
/// device.
/// </summary>
public interface ISoundDevice
{
    /// <summary>Plays once and forgets; without a position it sounds the same everywhere.</summary>
    void PlayOnce(string eventName, Vector3? position = null);

    /// <summary>A sound to place, start and stop. Release it when done, and forget it: somebody else gets it.</summary>
    ISoundInstance Create(string eventName);

    /// <summary>Loudness of a group such as "vca:/Music", from 0 to 1.</summary>
    void SetGroupVolume(string group, float volume);

    void Suspend();

    void Resume();
}

public interface ISoundInstance
{
    bool IsPlaying { get; }

    Vector3 Position { get; set; }

    float Volume { get; set; }

    void Start();

    void Stop(bool withFade = true);

    void SetParameter(string name, float value);

    void Release();
}

/// <summary>Remembers volumes and plays nothing.</summary>
public sealed class SilentSoundDevice : ISoundDevice
{
    private readonly Dictionary<string, float> _volumes = [];
    private readonly Spares<SilentInstance> _instances;

    public SilentSoundDevice() => _instances = new Spares<SilentInstance>(SoundInstance.Stock, () => new SilentInstance(this));

    public void PlayOnce(string eventName, Vector3? position = null)
    {
    }

    public ISoundInstance Create(string eventName) => _instances.Take();

    public void SetGroupVolume(string group, float volume) => _volumes[group] = volume;

    public void Suspend()
    {
    }

    public void Resume()
    {
    }

    private sealed class SilentInstance(SilentSoundDevice device) : ISoundInstance
    {
        public bool IsPlaying { get; private set; }

        public Vector3 Position { get; set; }

        public float Volume { get; set; } = 1;

        public void Start() => IsPlaying = true;

        public void Stop(bool withFade = true) => IsPlaying = false;

        public void SetParameter(string name, float value)
        {
        }

        public void Release()
        {
            (IsPlaying, Position, Volume) = (false, default, 1);
            device._instances.Return(this);
        }
    }
}
