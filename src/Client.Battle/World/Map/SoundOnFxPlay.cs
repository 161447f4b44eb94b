using Client.Sound;

namespace Client.Battle;

/// <summary>Sounds when its owner says so.</summary>
public class SoundOnFxPlay : BaseAudioEvent
{
    public void PlayAudio() => Play();

    public void StopAudio() => Stop();
}

/// <summary>The sound of a weapon's shots.</summary>
public sealed class ShotAudio : SoundOnFxPlay;

/// <summary>Sounds together with particles.</summary>
public sealed class SoundOnParticlePlay : SoundOnFxPlay;
