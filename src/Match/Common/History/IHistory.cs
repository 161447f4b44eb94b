namespace Tharn.Common.History;

/// <summary>The latest values by tick.</summary>
public interface IHistory<T>
{
    IReadOnlyList<T> Array { get; }

    int Size { get; }

    /// <summary>The oldest tick that may still be held.</summary>
    int MinLeftElementIndex { get; }

    /// <summary>The highest tick that was put.</summary>
    int LastTick { get; }

    T Get(int tick);

    void Put(T element, int tick);

    /// <summary>Later ticks may be put anew.</summary>
    void ForgetAfter(int tick);

    void Clear();
}
