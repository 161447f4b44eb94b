using Engine;

namespace ReactiveBindings;

/// <summary>Base of the view models that sit on objects: what the bindings of a template refer to.</summary>
public abstract class ViewModelBase : Component, IViewModel
{
    /// <summary>Null where it is known only to who uses this template.</summary>
    public abstract ISchema? Schema { get; }

    public abstract IReactive? LookupProperty(PropertyKey key);
}
