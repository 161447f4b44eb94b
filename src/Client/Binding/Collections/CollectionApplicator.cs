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

/// <summary>Keeps the views of items that are still there.</summary>
public sealed class CachedCollectionApplicator : CollectionApplicator
{
    private readonly Dictionary<IViewModel, int> _wanted = [];
    private readonly List<ISubViewModel> _items = [];

    [Authored]
    private CollectionView _view = null!;

    protected override void Apply(ICollection? collection)
    {
        _wanted.Clear();
        for (var index = 0; index < collection?.Length; index++) _wanted[collection.GetItem(index)!] = index;
        for (var at = _items.Count - 1; at >= 0; at--)
        {
            var item = _items[at];
            if (item.Data is { } data && _wanted.Remove(data, out var place))
            {
                _view.UpdateIndex(item, place);
                continue;
            }

            _items.RemoveAt(at);
            _view.Release(item);
        }

        foreach (var index in _wanted.Values.Order())
        {
            if (_view.Retain(collection!, index) is { } item) _items.Add(item);
        }
    }
}
