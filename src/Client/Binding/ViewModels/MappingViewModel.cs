namespace ReactiveBindings;

/// <summary>Shows properties of other view models under names of its own, for parts that are used in several places.</summary>
public sealed class MappingViewModel : ViewModelBase, ISchema, IHoldsBindings
{
    public Link[] links = [];

    public override ISchema Schema => this;

    public override IReactive? LookupProperty(PropertyKey key)
    {
        foreach (var link in links)
        {
            if (link.Key == key) return link.binding.LookupProperty();
        }

        return null;
    }

    public void GetProperties(List<PropertyKey> properties) => properties.AddRange(links.Select(link => link.Key));

    public ISchema? GetNestedSchema(PropertyKey key) => links.FirstOrDefault(link => link.Key == key)?.binding.Schema;

    public sealed class Link
    {
        public string id = "";
        public Binding binding = new();

        public PropertyKey Key => new(id, binding.PropertyType);
    }
}
