using System.Numerics;

namespace Engine;

/// <summary>A handle on one event of a <see cref="MixedSound"/>, which has a voice only while it is heard.</summary>
internal sealed class SoundInstance(MixedSound device) : ISoundInstance
{
    /// <summary>More than a match holds at once.</summary>
    public const int Stock = 512;

    private SoundEvent? _sound;
    private Voice? _voice;
    private bool _isLent;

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

    /// <summary>Makes it as good as new, for an event or for silence.</summary>
    public SoundInstance Lend(SoundEvent? sound)
    {
        (_sound, _voice, _isLent, Volume, Place, State) = (sound, null, true, 1, null, 0);
        return this;
    }

    public void Start()
    {
        Stop();
        if (_sound is not null) _voice = device.Start(_sound, Place, this);
    }

    public void Stop(bool withFade = true)
    {
        if (_voice?.Owner == this) _voice.Stop(withFade ? _sound!.FadeSeconds : Voice.Cut);
    }

    /// <summary>Any parameter chooses the layers that sound; an event has one at most.</summary>
    public void SetParameter(string name, float value) => State = (int)value;

    public void Release()
    {
        if (!_isLent) return;
        Stop();
        _isLent = false;
        device.Instances.Return(this);
    }
}
