using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The stand that grows with the creature on it: larger plates rise over the smaller ones.</summary>
public sealed class Profile3DTharnPlatformBehaviour : Component
{
    public SceneObject PlatformS = null!;
    public SceneObject PlatformM = null!;
    public SceneObject PlatformL = null!;

    /// <summary>Creatures are placed below it. Its rotation is theirs.</summary>
    public Transform SpawnPoint = null!;
    public Transform HidePosition = null!;
    public Transform ShowPosition = null!;
    public float TransitionDuration = 0.4f;

    private readonly SequenceSlot _move = new();

    public void SetSizeView(TharnSize size)
    {
        SetPlatformsActive(true);
        var move = _move.Restart();
        foreach (var (platform, smallest) in new[] { (PlatformS, TharnSize.S), (PlatformM, TharnSize.M), (PlatformL, TharnSize.L) })
        {
            var place = size >= smallest ? ShowPosition : HidePosition;
            move.At(0).MoveLocal(platform.Transform, place.LocalPosition, TransitionDuration).Ease(EaseKind.InOutQuad);
        }
    }

    /// <summary>They would be in the way of what is looked at from near.</summary>
    public void SetPlatformsActive(bool active) => PlatformS.Active = PlatformM.Active = PlatformL.Active = active;

    protected override void OnDisabled() => _move.Kill(complete: true);
}
