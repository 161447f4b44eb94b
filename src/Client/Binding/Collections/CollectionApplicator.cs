using Engine;

namespace ReactiveBindings;

/// <summary>Base of what shows a collection, each item by a view.</summary>
public abstract class CollectionApplicator : Component, ISubscriber, IHoldsBindings
{
    private readonly DisposableCollection _lifetime = new();

    [Authored]
    private CollectionBinding _source = new();

    /// <summary>What the items have.</summary>
    public ISchema? Schema => _source.Schema;

    ISchema? IHoldsBindings.ItemSchema => Schema;

    /// <summary>Ends when the component is switched off.</summary>
    protected ILifetime Lifetime => _lifetime;

    public void OnChanged() => Apply(_source.BoundCollection);

    protected virtual void OnBound()
    {
    }

    protected abstract void Apply(ICollection? collection);

    protected override void OnEnabled()
    {
        if (_source.BoundCollection is not { } collection) return;
        _lifetime.Retain(collection, this);
        OnBound();
        Apply(collection);
    }

    protected override void OnDisabled() => _lifetime.Release();
}

/// <summary>Gives every item its view anew at each change: for short lists.</summary>
public sealed class SimpleCollectionApplicator : CollectionApplicator
{
    private readonly List<ISubViewModel> _items = [];

    [Authored]
    private CollectionView _view = null!;

    protected override void Apply(ICollection? collection)
    {
        foreach (var item in _items) _view.Release(item);
        _items.Clear();
        for (var index = 0; index < collection?.Length; index++)
        {
            if (_view.Retain(collection, index) is { } item) _items.Add(item);
        }
    }
}

/// <summary>
/// Keeps the views of items that are still there. With a "_key", which names an integer or a text of the item, only the last of
/// several items with the same one is shown.
/// </summary>
public sealed class CachedCollectionApplicator : CollectionApplicator
{
    private readonly Dictionary<IViewModel, ISubViewModel> _views = [];
    private readonly Dictionary<ItemKey, IViewModel> _last = [];
    private readonly HashSet<IViewModel> _wanted = [];

    [Authored]
    private CollectionView _view = null!;

    [Authored]
    private ItemProperty _key = new();

    protected override void Apply(ICollection? collection)
    {
        FindWanted(collection);
        foreach (var (item, view) in _views)
        {
            if (_wanted.Contains(item)) continue;
            _views.Remove(item);
            _view.Release(view);
        }

        for (var index = 0; index < collection?.Length; index++)
        {
            var item = collection.GetItem(index)!;
            if (!_wanted.Contains(item)) continue;
            if (_views.TryGetValue(item, out var shown)) _view.UpdateIndex(shown, index);
            else if (_view.Retain(collection, index) is { } view) _views.Add(item, view);
        }
    }

    private void FindWanted(ICollection? collection)
    {
        _last.Clear();
        _wanted.Clear();
        for (var index = 0; index < collection?.Length; index++)
        {
            var item = collection.GetItem(index)!;
            if (_key.IsNamed) _last[_key.KeyOf(item)] = item;
            else _wanted.Add(item);
        }

        _wanted.UnionWith(_last.Values);
    }
}
