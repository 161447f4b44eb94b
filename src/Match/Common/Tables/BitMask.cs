/*
 * Packs switches into one uint, which the indexer reads and writes bit by bit while the operators
 * compare or combine whole masks.
 */
namespace Common;

/// <summary>32 switches in one number, for the buttons and abilities of an input.</summary>
public struct BitMask(uint mask) : IEquatable<BitMask>
{
    public uint Mask = mask;

    /// <summary>
    /// C# takes only the low five bits of the shift count, so index 32 reaches switch 0 instead of
    /// failing.
    /// </summary>
    public bool this[int bit]
    {
        readonly get => (Mask & (1u << bit)) != 0;
        set => Mask = value ? Mask | (1u << bit) : Mask & ~(1u << bit);
    }

    public static bool operator ==(BitMask a, BitMask b) => a.Mask == b.Mask;

    public static bool operator !=(BitMask a, BitMask b) => a.Mask != b.Mask;

    public static BitMask operator |(BitMask a, BitMask b) => new(a.Mask | b.Mask);

    public static BitMask operator &(BitMask a, BitMask b) => new(a.Mask & b.Mask);

    public readonly bool Equals(BitMask other) => Mask == other.Mask;

    public override readonly bool Equals(object? obj) => obj is BitMask other && Equals(other);

    public override readonly int GetHashCode() => (int)Mask;

    /// <summary>
    /// Leading zeros are dropped: mask 5 gives 101.
    /// </summary>
    public override readonly string ToString() => Convert.ToString((int)Mask, 2);
}
