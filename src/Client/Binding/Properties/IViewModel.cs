namespace ReactiveBindings;

/// <summary>Has named properties.</summary>
public interface IViewModel
{
    /// <summary>Null where it has none of that name and type.</summary>
    IReactive? LookupProperty(PropertyKey key);
}

/// <summary>Says which properties a view model has, so that a template can be checked.</summary>
public interface ISchema
{
    void GetProperties(List<PropertyKey> properties);

    /// <summary>What the items of a collection have; null for everything else.</summary>
    ISchema? GetNestedSchema(PropertyKey key);
}
