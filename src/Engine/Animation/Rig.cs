using System.Numerics;

namespace Engine;

/// <summary>
/// The skeleton of a model, and what a walker needs to know to move it. Things without legs (weapons, towers) have bones only.
/// </summary>
public sealed class Rig
{
    /// <summary>As many as the skinning shader takes.</summary>
    public const int MostBones = 40;

    /// <summary>Parents come before their children.</summary>
    public RigBone[] Bones { get; set; } = [];

    /// <summary>Null for whatever has no body.</summary>
    public RigBody? Body { get; set; }

    public int Find(string name) => Array.FindIndex(Bones, bone => bone.Name == name);
}

/// <summary>A bone's place at rest, in the model's space. The root's parent is -1.</summary>
public readonly record struct RigBone(string Name, int Parent, Vector3 Rest);

/// <summary>
/// An animal's body. Bone 0 sits at the hips; then follows one bone for each span of the trunk, first from the hips to the nape,
/// then from the hips to the tail's tip.
/// </summary>
public sealed record RigBody
{
    public required int Spans { get; init; }

    /// <summary>Spans count from the tail's tip; those below this number belong to the tail.</summary>
    public required int Hip { get; init; }

    /// <summary>The first span of the neck.</summary>
    public required int Chest { get; init; }

    public required int Head { get; init; }

    public required int Jaw { get; init; }

    /// <summary>The bone that carries weapons, and their places at rest.</summary>
    public required int Mount { get; init; }

    public required Vector3[] Seats { get; init; }

    public float SeatScale { get; init; } = 1;

    public required RigLimb[] Limbs { get; init; }

    public required RigManner Manner { get; init; }

    public required float Length { get; init; }

    public required float Height { get; init; }

    /// <summary>Half of the trunk's width at the hips.</summary>
    public required float HalfWidth { get; init; }

    public int BoneOf(int span) => BoneOf(span, Hip, Spans);

    public static int BoneOf(int span, int hip, int spans) => span >= hip ? span - hip + 1 : spans - span;
}

/// <summary>
/// A pair of limbs. Four bones on the left (upper, lower, foot, toes) start at <see cref="First"/>, the right side's follow.
/// </summary>
public readonly record struct RigLimb(int First, bool IsFront, bool Walks);

/// <summary>
/// How an animal moves: speeds in metres a second, height of its steps, swing of its tail, bounce of its trunk, breaths a second,
/// and how far the mouth stands open at rest.
/// </summary>
public readonly record struct RigManner(float Walk, float Run, float Lift, float Sway, float Bounce, float Breath, float Gape);
