using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Lets at most one effect sound in each frame, so that a hail of hits stays clear.</summary>
public sealed class FxSoundManager(Runtime runtime)
{
    private string? _eventName;
    private Vector3 _position;

    /// <summary>The first of a frame wins.</summary>
    public void EmitSound(string eventName, Vector3 position)
    {
        if (_eventName is null) (_eventName, _position) = (eventName, position);
    }

    public void PlayDeferred()
    {
        if (_eventName is null) return;
        runtime.Sound.PlayOnce(_eventName, _position);
        _eventName = null;
    }
}
