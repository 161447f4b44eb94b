namespace VX.Common.Utils;

/// <summary>Moves one item within its container.</summary>
public interface IContainerPositionController
{
    int Index { get; }

    bool IsLast { get; }

    bool IsFirst { get; }

    void ChangeIndex(int newIndex);

    void Remove();
}

/// <summary>Moves one item of a shared list and tells each change: -1 when it leaves the list, then its new place.</summary>
public class ListPositionController<TItem>(TItem item, IList<TItem> list) : IContainerPositionController
{
    public event Action<TItem, int>? IndexChanged;

    public int Count => list.Count;

    public int Index => list.IndexOf(item);

    public virtual bool IsLast => Equals(list[Count - 1], item);

    public virtual bool IsFirst => Equals(list[0], item);

    public virtual void ChangeIndex(int newIndex)
    {
        Remove(item);
        list.Insert(newIndex, item);
        OnIndexChanged(item, newIndex);
    }

    public virtual void Remove() => Remove(item);

    protected virtual void OnIndexChanged(TItem changed, int index) => IndexChanged?.Invoke(changed, index);

    private void Remove(TItem removed)
    {
        list.Remove(removed);
        OnIndexChanged(removed, -1);
    }
}
