namespace ReactiveBindings;

internal sealed class TableCollection(TableNode node, TableSchema.Declaration declaration) : TableProperty(node), IMutableCollection
{
    private readonly List<TableNode> _items = [.. (declaration.Items ?? []).Select(item => new TableNode(item))];
    private readonly List<TableNode> _removed = [];

    public int Length => _items.Count;

    public IViewModel GetItem(int index) => _items[index];

    public void Insert(int index, int count) =>
        _items.InsertRange(index, Enumerable.Range(0, count).Select(_ => new TableNode(declaration.Item ?? TableSchema.Empty)));

    public void Remove(int index, int count)
    {
        _removed.AddRange(_items.GetRange(index, count));
        _items.RemoveRange(index, count);
    }

    public void Notify() => Changed();

    public override void Close(object owner)
    {
        Remove(0, Length);
        // Who ends it while he is told of it has heard enough; the items go with that round.
        if (!IsTelling) Tell();
        base.Close(owner);
    }

    /// <summary>Removed items end only when everybody has seen the new list, and could leave them.</summary>
    protected override void Tell()
    {
        base.Tell();
        foreach (var item in _removed) item.Close(this);
        _removed.Clear();
    }

    public override string ToString() => declaration.Key.Name;
}

public static class CollectionExtensions
{
    /// <summary>Takes all items out, without telling anybody yet.</summary>
    public static IMutableCollection Clear(this IMutableCollection collection)
    {
        collection.Remove(0, collection.Length);
        return collection;
    }

    /// <summary>Gives it so many new items, lets each be filled, and then tells of all of it at once.</summary>
    public static void Fill(this IMutableCollection collection, int count, Action<IViewModel, int> fill)
    {
        collection.Clear().Insert(0, count);
        for (var index = 0; index < count; index++) fill(collection.GetItem(index)!, index);
        collection.Notify();
    }
}
