using System.Numerics;

namespace Engine;

/// <summary>A handle on one event of a <see cref="MixedSound"/>, which has a voice only while it is heard.</summary>
internal sealed class SoundInstance(MixedSound device, SoundEvent? sound) : ISoundInstance
{
    private Voice? _voice;

    public bool IsPlaying => _voice is { IsHeld: true } && _voice.Owner == this;

    public float Volume { get; set; } = 1;

    public Vector3 Position
    {
        get => Place ?? default;
        set => Place = value;
    }

    /// <summary>Until it is set, the sound is the same everywhere.</summary>
    public Vector3? Place { get; private set; }

    public int State { get; private set; }

    public void Start()
    {
        Stop();
        if (sound is not null) _voice = device.Start(sound, Place, this);
    }

    public void Stop(bool withFade = true)
    {
        if (_voice?.Owner == this) _voice.Stop(withFade ? sound!.FadeSeconds : Voice.Cut);
    }

    /// <summary>Any parameter chooses the layers that sound; an event has one at most.</summary>
    public void SetParameter(string name, float value) => State = (int)value;

    public void Release() => Stop();
}
