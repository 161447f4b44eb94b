using Engine;

namespace ReactiveBindings;

/// <summary>
/// The properties that a screen shows, declared in its template as "_table". Code reaches them by name with the typed lookups of
/// <see cref="ViewModelExtensions"/>.
/// </summary>
public sealed class ViewModel : ViewModelBase
{
    [Authored]
    private Table _table = new();

    public override ISchema Schema => _table.Schema;

    public override IReactive? LookupProperty(PropertyKey key) => _table.LookupProperty(key);

    /// <inheritdoc cref="Table.Lock"/>
    public IDisposable Lock() => _table.Lock();

    protected override void OnDestroyed() => _table.Clear(this);
}
