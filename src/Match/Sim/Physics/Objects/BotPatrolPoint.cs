using Engine;

namespace Tharn.Sim.Physics.Objects;

/// <summary>Where bots pass their time. Durations in ticks.</summary>
public sealed class BotPatrolPoint : Component, IBotPatrolPoint
{
    private Vector3? _position;

    [Authored]
    public int MinPatrolDuration { get; set; } = 100;

    [Authored]
    public int MaxPatrolDuration { get; set; } = 200;

    /// <summary>More than the "next_point_distance" of creatures, from which they take a point for reached: else they only stand.</summary>
    [Authored]
    public float PatrolRadius { get; set; } = 30f;

    public Vector3 Position => _position ??= Transform.Position;
}
