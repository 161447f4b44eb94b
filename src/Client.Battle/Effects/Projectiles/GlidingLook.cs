using System.Numerics;
using Engine;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>
/// On the child of a projectile that holds its look: glides to where the projectile is, which moves only once in a tick.
/// </summary>
public sealed class GlidingLook : Component
{
    private Glide _glide;

    protected override void OnEnabled()
    {
        Transform.LocalPosition = Vector3.Zero;
        _glide = new Glide(Transform.Position);
    }

    protected override void OnLateUpdate()
    {
        // Its own transform has jumped with the projectile already.
        if (Transform.Parent is { } projectile) Transform.Position = _glide.Follow(projectile.Position, Clock.DeltaTime);
    }
}

/// <summary>The way of a place that moves only once in a tick, as it is drawn.</summary>
public struct Glide(Vector3 place)
{
    private Vector3 _from = place;
    private Vector3 _to = place;
    private float _time = GameState.TickDurationSec;

    /// <summary>Once in each frame.</summary>
    public Vector3 Follow(Vector3 place, float seconds)
    {
        _time += seconds;
        // A tick ends within a frame, whose rest belongs to the next tick.
        if (place != _to) (_from, _to, _time) = (_to, place, Math.Clamp(_time - GameState.TickDurationSec, 0, seconds));
        return Vector3.Lerp(_from, _to, MathF.Min(1, _time / GameState.TickDurationSec));
    }
}
