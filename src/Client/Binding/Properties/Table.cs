using Engine;

namespace ReactiveBindings;

/// <summary>The properties of a view model. They are made when somebody first asks for one.</summary>
public sealed class Table : IReadsContent
{
    [Authored]
    private TableSchema _schema = TableSchema.Empty;

    private TableNode? _root;

    public ISchema Schema => _schema;

    private TableNode Root
    {
        get
        {
            _root ??= new TableNode(_schema);
            _root.Open();
            return _root;
        }
    }

    public IReactive? LookupProperty(PropertyKey key) => Root.LookupProperty(key);

    /// <summary>
    /// Until the token is disposed, changes are only noted, and then told once each: truth values first, then integers, floats,
    /// texts, events and collections. Items of collections are not held back.
    /// </summary>
    public IDisposable Lock() => Root.Lock();

    /// <summary>The owner ends: nobody is told of anything any more, and the collections are empty. Values stay for the next use.</summary>
    public void Clear(object owner) => _root?.Close(owner);

    void IReadsContent.Read(ContentNode node, ContentReader reader) => _schema = TableSchema.Read(node, reader);
}
