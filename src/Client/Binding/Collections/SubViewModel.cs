using Engine;

namespace ReactiveBindings;

/// <summary>What shows one item of a collection.</summary>
public interface ISubViewModel
{
    /// <summary>The item; null while it waits for the next one.</summary>
    IViewModel? Data { get; set; }

    Transform SceneNode { get; }
}

/// <summary>Base of the roots of item templates: bindings below it find the properties of the item.</summary>
public abstract class SubViewModelFactoryBase : ViewModelBase, ISubViewModel
{
    private IViewModel? _data;
    private ActivationApplicator[]? _selfSwitching;

    /// <summary>
    /// Hidden without an item. With another item it goes off and on again, so that everything below it finds the new properties.
    /// </summary>
    public IViewModel? Data
    {
        get => _data;
        set
        {
            if (_data == value) return;
            SceneObject.Active = false;
            _data = value;
            if (value is null) return;
            // What switched itself off would not notice.
            _selfSwitching ??= [.. GetComponentsInChildren<ActivationApplicator>(true)];
            foreach (var part in _selfSwitching) part.Reconnect();
            SceneObject.Active = true;
        }
    }

    public Transform SceneNode => Transform;

    /// <summary>The list that it is an item of; null in a template of its own.</summary>
    public CollectionApplicator? CollectionApplicator => GetComponentInParent<CollectionApplicator>(true);

    public override ISchema? Schema => CollectionApplicator?.Schema;

    public override IReactive? LookupProperty(PropertyKey key) => _data?.LookupProperty(key);

    /// <summary>A view for one item more.</summary>
    public abstract ISubViewModel CreateInstance(Transform? parent);
}

/// <summary>The prototype of an item, authored inactive; each item gets a copy.</summary>
public sealed class SubViewModelFactory : SubViewModelFactoryBase
{
    public override ISubViewModel CreateInstance(Transform? parent) => SceneObject.Instantiate(parent).GetComponent<SubViewModelFactory>()!;
}

/// <summary>An item's view that has its fixed place in the template.</summary>
public sealed class ReadySubViewModel : SubViewModelFactoryBase
{
    public override ISubViewModel CreateInstance(Transform? parent) => this;
}
