using System.Numerics;

namespace Engine;

/// <summary>How an animal moves in this frame; its trunk and its legs both go by it.</summary>
internal readonly record struct Stride
{
    public float Seconds { get; init; }

    /// <summary>Metres a second sideways and forwards.</summary>
    public Vector2 Flow { get; init; }

    /// <summary>Radians a second.</summary>
    public float Turning { get; init; }

    /// <summary>0 stands, 1 walks or runs.</summary>
    public float Going { get; init; }

    /// <summary>0 walks, 1 runs.</summary>
    public float Run { get; init; }

    /// <summary>Strides since it began.</summary>
    public float Phase { get; init; }

    /// <summary>The share of a stride that a foot stays on the ground.</summary>
    public float Duty { get; init; }

    /// <summary>The same in seconds; 0 while it stands.</summary>
    public float Contact { get; init; }

    /// <summary>From 0 to 1 while a dying animal goes down.</summary>
    public float Fall { get; init; }

    public float Alive => 1 - Fall;

    public float Wave => Phase * MathF.Tau;
}
