using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Lets each kind of effect sound once in a frame, so that a hail of hits stays clear and no footstep hides a death.</summary>
public sealed class FxSoundManager(Runtime runtime)
{
    private readonly Dictionary<string, (Vector3 Position, float Distance)> _deferredSounds = new(32);

    /// <summary>Of one kind the nearest to the camera wins.</summary>
    /// <param name="eventName">What sounds.</param>
    /// <param name="distance">From the camera, in any measure that grows with it.</param>
    public void EmitSound(string eventName, Vector3 position, float distance)
    {
        if (!_deferredSounds.TryGetValue(eventName, out var waiting) || distance < waiting.Distance)
            _deferredSounds[eventName] = (position, distance);
    }

    public void PlayDeferred()
    {
        foreach (var (eventName, sound) in _deferredSounds) runtime.Sound.PlayOnce(eventName, sound.Position);
        _deferredSounds.Clear();
    }
}
