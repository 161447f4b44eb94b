using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics.X86;

namespace Velockets.Pools;

/// <summary>Size classes of pooled arrays: 16, 32, 64 and so on. And what hides that they come from other cores.</summary>
public static class Utilities
{
    private const int CacheLine = 64;

    public static int SelectBucketIndex(int bufferSize) =>
        32 - BitOperations.LeadingZeroCount((uint)(bufferSize - 1) >> 4);

    public static int GetMaxSizeForBucket(int binIndex) => 16 << binIndex;

    /// <summary>
    /// Fetches the start of a buffer that another core used last, while the caller still works on others: waiting for it would
    /// take longer than everything else that is done with a small message.
    /// </summary>
    internal static unsafe void Prefetch(byte[]? buffer)
    {
        if (Sse.IsSupported)
        {
            var start = (byte*)Unsafe.As<byte[]?, nint>(ref buffer);
            Sse.Prefetch0(start);
            Sse.Prefetch0(start + CacheLine);
        }
    }
}
