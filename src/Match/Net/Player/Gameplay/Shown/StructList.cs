namespace Tharn.Net.Gameplay;

/// <summary>A list of values that are read and written in place. Slots beyond the count keep what they held.</summary>
public sealed class StructList<T>(int initialSize)
    where T : struct
{
    private T[] _array = new T[initialSize];

    public int Count { get; private set; }

    public ref T this[int index] => ref _array[index];

    public ref T Add(in T item)
    {
        SetCount(Count + 1);
        ref var added = ref _array[Count - 1];
        added = item;
        return ref added;
    }

    /// <summary>Those behind it move up.</summary>
    public void RemoveAt(int index)
    {
        CheckIndex(index);
        Count--;
        Array.Copy(_array, index + 1, _array, index, Count - index);
    }

    public void SetCount(int count)
    {
        Count = count;
        if (_array.Length < count) Array.Resize(ref _array, Grow(_array.Length, count));
    }

    public void CheckIndex(int index)
    {
        if ((uint)index >= (uint)Count) throw new IndexOutOfRangeException($"Index: {index} Count: {Count}");
    }

    internal static int Grow(int length, int count) => Math.Max(2 * length, (int)(count * 1.5f));
}

/// <summary>Groups of a few values each, all in one array: those of group 0 first.</summary>
public sealed class StructGroupList<T>(int initialGroupCount, int maxGroupSize)
    where T : struct
{
    private T[] _array = new T[initialGroupCount * maxGroupSize];
    private int[] _counts = new int[initialGroupCount];

    public int Count { get; private set; }

    /// <summary>Good until the list grows.</summary>
    public StructGroup<T> this[int index] => new(_array, _counts, index, maxGroupSize);

    public void SetCount(int count)
    {
        Count = count;
        if (_counts.Length >= count) return;
        var groups = StructList<T>.Grow(_counts.Length, count);
        Array.Resize(ref _counts, groups);
        Array.Resize(ref _array, groups * maxGroupSize);
    }

    public void CheckIndex(int index)
    {
        if ((uint)index >= (uint)Count) throw new IndexOutOfRangeException($"Index: {index} Count: {Count}");
    }
}

/// <summary>One group of a <see cref="StructGroupList{T}"/>.</summary>
public readonly struct StructGroup<T>(T[] array, int[] counts, int groupIndex, int maxSize)
    where T : struct
{
    private readonly int _offset = groupIndex * maxSize;

    public int Count
    {
        get => counts[groupIndex];
        set => counts[groupIndex] = value;
    }

    public bool IsFull => Count == maxSize;

    public ref T this[int index] => ref array[_offset + index];

    /// <summary>The new value holds what its slot held before.</summary>
    public ref T Add() => ref array[_offset + counts[groupIndex]++];

    public void Clear() => Count = 0;

    public static void CheckIndex(int index, int count)
    {
        if ((uint)index >= (uint)count) throw new IndexOutOfRangeException($"Index: {index} Count: {count}");
    }
}
