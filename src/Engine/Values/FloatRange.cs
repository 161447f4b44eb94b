namespace Engine;

/// <summary>One number or a draw between two; content files write <c>2</c> or <c>[1, 3]</c>.</summary>
public readonly record struct FloatRange(float Min, float Max)
{
    public static implicit operator FloatRange(float value) => new(value, value);

    /// <summary>The share, from 0 to 1, usually comes from a random generator.</summary>
    public float At(float share) => Min + ((Max - Min) * share);
}
