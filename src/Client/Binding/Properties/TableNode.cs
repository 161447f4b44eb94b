namespace ReactiveBindings;

/// <summary>The living properties of one view model: a table's root, or an item of one of its collections.</summary>
internal sealed class TableNode : IViewModel
{
    /// <summary>In which changes are told that were held back.</summary>
    private static readonly PropertyType[] Order =
        [PropertyType.Boolean, PropertyType.Integer, PropertyType.Float, PropertyType.String, PropertyType.Event, PropertyType.Collection];

    private readonly TableProperty[] _properties;
    private readonly Dictionary<PropertyKey, TableProperty> _byKey;
    private bool _isOpen = true;

    public TableNode(TableSchema schema)
    {
        var declarations = schema.Declarations.OrderBy(declaration => Array.IndexOf(Order, declaration.Key.Type)).ToArray();
        _properties = Array.ConvertAll(declarations, Make);
        _byKey = new Dictionary<PropertyKey, TableProperty>(_properties.Length);
        for (var index = 0; index < _properties.Length; index++) _byKey[declarations[index].Key] = _properties[index];
    }

    public bool IsLocked { get; private set; }

    public IReactive? LookupProperty(PropertyKey key) => _byKey.GetValueOrDefault(key);

    public IDisposable Lock()
    {
        if (IsLocked) throw new InvalidOperationException("Dispatching already locked");
        IsLocked = true;
        return new LockToken(this);
    }

    public void Open()
    {
        if (_isOpen) return;
        _isOpen = true;
        foreach (var property in _properties) property.Open();
    }

    public void Close(object owner)
    {
        if (!_isOpen) return;
        _isOpen = false;
        // Lists first: who shows them must still be able to leave their items.
        for (var index = _properties.Length - 1; index >= 0; index--) _properties[index].Close(owner);
    }

    private TableProperty Make(TableSchema.Declaration declaration) => declaration.Key.Type switch
    {
        PropertyType.Boolean => new TableValue<bool>(this, declaration.Start),
        PropertyType.Integer => new TableValue<int>(this, declaration.Start),
        PropertyType.Float => new TableValue<float>(this, declaration.Start),
        PropertyType.String => new TableValue<string>(this, declaration.Start ?? ""),
        PropertyType.Event => new TableEvent(this),
        _ => new TableCollection(this, declaration),
    };

    private void Unlock()
    {
        try
        {
            foreach (var property in _properties) property.TellHeldBack();
        }
        finally
        {
            IsLocked = false;
        }
    }

    private sealed class LockToken(TableNode node) : IDisposable
    {
        private TableNode? _node = node;

        public void Dispose()
        {
            var locked = _node ?? throw new InvalidOperationException("Dispatching already unlocked");
            _node = null;
            locked.Unlock();
        }
    }
}
