using Engine;

namespace ReactiveBindings;

/// <summary>Properties in a data asset, which outlive the screens that show them through a <see cref="ProxyViewModel"/>.</summary>
public sealed class PersistentViewModel : Asset, IViewModel
{
    [Authored]
    private Table _table = new();

    public ISchema Schema => _table.Schema;

    public IReactive? LookupProperty(PropertyKey key) => _table.LookupProperty(key);

    /// <inheritdoc cref="Table.Lock"/>
    public IDisposable Lock() => _table.Lock();
}

/// <summary>Shows the properties of a data asset in a template.</summary>
public sealed class ProxyViewModel : ViewModelBase
{
    [Authored]
    private PersistentViewModel? _persistentViewModel;

    public override ISchema? Schema => _persistentViewModel?.Schema;

    public override IReactive? LookupProperty(PropertyKey key) => _persistentViewModel?.LookupProperty(key);
}
