namespace Engine;

public interface ISafeList<out T>
{
    T this[int index] { get; }
}

/// <summary>A list for authored entries that are read by index.</summary>
public class SafeList<T> : List<T>, ISafeList<T>
{
    public SafeList()
    {
    }

    public SafeList(int initCount) : base(initCount)
    {
    }
}
