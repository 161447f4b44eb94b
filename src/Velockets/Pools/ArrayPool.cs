namespace Velockets.Pools;

/// <summary>Reuses arrays in size classes; safe from all threads. Arrays above the largest class are made and dropped.</summary>
public sealed class ArrayPool<T>
{
    public const int DefaultMaxArrayLength = 65536;
    public const int DefaultNumberOfArraysPerBucket = 16;

    private const int SmallestClass = 16;
    private const int LargestClass = 1 << 30;

    private readonly ArrayPoolBucket<T>[] _buckets;

    public ArrayPool()
        : this(DefaultMaxArrayLength, DefaultNumberOfArraysPerBucket)
    {
    }

    public ArrayPool(int maxArrayLength, int arraysPerBucket)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(maxArrayLength, 1);
        ArgumentOutOfRangeException.ThrowIfLessThan(arraysPerBucket, 1);

        var largest = Math.Clamp(maxArrayLength, SmallestClass, LargestClass);
        _buckets = new ArrayPoolBucket<T>[Utilities.SelectBucketIndex(largest) + 1];
        for (var i = 0; i < _buckets.Length; i++) _buckets[i] = new ArrayPoolBucket<T>(Utilities.GetMaxSizeForBucket(i), arraysPerBucket);
    }

    public T[] Rent(int minimumLength)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(minimumLength);
        if (minimumLength == 0) return [];

        var index = Utilities.SelectBucketIndex(minimumLength);
        if (index >= _buckets.Length) return new T[minimumLength];

        T[] array = null!;
        _buckets[index].Rent(new Span<T[]>(ref array));
        return array;
    }

    public void Return(T[] array)
    {
        ArgumentNullException.ThrowIfNull(array);
        if (array.Length == 0) return;

        var index = Utilities.SelectBucketIndex(array.Length);
        if (index < _buckets.Length) _buckets[index].Return([array]);
    }

    /// <summary>Fills the span with arrays of one size class, under one lock.</summary>
    internal void Rent(int bucket, Span<T[]> arrays) => _buckets[bucket].Rent(arrays);

    internal void Return(int bucket, ReadOnlySpan<T[]> arrays) => _buckets[bucket].Return(arrays);
}
