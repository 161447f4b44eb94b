using System.Numerics;

namespace Engine;

public enum AnimatedProperty
{
    Position,
    Rotation,
    Scale,
    AnchoredPosition,
    Size,
    Alpha,
    Active,
}

/// <summary>Three values of one object over time; absent curves leave theirs as they are.</summary>
public sealed class AnimationTrack
{
    /// <summary>From the animator's object, with slashes; empty for that object itself.</summary>
    public string Path = "";

    public AnimatedProperty Property;
    public Curve? X;
    public Curve? Y;
    public Curve? Z;

    internal Vector3 At(float time, Vector3 otherwise) => new(
        X?.Evaluate(time) ?? otherwise.X, Y?.Evaluate(time) ?? otherwise.Y, Z?.Evaluate(time) ?? otherwise.Z);
}

/// <summary>Calls a method of a component beside the animator when play passes its time.</summary>
public sealed class AnimationEvent
{
    public float Time;
    public string Method = "";
}

/// <summary>How objects below an animator move during one state.</summary>
public sealed class AnimationClip : Asset
{
    public float Length = 1;
    public bool Loops;
    public List<AnimationTrack> Tracks = [];
    public List<AnimationEvent> Events = [];
}
