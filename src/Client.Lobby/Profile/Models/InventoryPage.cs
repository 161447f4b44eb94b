using System.Collections;

namespace Client.Lobby;

/// <summary>What could stand in a slot: first what the player owns, then what is for sale.</summary>
public interface IInventoryPage<out T> : IEnumerable<T>
{
    ContentSlotViewModel Slot { get; }

    IReadOnlyList<T> Bag { get; }

    IReadOnlyList<T> Store { get; }
}

/// <inheritdoc/>
public sealed class InventoryPage<T>(ContentSlotViewModel slot) : IInventoryPage<T> where T : ContentViewModel
{
    /// <summary>
    /// Among equals what can be used comes before what can't, and each kind stands together. Of one kind the older comes first: nothing
    /// changes its place because something else was put on.
    /// </summary>
    private static readonly IComparer<T> BagContentSorter =
        Comparer<T>.Create(static (one, other) => BagOrder(one).CompareTo(BagOrder(other)));

    private static readonly IComparer<T> StoreContentSorter = Comparer<T>.Create(static (one, other) =>
        one.StoreOrder.CompareTo(other.StoreOrder));

    private readonly List<T> _bag = new(20);
    private readonly List<T> _store = new(20);

    public ContentSlotViewModel Slot => slot;

    public IReadOnlyList<T> Bag => _bag;

    public IReadOnlyList<T> Store => _store;

    public void Add(T model) => (model.IsBought ? _bag : _store).Add(model);

    public void Clear()
    {
        _bag.Clear();
        _store.Clear();
    }

    /// <summary>The strongest first, and the store in its own order.</summary>
    public void Sort()
    {
        _bag.Sort(BagContentSorter);
        _store.Sort(StoreContentSorter);
    }

    public IEnumerator<T> GetEnumerator() => _bag.Concat(_store).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static (int, bool, int, int) BagOrder(T model) => (-model.Power, model.Lock.IsLocked, model.DbId, model.Id.ItemId);
}
