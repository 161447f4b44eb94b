namespace Common;

public static class BitMath
{
    /// <summary>The bits that it takes to write the value: 1 to 32, and 1 for 0.</summary>
    public static int CalcUsedBits(uint value) => BitOperations.Log2(value) + 1;
}
