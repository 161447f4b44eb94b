using Engine;
using Engine.Physics;

namespace Client.Lobby;

/// <summary>On a creature in the lobby: its animator, and the collider that takes the player's taps.</summary>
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

    protected override void OnStarted() => SetUp();
}
