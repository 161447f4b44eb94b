using Client.View;
using Engine;

namespace Client.Sound;

/// <summary>Sounds from its object. The classes below say when.</summary>
public abstract class BaseAudioEvent : BaseRenderComponent
{
    private readonly AudioPlayer _audioPlayer = new();

    [Authored, Names(Named.Sound)]
    private string _sound = "";

    /// <summary>The event's path.</summary>
    public string Sound { get => _sound; set => _sound = value; }

    public void Play() => _audioPlayer.Play(_sound, SceneObject);

    public void Stop() => _audioPlayer.Stop(_sound);

    protected override void OnLateUpdate() => _audioPlayer.Follow(SceneObject);

    protected override void OnDestroyed() => _audioPlayer.Dispose();
}

/// <summary>Sounds when its element is clicked. One that can't be used says so.</summary>
public sealed class ButtonAudioEvent : BaseAudioEvent, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer)
    {
        if (GetComponent<Control>() is { IsInteractable: false }) Runtime.Sound.PlayOnce(InterfaceSounds.UiError);
        else Play();
    }
}

/// <summary>Sounds when its object goes on, and may stop when it goes off.</summary>
public sealed class GameObjectAudioEvent : BaseAudioEvent
{
    [Authored]
    private Trigger _playTrigger = Trigger.None;

    [Authored]
    private Trigger _stopTrigger = Trigger.None;

    public enum Trigger
    {
        None = 0,
        OnEnabled = 1,
        OnDisabled = 2,
    }

    protected override void OnEnabled()
    {
        if (_playTrigger != Trigger.None) Play();
    }

    protected override void OnDisabled()
    {
        if (_stopTrigger != Trigger.None) Stop();
    }
}

/// <summary>Which sound goes with an event of an animation.</summary>
public sealed class AnimationSoundAssociation
{
    public string AnimationEvent = "";
    [Names(Named.Sound)] public string Sound = "";
}

/// <summary>Gives an animation its sounds: the clip's events call <see cref="AudioEvent"/>.</summary>
public sealed class AnimationSounds : Component
{
    private readonly AudioPlayer _audioPlayer = new();

    [Authored]
    private AnimationSoundAssociation[] _animationSoundAssociation = [];

    public void AudioEvent(string name)
    {
        foreach (var association in _animationSoundAssociation)
        {
            if (association.AnimationEvent == name) _audioPlayer.Play(association.Sound, SceneObject);
        }
    }

    protected override void OnDestroyed() => _audioPlayer.Dispose();
}
