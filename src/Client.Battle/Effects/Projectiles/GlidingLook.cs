using System.Numerics;
using Engine;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>
/// On the child of a projectile that holds its look: glides to where the projectile is, which moves only once in a tick.
/// </summary>
public sealed class GlidingLook : Component
{
    private Vector3 _from;
    private Vector3 _to;
    private float _time;

    protected override void OnEnabled()
    {
        Transform.LocalPosition = Vector3.Zero;
        (_from, _to, _time) = (Transform.Position, Transform.Position, GameState.TickDurationSec);
    }

    protected override void OnLateUpdate()
    {
        if (Transform.Parent is not { } projectile) return;
        _time += Clock.DeltaTime;
        // Its own transform has jumped with the projectile already. A tick ends within a frame, whose rest belongs to the next tick.
        if (projectile.Position != _to)
            (_from, _to, _time) = (_to, projectile.Position, Math.Clamp(_time - GameState.TickDurationSec, 0, Clock.DeltaTime));
        Transform.Position = Vector3.Lerp(_from, _to, MathF.Min(1, _time / GameState.TickDurationSec));
    }
}
