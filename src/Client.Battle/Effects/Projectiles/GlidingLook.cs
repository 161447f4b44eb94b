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
    private Vector3 _shown;
    private float _time;

    protected override void OnEnabled()
    {
        Transform.LocalPosition = Vector3.Zero;
        _from = _to = _shown = Transform.Position;
    }

    protected override void OnLateUpdate()
    {
        if (Transform.Parent is not { } projectile) return;
        // Its own transform has jumped with the projectile already.
        if (projectile.Position != _to) (_from, _to, _time) = (_shown, projectile.Position, 0);
        _time += Clock.DeltaTime;
        Transform.Position = _shown = Vector3.Lerp(_from, _to, MathF.Min(1, _time / GameState.TickDurationSec));
    }
}
