using System.Numerics;

namespace Velockets.Pools;

/// <summary>Size classes of pooled arrays: 16, 32, 64 and so on.</summary>
public static class Utilities
{
    public static int SelectBucketIndex(int bufferSize) =>
        32 - BitOperations.LeadingZeroCount((uint)(bufferSize - 1) >> 4);

    public static int GetMaxSizeForBucket(int binIndex) => 16 << binIndex;
}
