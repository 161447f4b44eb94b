using Engine;
using Engine.Physics;

namespace Client.Lobby;

/// <summary>On a creature in the lobby: its animator, the collider that takes the player's taps, and what it answers to them.</summary>
public sealed class AnimationExecutor : Component
{
    public Animator? Animator;

    [Authored]
    private Collider? _collider = null;

    /// <summary>Lets the collider find its place anew, after the creature has walked.</summary>
    public void SetUp()
    {
        if (_collider is null) return;
        _collider.Enabled = false;
        _collider.Enabled = true;
    }

    /// <summary>It roars. While it does, it can't be asked again.</summary>
    public void Play()
    {
        if (GetComponent<Gait>() is { Roar: 0 } gait) gait.Roar = 1;
    }

    protected override void OnStarted() => SetUp();
}
