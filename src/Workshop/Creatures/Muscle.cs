namespace Workshop;

/// <summary>One piece of a body: a loft, how softly it grows into the rest, and which bones carry it.</summary>
/// <param name="Form">Its shape; for paired muscles the left one.</param>
/// <param name="Blend">Width of the fillet where it meets the rest.</param>
/// <param name="Pull">The bones that carry a place along the loft.</param>
/// <param name="SideStep">How many bones later the right side's follow.</param>
public sealed record Muscle(Loft Form, float Blend, Func<float, BoneShare> Pull, int SideStep = 0);

/// <summary>Two bones and the share of the second.</summary>
public readonly record struct BoneShare(int First, int Second, float Share)
{
    public static implicit operator BoneShare(int bone) => new(bone, bone, 0);

    public uint Bones => (uint)(First | (Second << 8));

    public uint Weights => MeshPen.FullWeight - Second255 | (Second255 << 8);

    private uint Second255 => (uint)(Share * 255);
}
