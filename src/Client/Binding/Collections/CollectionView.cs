using Engine;

namespace ReactiveBindings;

/// <summary>Gives the items of a collection their views and takes them back.</summary>
public abstract class CollectionView : Component, IHoldsBindings
{
    public ISchema? ItemSchema => GetComponentInParent<CollectionApplicator>(true)?.Schema;

    public abstract IEnumerable<SubViewModelFactoryBase?> ItemTemplates { get; }

    /// <summary>A view for the item; null where it gets none.</summary>
    public abstract ISubViewModel? Retain(ICollection collection, int index);

    public abstract void Release(ISubViewModel item);

    /// <summary>The item has another place now.</summary>
    public abstract void UpdateIndex(ISubViewModel item, int index);
}

/// <summary>Copies one prototype for each item.</summary>
public sealed class DefaultCollectionView : CollectionView
{
    private readonly Queue<ISubViewModel> _pool = [];

    [Authored]
    private SubViewModelFactoryBase _factory = null!;

    /// <summary>Where the views go; beside the prototype where none is named.</summary>
    [Authored]
    private Transform? _parent;

    [Authored]
    private bool _preserveOrder = true;

    public override IEnumerable<SubViewModelFactoryBase?> ItemTemplates => [_factory];

    public override ISubViewModel Retain(ICollection collection, int index)
    {
        var view = _pool.TryDequeue(out var free) ? free : _factory.CreateInstance(_parent ?? _factory.Transform.Parent);
        UpdateIndex(view, index);
        view.Data = collection.GetItem(index);
        return view;
    }

    public override void Release(ISubViewModel item)
    {
        item.Data = null;
        _pool.Enqueue(item);
    }

    public override void UpdateIndex(ISubViewModel item, int index)
    {
        if (_preserveOrder) item.SceneNode.SiblingIndex = index;
    }
}

/// <summary>Chooses the prototype by a property of the item.</summary>
public sealed class VariantCollectionView : CollectionView
{
    private readonly Dictionary<string, Queue<ISubViewModel>> _pools = [];

    [Authored]
    private Transform? _parent;

    /// <summary>An integer or a text of the item: the Id of its variant.</summary>
    [Authored]
    private ItemProperty _key = new();

    [Authored]
    private PrototypeVariant[] _variants = [];

    [Authored]
    private bool _preserveOrder = true;

    public override IEnumerable<SubViewModelFactoryBase?> ItemTemplates => _variants.Select(variant => variant.Factory);

    public override ISubViewModel? Retain(ICollection collection, int index)
    {
        var data = collection.GetItem(index);
        var variant = _key.KeyOf(data).ToString();
        if (variant.Length == 0) return null;
        var view = _pools.TryGetValue(variant, out var pool) && pool.TryDequeue(out var free) ? free
            : Array.Find(_variants, known => known.Id == variant)?.Factory?.CreateInstance(_parent);
        if (view is null) return null;
        UpdateIndex(view, index);
        view.Data = data;
        return view;
    }

    public override void Release(ISubViewModel item)
    {
        var variant = _key.KeyOf(item.Data).ToString();
        item.Data = null;
        if (variant.Length == 0) return;
        if (!_pools.TryGetValue(variant, out var pool)) _pools[variant] = pool = [];
        pool.Enqueue(item);
    }

    public override void UpdateIndex(ISubViewModel item, int index)
    {
        if (_preserveOrder) item.SceneNode.SiblingIndex = index;
    }

    public sealed class PrototypeVariant
    {
        public string Id = "";
        public SubViewModelFactoryBase? Factory;
    }
}

/// <summary>Fills views that stand in the template already; items beyond them are not shown.</summary>
public sealed class ReadyCollectionView : CollectionView
{
    [Authored]
    private List<ReadySubViewModel> _readySubViewModels = [];

    public override IEnumerable<SubViewModelFactoryBase?> ItemTemplates => _readySubViewModels;

    public override ISubViewModel? Retain(ICollection collection, int index)
    {
        if (index >= _readySubViewModels.Count) return null;
        var view = _readySubViewModels[index];
        view.Data = collection.GetItem(index);
        return view;
    }

    public override void Release(ISubViewModel item) => item.Data = null;

    public override void UpdateIndex(ISubViewModel item, int index)
    {
    }
}
