using Engine;

namespace ReactiveBindings;

/// <summary>
/// Names one property of a view model. In a template the name is enough, and means the nearest view model above that has it:
/// <c>"_source": "player/name"</c>. With more to say: <c>"_source": { "_propertyName": "player/name", "_viewModel": "#profile",
/// "fallback": "?" }</c>. Every use looks the property up anew, so a binding follows its item.
/// </summary>
public class Binding : IReadsContent, IEquatable<Binding>
{
    [Authored]
    private ViewModelBase? _viewModel;

    [Authored]
    private string _propertyName = "";

    /// <summary>Null until the view model tells it.</summary>
    [Authored]
    private PropertyType? _propertyType;

    private readonly PropertyType? _declaredType;
    private PropertyKey? _key;
    private Component? _owner;
    private ContentNode? _text;
    private bool _isAsked;

    public Binding()
    {
    }

    private protected Binding(PropertyType type) => _propertyType = _declaredType = type;

    public PropertyType PropertyType => Key.Type;

    public PropertyKey Key
    {
        get
        {
            Find();
            return _key ??= new PropertyKey(_propertyName, _propertyType ?? default);
        }
    }

    /// <summary>What the items of the collection have that it names; null for everything else.</summary>
    public ISchema? Schema
    {
        get
        {
            // Two that are made of each other have none.
            if (_isAsked) return null;
            _isAsked = true;
            var schema = Find()?.Schema?.GetNestedSchema(Key);
            _isAsked = false;
            return schema;
        }
    }

    public IReactive? LookupProperty() => _viewModel.IsAlive() ? _viewModel.LookupProperty(Key) : null;

    /// <summary>Both name the same property of the same view model.</summary>
    public bool Equals(Binding? other) =>
        other is not null && (other == this || (Find() == other.Find() && Key.Equals(other.Key)));

    public override bool Equals(object? other) => Equals(other as Binding);

    public override int GetHashCode() => HashCode.Combine(Find(), Key);

    public override string ToString() => $"ViewModel: {_viewModel}, Name: {_propertyName}, Type: {_propertyType}";

    void IReadsContent.Read(ContentNode node, ContentReader reader)
    {
        (_owner, _text, _key) = (reader.Component, node, null);
        (_viewModel, _propertyType) = (null, _declaredType);
        if (node.Kind == ContentKind.Text) _propertyName = node.Text;
        else if (node.Kind == ContentKind.Object) reader.ReadMembers(this, node);
        else reader.Report(node, $"wants the name of a property, not {node}");
    }

    /// <summary>Tells the reader if it names nothing. One in an item's own template is checked where the item is used.</summary>
    internal void Check(string field, ContentReader reader)
    {
        var found = Find();
        if (_propertyName.Length == 0)
        {
            // What was never written may be left out.
            if (_text is not null) reader.Report(field, "names no property", _text);
            return;
        }

        if (found is null)
        {
            reader.Report(field, Lack(reader.Component!), _text);
            return;
        }

        if (found.Schema is { } schema) Check(schema, field, reader);
        else if (_propertyType is null)
            reader.Report(field, $"an item's own template says of which type \"{_propertyName}\" is: \"_propertyType\"", _text);
    }

    internal void Check(ISchema schema, string field, ContentReader reader)
    {
        var known = PropertiesOf(schema);
        if (!known.Contains(Key)) reader.Report(field, Lack(known), _text);
    }

    internal bool IsOf(ViewModelBase viewModel) => _viewModel == viewModel;

    private static List<PropertyKey> PropertiesOf(ISchema schema)
    {
        var properties = new List<PropertyKey>();
        schema.GetProperties(properties);
        return properties;
    }

    private string Lack(Component owner)
    {
        var above = ViewModelsFrom(owner).ToArray();
        return above.Length == 0 ? $"there is no view model above it that could have \"{_propertyName}\""
            : Lack([.. above.SelectMany(viewModel => viewModel.Schema is { } schema ? PropertiesOf(schema) : [])]);
    }

    private string Lack(List<PropertyKey> known)
    {
        foreach (var key in known)
        {
            if (key.Name == _propertyName) return $"\"{_propertyName}\" is of type {key.Type}, not {_propertyType}";
        }

        return $"no view model has a property \"{_propertyName}\"" + Spelling.Suggest(_propertyName, known.Select(key => key.Name));
    }

    /// <summary>Its view model. While its file is read, it is looked for.</summary>
    private ViewModelBase? Find()
    {
        if ((_viewModel is not null && _propertyType is not null) || _owner is null || _propertyName.Length == 0) return _viewModel;
        var (owner, given) = (_owner, _viewModel);
        _owner = null;
        foreach (var viewModel in given is null ? ViewModelsFrom(owner) : [given])
        {
            if (viewModel.Schema is not { } schema)
            {
                _viewModel ??= viewModel;
                continue;
            }

            foreach (var key in PropertiesOf(schema))
            {
                if (key.Name != _propertyName || (_declaredType ?? key.Type) != key.Type) continue;
                (_viewModel, _propertyType) = (viewModel, key.Type);
                return viewModel;
            }
        }

        return _viewModel;
    }

    private static IEnumerable<ViewModelBase> ViewModelsFrom(Component owner)
    {
        for (var at = owner.Transform; at is not null; at = at.Parent)
        {
            foreach (var component in at.SceneObject.Components.ToArray())
            {
                if (component is ViewModelBase viewModel && viewModel != owner) yield return viewModel;
            }
        }
    }
}

public sealed class EventBinding() : Binding(PropertyType.Event)
{
    public IEvent? BoundEvent => LookupProperty() as IEvent;
}

public sealed class CollectionBinding() : Binding(PropertyType.Collection)
{
    public ICollection? BoundCollection => LookupProperty() as ICollection;
}
